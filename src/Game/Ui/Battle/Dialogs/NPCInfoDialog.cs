/*
 * Fills the boss's panel in SetActor and hides its sub-panels during a pause and once the level
 * has ended.
 */
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>Shows a boss's name and remaining life.</summary>
public class NPCInfoDialog : Dialog
{
    private ActorInfo? m_info;
    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<bool>(Message.SYSTEM_PLAY_PAUSE, OnPause);
        Bus.Listen(Message.LEVEL_END, CloseSubPanels);
    }

    public void SetActor(Actor actor)
    {
        m_info.OrNull()?.SetActor(actor, m_info!.Get<Panel>());
        OpenSubPanels();
    }

    /// <summary>
    /// The end of a pause arrives here too, so HasEnded is checked to keep panels closed after the
    /// level.
    /// </summary>
    private void OnPause(bool paused)
    {
        if (paused || Scene.Play.Instance.OrNull() is { HasEnded: true })
            CloseSubPanels();
        else
            OpenSubPanels();
    }
}
