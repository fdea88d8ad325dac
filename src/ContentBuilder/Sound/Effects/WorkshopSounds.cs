using static OVMod.ContentBuilder.Sound.Source;

namespace OVMod.ContentBuilder.Sound.Effects;

/// <summary>Sounds of the hangar for equipping, building and disassembling. They use the notes of the user interface on metal.</summary>
internal static class WorkshopSounds
{
    /// <summary>Two metal parts that touch, with resonances between two pitches.</summary>
    private static Mono Clack(int seed, double low, double high, double ring) => new Mono(0.4)
        .Layer(0, Plate(0.35, seed, 18, low, high, ring, -1.2))
        .Layer(-4, White(0.01, seed + 1).High(900).Decay(0.0012))
        .Layer(-7, Sweep(0.2, 230, 95, 0.012).Decay(0.022, 0.0008));

    public static Mono ItemOn() => new Mono(0.6)
        .Layer(-5, Clack(600, 900, 6200, 0.013))
        .Layer(0, Clack(602, 480, 4800, 0.022), 0.095)
        .Layer(-4, InterfaceSounds.Tap("A5", 0.02, 1, 604), 0.1)
        .Room(0.3, -19, 4500, 0.004).Finish();

    public static Mono ItemOff() => new Mono(0.6)
        .Layer(-1, Clack(606, 520, 4600, 0.018))
        .Layer(-5, InterfaceSounds.Tap("D5", 0.016, 2, 608), 0.004)
        .Layer(-14, Pink(0.2, 609).Band(t => 2400 - 6000 * t, 1.3).Line((0, 0), (0.04, 1), (0.2, 0)), 0.03)
        .Room(0.3, -20, 4500, 0.004).Finish();

    /// <summary>A mech is added to the team: a heavy frame in its clamps.</summary>
    public static Mono UnitOn() => new Mono(1.0)
        .Layer(-5, Sweep(0.5, 190, 66, 0.025).Decay(0.05))
        .Layer(0, Clack(610, 310, 3800, 0.04))
        .Layer(-5, Clack(612, 700, 5200, 0.02), 0.13)
        .Layer(-6, InterfaceSounds.Tap("D5", 0.04, 1, 614), 0.13).Layer(-6, InterfaceSounds.Tap("A5", 0.045, 1, 615), 0.19)
        .Drive(2).Room(0.6, -16, 4000).Finish();

    public static Mono UnitOff() => new Mono(0.9)
        .Layer(-2, Clack(620, 420, 4200, 0.022))
        .Layer(-8, White(0.45, 622).Band(t => 4800 - 5200 * t, 0.9).Line((0, 0), (0.03, 1), (0.45, 0)), 0.05)
        .Layer(-4, Sweep(0.4, 130, 62, 0.03).Decay(0.05), 0.05)
        .Layer(-7, InterfaceSounds.Tap("A5", 0.025, 2, 623), 0.02).Layer(-7, InterfaceSounds.Tap("D5", 0.03, 3, 624), 0.08)
        .Room(0.5, -17, 4000).Finish();

    /// <summary>An upgrade is running: a motor that rises while its ratchet gets faster.</summary>
    public static Mono Work()
    {
        const double length = 1.7;
        double Speed(double t) => Math.Clamp(t / 1.45, 0, 1);
        var s = new Mono(length + 0.5)
            .Layer(-3, Tone(length, Waveform.Saw, t => 73.42 * Math.Pow(2, Speed(t))).Low(t => 420 + 1900 * Speed(t), 1.3).Line((0, 0), (0.1, 0.7), (1.45, 1), (length, 0)))
            .Layer(-9, Pink(length, 630).Band(t => 900 + 2600 * Speed(t), 1.3).Shape(t => 0.6 + 0.4 * Math.Sin(2 * Math.PI * 46 * t)).Line((0, 0), (0.2, 0.6), (1.45, 1), (length, 0)));
        var n = 0;
        for (var t = 0.05; t < 1.5; t += 0.15 - 0.1 * Speed(t))
            s.Layer(-5 - 2 * (n % 2), InterfaceSounds.Tap(new[] { "D5", "F5", "G5", "A5" }[Math.Min(3, (int)(t / 0.38))], 0.007, 1, 632 + n++), t);
        return s.Drive(2).Room(0.5, -18, 4500).Finish();
    }

