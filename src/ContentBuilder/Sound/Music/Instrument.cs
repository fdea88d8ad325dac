namespace OVMod.ContentBuilder.Sound.Music;

/// One tone to play: pitch, how long it is held, how hard it is struck (0..1).
readonly record struct Tone(double Hertz, double Held, double Strength, int Seed);

/// Gives a tone as a stereo sound that runs on until it has died away.
interface IInstrument
{
    Stereo Play(Tone tone);
}
