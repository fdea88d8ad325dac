/*
 * Attaches click behaviour to the button or toggle on the same node: a notice, a crew explanation
 * or a sound. Each component finds its control in OnStart and adds its handler there. The notice
 * and sound components prefer a button and use a toggle only without one; on a toggle they let the
 * first change pass without effect.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Its button, or a toggle that never stays on, shows a notice.</summary>
public sealed class ButtonGuide : Component
{
    private string m_textId = "";
    private bool m_isInitialized;

    public void OnButtonClick() => DialogManager.Notice(m_textId);

    public void OnToggleClick()
    {
        if (!m_isInitialized)
        {
            m_isInitialized = true;
            return;
        }
        if (Toggle.Current is not { Value: true } toggle)
            return;
        // Switching the toggle off again makes the next press count as switching on. If that reset
        // reports a change itself, the test above ends it, since Value is then false.
        DialogManager.Notice(m_textId);
        toggle.Value = false;
    }

    protected override void OnStart()
    {
        if (Get<Button>() is { } button)
            button.Click.Add(OnButtonClick);
        else if (Get<Toggle>() is { } toggle)
        {
            toggle.Group = 0;
            toggle.Change.Add(OnToggleClick);
        }
    }
}

/// <summary>Its button lets the crew explain something.</summary>
public sealed class ButtonOpenGuide : Component
{
    private string m_messageId = "";

    public void OnSelected() => GuideDialog.Explain(m_messageId);

    protected override void OnStart() => Get<Button>()?.Click.Add(OnSelected);
}

/// <summary>Gives its button or toggle a sound by kind.</summary>
public sealed class ButtonSound : Component
{
    private SfxType m_sfxType = SfxType.BUTTON_NORMAL;
    private bool m_isInitialized;

    public void OnButtonSound()
    {
        if (Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayUISfx(m_sfxType);
    }

    public void OnToggleSound()
    {
        // The flag is tested before it is set, so the first change is silent even when it switches
        // the toggle on.
        if (m_isInitialized && Toggle.Current is { Value: true })
            OnButtonSound();
        m_isInitialized = true;
    }

    protected override void OnStart()
    {
        // Needs a button or a toggle on the node; without a button, the toggle is taken to exist.
        if (Get<Button>() is { } button)
            button.Click.Add(OnButtonSound);
        else
            Get<Toggle>()!.Change.Add(OnToggleSound);
    }
}
