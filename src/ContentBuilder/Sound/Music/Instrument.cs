namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>One tone to play: pitch, how long it is held, how hard it is struck (0..1).</summary>
internal readonly record struct Tone(double Hertz, double Held, double Strength, int Seed);

/// <summary>Gives a tone as a stereo sound that runs on until it has died away.</summary>
internal interface IInstrument
{
    Stereo Play(Tone tone);
}
