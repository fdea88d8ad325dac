/*
 * Adds five fading partials for each ear. The second one is detuned upwards on the left and
 * downwards on the right, so it beats against the first at different speeds.
 */
namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>The glassy sound of the user interface, as an instrument.</summary>
internal sealed record Glass(double Ring = 1.1, double Hardness = 0) : IInstrument
{
    public Stereo Play(Tone tone)
    {
        // At 880 Hz this equals Ring; at 220 Hz it is 4^0.4, about 1.74 times as long.
        var ring = Ring * Math.Pow(880 / tone.Hertz, 0.4);
        var s = new Stereo((int)(ring * 8 * Mono.Rate));
        s.Add(Side(tone, ring, 1.0017), 0, (float)tone.Strength, 0);
        s.Add(Side(tone, ring, 0.9981), 0, 0, (float)tone.Strength);
        return s;
    }

    private Mono Side(Tone tone, double ring, double beat) => Source.Modes(ring * 8,
        (tone.Hertz, ring, 0),
        (tone.Hertz * beat, ring * 0.9, -3),
        (tone.Hertz * 2.003, ring * 0.45, -15),
        (tone.Hertz * 2.756, ring * 0.25, -17 + Hardness + 6 * tone.Strength),
        (tone.Hertz * 5.404, ring * 0.06, -22 + Hardness + 8 * tone.Strength));
}
