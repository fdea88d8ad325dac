using OVMod.Engine.Ui;

namespace OVMod.UI;

// The sound settings. The volume bars are not saved: reaching 0 mutes, and a step up from there is heard again.
public partial class OptionDialog
{
    private const int Steps = 10;

    /// <summary>The levels of the two volume bars, 0 to 1.</summary>
    public float FXVolume, BackgroundVolume;

    protected Slider? m_VolumeSlider, m_BG_VolumeSlider;
    protected Button? m_VolumeUp, m_VolumeDown, m_BG_VolumeUp, m_BG_VolumeDown;
    private Toggle? m_soundBGMOn, m_soundBGMOff, m_soundSFXOn, m_soundSFXOff;

    public void OnSelectedBGMOn() => Choose(App.IsMutedBGM, false, muted => App.IsMutedBGM = muted);

    public void OnSelectedBGMOff() => Choose(App.IsMutedBGM, true, muted => App.IsMutedBGM = muted);

    public void OnSelectedSFXOn() => Choose(App.IsMutedSFX, false, muted => App.IsMutedSFX = muted);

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
        ShowEffects();
        ShowMusic();
    }

    private void SetEffects(float level)
    {
        App.IsMutedSFX = IsMutedAt(level, FXVolume, App.IsMutedSFX);
        FXVolume = Whole(level);
        ShowEffects();
    }

    private void SetMusic(float level)
    {
        App.IsMutedBGM = IsMutedAt(level, BackgroundVolume, App.IsMutedBGM);
        BackgroundVolume = Whole(level);
        ShowMusic();
    }

    private void ShowEffects()
    {
        Set(!App.IsMutedSFX, m_soundSFXOn, m_soundSFXOff);
        m_VolumeSlider.OrNull()?.Value = FXVolume;
    }

    private void ShowMusic()
    {
        Set(!App.IsMutedBGM, m_soundBGMOn, m_soundBGMOff);
        m_BG_VolumeSlider.OrNull()?.Value = BackgroundVolume;
    }

    /// <summary>Lowering a bar to 0 mutes, raising it is heard, and between them nothing changes.</summary>
    private static bool IsMutedAt(float level, float before, bool isMuted) => Whole(level) <= 0 || isMuted && level <= before;

    /// <summary>Rounds a level to its steps, so that ten steps down give exactly 0.</summary>
    private static float Whole(float level) => Math.Clamp(MathF.Round(level * Steps) / Steps, 0, 1);
}
