namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>A tone to play: its pitch, the seconds for which it is held, and its strength from 0 to 1.</summary>
internal readonly record struct Tone(double Hertz, double Held, double Strength, int Seed);

/// <summary>Plays a tone. The sound continues after the held time until it has faded.</summary>
internal interface IInstrument
{
    Stereo Play(Tone tone);
}
