using OVMod.Engine.Ui;

namespace OVMod.UI;

// The sound settings. A volume of 0 switches the music or the effects off; raising it switches them on, lowering it does not.
public partial class OptionDialog
{
    private const int Steps = 10;

    /// <summary>The levels of the two volume bars, 0 to 1.</summary>
    public float FXVolume, BackgroundVolume;

    protected Slider? m_VolumeSlider, m_BG_VolumeSlider;
    protected Button? m_VolumeUp, m_VolumeDown, m_BG_VolumeUp, m_BG_VolumeDown;
    private Toggle? m_soundBGMOn, m_soundBGMOff, m_soundSFXOn, m_soundSFXOff;

    /// <summary>Also raises a bar that stands at 0, so that the music is heard.</summary>
    public void OnSelectedBGMOn() => Choose(App.IsMutedBGM, false, _ => SetMusic(Math.Max(BackgroundVolume, 1f / Steps)));

    public void OnSelectedBGMOff() => Choose(App.IsMutedBGM, true, muted => App.IsMutedBGM = muted);

    /// <inheritdoc cref="OnSelectedBGMOn"/>
    public void OnSelectedSFXOn() => Choose(App.IsMutedSFX, false, _ => SetEffects(Math.Max(FXVolume, 1f / Steps)));

    public void OnSelectedSFXOff() => Choose(App.IsMutedSFX, true, muted => App.IsMutedSFX = muted);

    public void OnSelectedFXVolumeUp() => SetEffects(FXVolume + 1f / Steps);

    public void OnSelectedFXVolumeDown() => SetEffects(FXVolume - 1f / Steps);

    public void OnSelectedBGVolumeUp() => SetMusic(BackgroundVolume + 1f / Steps);

    public void OnSelectedBGVolumeDown() => SetMusic(BackgroundVolume - 1f / Steps);

    /// <summary>Called while the player drags the volume bar.</summary>
    public void OnDraggedFXVolume() => SetEffects(m_VolumeSlider!.Value);

    /// <inheritdoc cref="OnDraggedFXVolume"/>
    public void OnDraggedBGVolume() => SetMusic(m_BG_VolumeSlider!.Value);

    private void ShowSound()
    {
        (FXVolume, BackgroundVolume) = (Math.Max(App.FXVolume, 0), Math.Max(App.BGVolume, 0));
        Set(!App.IsMutedSFX, m_soundSFXOn, m_soundSFXOff);
        Set(!App.IsMutedBGM, m_soundBGMOn, m_soundBGMOff);
        m_VolumeSlider.OrNull()?.Value = FXVolume;
        m_BG_VolumeSlider.OrNull()?.Value = BackgroundVolume;
    }

    private void SetEffects(float volume)
    {
        App.FXVolume = Whole(volume);
        App.IsMutedSFX = App.FXVolume <= 0 || App.IsMutedSFX && App.FXVolume < FXVolume;
        ShowSound();
    }

    private void SetMusic(float volume)
    {
        App.BGVolume = Whole(volume);
        App.IsMutedBGM = App.BGVolume <= 0 || App.IsMutedBGM && App.BGVolume < BackgroundVolume;
        ShowSound();
    }

    /// <summary>Rounds a volume to its steps, so that ten steps down give exactly 0.</summary>
    private static float Whole(float volume) => Math.Clamp(MathF.Round(volume * Steps) / Steps, 0, 1);
}