    /// <summary>An upgrade is done: a hammer on an anvil, with the notes D and A.</summary>
    public static Mono WorkDone() => new Mono(2.0)
        .Layer(-1, Clack(650, 300, 5600, 0.05))
        .Layer(-3, Sweep(0.5, 190, 73.4, 0.025).Decay(0.07))
        .Layer(-2, Modes(1.6, (587.3, 0.2, 0), (588.6, 0.18, -4), (880, 0.18, -2), (1174.7, 0.13, -5), (1760, 0.08, -10), (2349, 0.05, -13)))
        .Layer(-5, Modes(1.4, (1174.7, 0.16, 0), (1177, 0.14, -4), (2349, 0.07, -12)), 0.11)
        .Layer(-18, Grains(0.7, 652, t => 160 * Math.Exp(-t / 0.2), 3200, 9200, 0.003), 0.02)
        .Room(1.1, -14, 5200).Finish();

    /// <summary>Disassembling: a press closes, and pieces fall down.</summary>
    public static Mono Scrap()
    {
        var s = new Mono(1.5)
            .Layer(0, Plate(0.7, 660, 40, 260, 6800, 0.05, -0.8)).Layer(-1, Sweep(0.4, 180, 60, 0.025).Decay(0.06))
            .Layer(-3, White(0.35, 661).Band(t => 2400 - 3800 * t, 0.9).Shape(t => (0.4 + 0.6 * Math.Abs(Math.Sin(2 * Math.PI * 31 * t))) * Math.Exp(-t / 0.11)), 0.01)
            .Drive(5);
        foreach (var (at, db, seed) in new[] { (0.24, -9.0, 662), (0.33, -12, 664), (0.39, -10, 666), (0.52, -14, 668), (0.6, -17, 670) })
            s.Layer(db, Clack(seed, 1100 + seed % 7 * 160, 7800, 0.016), at);
        return s.Room(0.5, -17, 4500).Finish();
    }

    /// <summary>Painting: the can is shaken, then two strokes of spray.</summary>
    public static Mono Paint()
    {
        Mono Stroke(double length, int seed) => White(length, seed).Band(t => 4300 + 1500 * Math.Sin(Math.PI * t / length), 0.6).Line((0, 0), (0.04, 1), (length * 0.7, 0.8), (length, 0));
        return new Mono(1.4)
            .Layer(-8, Clack(680, 1800, 7600, 0.008)).Layer(-7, Clack(682, 1700, 7200, 0.008), 0.09)
            .Layer(-1, Stroke(0.36, 684), 0.2).Layer(0, Stroke(0.45, 685), 0.62)
            .Layer(-13, Pink(0.9, 686).Band(620, 1).Line((0, 0), (0.1, 1), (0.9, 0)), 0.2)
            .Room(0.4, -20).Finish();
    }

    /// <summary>New values are drawn: a series of taps that slows down and ends on D.</summary>
    public static Mono Reroll()
    {
        string[] notes = ["A5", "G5", "C6", "F5", "A5", "D5", "G5", "C6", "A5", "F5"];
        var s = new Mono(1.4);
        var at = 0.0;
        for (var n = 0; n < notes.Length; n++, at += 0.035 + 0.0075 * n)
            s.Layer(-6 + 0.2 * n, InterfaceSounds.Tap(notes[n], 0.006, 1, 690 + n), at);
        return s.Layer(0, InterfaceSounds.Tap("D6", 0.035, 0, 700), at + 0.02).Layer(-4, InterfaceSounds.Tap("D5", 0.03, 1, 701), at + 0.02).Room(0.4, -18).Finish();
    }
}
