using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.UI;

/// <summary>Presents a boss, and shows how much of it is left.</summary>
public partial class NPCInfoDialog : Dialog
{
    private Label? m_name;
    private ProgressBar? m_life;
    private Actor? m_actor;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen<bool>(PauseDialog.SYSTEM_PLAY_PAUSE, OnPause);
        Bus.Listen(Message.LEVEL_END, CloseSubPanels);
    }

    public void SetActor(Actor actor)
    {
        m_actor = actor;
        if (m_name.Alive())
            m_name.Text = actor.Node.GetBelow<NpcBooster>(inactiveToo: true)?.Name ?? "";
        OpenSubPanels();
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (m_life.Alive() && m_actor.Alive() && m_actor.MaxLife > 0)
            m_life.Value = (float)m_actor.Life / m_actor.MaxLife;
    }

    private void OnPause(bool paused)
    {
        if (paused)
            CloseSubPanels();
        else
            OpenSubPanels();
    }
}
