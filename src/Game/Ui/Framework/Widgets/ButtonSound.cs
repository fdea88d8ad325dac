using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Plays the sound of the button or toggle on its node.</summary>
public sealed class ButtonSound : Component
{
    private SfxType m_sfxType = SfxType.BUTTON_NORMAL;

    /// <summary>Played when a toggle is switched off.</summary>
    private AudioClip? m_offClip;

    /// <summary>Played in place of the sound of <see cref="m_sfxType"/>.</summary>
    public AudioClip? Clip { get; set; }

    public void OnButtonSound()
    {
        if (Clip is null)
            Audio.Manager.Instance?.PlayUISfx(m_sfxType);
        else
            Audio.Manager.Instance?.PlayUISfx(Clip);
    }

    /// <summary>Plays a sound only if the player has clicked the toggle, not if code has changed it.</summary>
    public void OnToggleSound()
    {
        if (Toggle.Current is not { IsClicked: true } toggle)
            return;
        if (toggle.Value)
            OnButtonSound();
        else
            Audio.Manager.Instance?.PlayUISfx(m_offClip);
    }

    protected override void OnStart()
    {
        if (m_offClip is null && Get<Button>() is { } button)
            button.Click.AddFirst(OnButtonSound);
        else
            Get<Toggle>()!.Change.AddFirst(OnToggleSound);
    }
}
