using OVMod.Engine.Ui;

namespace OVMod.UI;

// The sound settings. A volume of 0 switches the music or the effects off; raising it switches them on, lowering it does not.
public partial class OptionDialog
{
    private const int Steps = 10;

    private Toggle? m_soundBGMOn, m_soundBGMOff, m_soundSFXOn, m_soundSFXOff;
    private float m_fxVolume, m_backgroundVolume;
    private Slider? m_volumeSlider, m_bgVolumeSlider;

    public void OnSelectedBGMOn() => Choose(App.IsMutedBGM, false, _ => SetMusic(Math.Max(m_backgroundVolume, 1f / Steps)));

    public void OnSelectedBGMOff() => Choose(App.IsMutedBGM, true, muted => App.IsMutedBGM = muted);

    public void OnSelectedSFXOn() => Choose(App.IsMutedSFX, false, _ => SetEffects(Math.Max(m_fxVolume, 1f / Steps)));

    public void OnSelectedSFXOff() => Choose(App.IsMutedSFX, true, muted => App.IsMutedSFX = muted);

    public void OnSelectedFXVolumeUp() => SetEffects(m_fxVolume + 1f / Steps);

    public void OnSelectedFXVolumeDown() => SetEffects(m_fxVolume - 1f / Steps);

    public void OnSelectedBGVolumeUp() => SetMusic(m_backgroundVolume + 1f / Steps);

    public void OnSelectedBGVolumeDown() => SetMusic(m_backgroundVolume - 1f / Steps);

    /// <summary>Called while the player drags the volume bar.</summary>
    public void OnDraggedFXVolume() => SetEffects(m_volumeSlider!.Value);

    /// <inheritdoc cref="OnDraggedFXVolume"/>
    public void OnDraggedBGVolume() => SetMusic(m_bgVolumeSlider!.Value);

    private void ShowSound()
    {
        Set(!App.IsMutedBGM, m_soundBGMOn, m_soundBGMOff);
        Set(!App.IsMutedSFX, m_soundSFXOn, m_soundSFXOff);
        (m_fxVolume, m_backgroundVolume) = (App.FXVolume, App.BGVolume);
        if (m_volumeSlider.Alive())
            m_volumeSlider.Value = m_fxVolume;
        if (m_bgVolumeSlider.Alive())
            m_bgVolumeSlider.Value = m_backgroundVolume;
    }

    private void SetEffects(float volume)
    {
        App.FXVolume = Whole(volume);
        App.IsMutedSFX = App.FXVolume <= 0 || App.IsMutedSFX && App.FXVolume < m_fxVolume;
        ShowSound();
    }

    private void SetMusic(float volume)
    {
        App.BGVolume = Whole(volume);
        App.IsMutedBGM = App.BGVolume <= 0 || App.IsMutedBGM && App.BGVolume < m_backgroundVolume;
        ShowSound();
    }

    /// <summary>Rounds a volume to its steps, so that ten steps down give exactly 0.</summary>
    private static float Whole(float volume) => Math.Clamp(MathF.Round(volume * Steps) / Steps, 0, 1);
}
