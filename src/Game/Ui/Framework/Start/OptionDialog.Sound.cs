using OVMod.Engine.Ui;

namespace OVMod.UI;

// The sound settings. A volume of 0 switches the music or the effects off; raising it switches them on, lowering it does not.
public partial class OptionDialog
{
    private const int Steps = 10;

    private Toggle? m_soundBGMOn, m_soundBGMOff, m_soundSFXOn, m_soundSFXOff;
    private float FXVolume, BackgroundVolume;
    private Slider? m_VolumeSlider, m_BG_VolumeSlider;

    public void OnSelectedBGMOn() => Choose(App.IsMutedBGM, false, _ => SetMusic(Math.Max(BackgroundVolume, 1f / Steps)));

    public void OnSelectedBGMOff() => Choose(App.IsMutedBGM, true, muted => App.IsMutedBGM = muted);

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
        Set(!App.IsMutedBGM, m_soundBGMOn, m_soundBGMOff);
        Set(!App.IsMutedSFX, m_soundSFXOn, m_soundSFXOff);
        (FXVolume, BackgroundVolume) = (App.FXVolume, App.BGVolume);
        if (m_VolumeSlider.Alive())
            m_VolumeSlider.Value = FXVolume;
        if (m_BG_VolumeSlider.Alive())
            m_BG_VolumeSlider.Value = BackgroundVolume;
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
