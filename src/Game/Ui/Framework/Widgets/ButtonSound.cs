using OVMod.Engine.Ui;

namespace OVMod.UI;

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
        if (m_isInitialized && Toggle.Current is { Value: true })
            OnButtonSound();
        m_isInitialized = true;
    }

    protected override void OnStart()
    {
        if (Get<Button>() is { } button)
            button.Click.Add(OnButtonSound);
        else
            Get<Toggle>()!.Change.Add(OnToggleSound);
    }
}
