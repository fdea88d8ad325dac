namespace OVMod.Engine.Ui;

/// <summary>Plays the sounds that templates give their controls.</summary>
public static class UiSounds
{
    public static bool IsMuted { get; set; }

    public static void Play(AudioClip? clip)
    {
        if (clip != null && !IsMuted)
            AudioMixer.Main.Play(clip);
    }
}
