namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>A group of players with one waveform and a filter. Strings, brass, pads, basses and leads are different settings of it.</summary>
internal sealed record Synth(Waveform Wave) : IInstrument
{
    /// <summary>The filter is updated after this many samples, and the pitch after four times as many.</summary>
    private const int Block = 32, BendBlocks = 4;

    /// <summary>The number of players, how far they are out of tune in cents, and how wide they are spread.</summary>
    public int Players { get; init; } = 4;
    public double Detune { get; init; } = 8;
    public double Width { get; init; } = 0.8;

    public double Attack { get; init; } = 0.01;
    public double Decay { get; init; } = 0.3;
    public double Sustain { get; init; } = 0.8;
    public double Release { get; init; } = 0.2;

    /// <summary>
    /// The filter: its frequency at middle C, how far it follows the pitch, by how many octaves a strong note opens it, and
    /// how fast it opens and closes.
    /// </summary>
    public double Cut { get; init; } = 1500;
    public double Follow { get; init; } = 0.5;
    public double Open { get; init; } = 2;
    public double Opening { get; init; } = 0.004;
    public double Closing { get; init; } = 0.4;
    public double Resonance { get; init; } = 0.75;

    /// <summary>Movement of the pitch: a vibrato in cents that begins late, a slow drift, and a start below the note in cents.</summary>
    public double Vibrato { get; init; }
    public double Drift { get; init; } = 4;
    public double Scoop { get; init; }

    /// <summary>An octave below, noise of a bow or of breath, and overdrive in dB.</summary>
    public double Sub { get; init; }
    public double Air { get; init; }
    public double Drive { get; init; }

    /// <summary>
    /// At 1 each player starts at a random place of the wave. Near 0 they start together, so that a bass note does not
    /// cancel itself.
    /// </summary>
    public double Loose { get; init; } = 1;

    /// <summary>The share by which long tones get louder towards their middle.</summary>
    public double Swell { get; init; }

    private struct Player
    {
        public uint Phase, Step;
        public double Cents, Rate, Angle;
        public float Left, Right;
    }

    public Stereo Play(Tone tone)
    {
        var random = new Noise(tone.Seed);
        var s = new Stereo((int)((tone.Held + Release * 7) * Mono.Rate));
        var table = Wave.For(tone.Hertz);
        var players = Seat(ref random);
        Filter lowL = new(1000), lowR = new(1000), airL = new(tone.Hertz * 4, 0.6), airR = new(tone.Hertz * 4, 0.6);
        Saturator bendL = new(), bendR = new();
        var drive = Mono.Db(Drive);
        float air = (float)Air, strength = (float)(0.3 + 0.7 * tone.Strength);

        // Slow starts are shortened if the note is short.
        var attack = Math.Min(Attack, tone.Held * 0.6 + 0.004);
        float rise = Share(attack / 3.5), fall = Share(Decay), end = Share(Release), sustain = (float)Sustain, level = 0;
        int attackEnd = (int)(attack * Mono.Rate), heldEnd = (int)(tone.Held * Mono.Rate);

        Span<float> left = stackalloc float[Block], right = stackalloc float[Block];
        Span<float> outL = s.Left, outR = s.Right;
        for (var start = 0; start < s.Length; start += Block)
        {
            var t = (double)start / Mono.Rate;
            left.Clear();
            right.Clear();
            var late = Math.Clamp((t - 0.25) / 0.5, 0, 1);
            for (var n = 0; n < Players; n++)
            {
                ref var player = ref players[n];
                if (start % (Block * BendBlocks) == 0)
                {
                    var bend = player.Cents + Vibrato * late * Math.Sin(player.Angle + t * player.Rate * 6.283)
                        + Drift * Math.Sin(player.Angle * 3 + t * (1.1 + 0.3 * n)) - Scoop * Math.Exp(-t / 0.045);
                    player.Step = Waveform.Phase(tone.Hertz * Math.Pow(2, bend / 1200) / Mono.Rate);
                }
                Bow(table, ref player, left, right);
            }
            if (Sub > 0)
                for (var i = 0; i < Block; i++)
                {
                    var x = (float)(Sub * Math.Sin(Math.PI * tone.Hertz * (start + i) / Mono.Rate));
                    left[i] += x;
                    right[i] += x;
                }

            var open = (1 - Math.Exp(-t / Opening)) * (0.25 + 0.75 * Math.Exp(-t / Closing)) * (start < heldEnd ? 1 : Math.Exp(-(start - heldEnd) / (Release * Mono.Rate)));
            var cut = Cut * Math.Pow(tone.Hertz / 261.6, Follow) * Math.Pow(2, Open * (open * (0.35 + 0.65 * tone.Strength) - 0.3));
            lowL.Set(cut, Resonance);
            lowR.Set(cut, Resonance);
            var swell = (float)(1 - Swell * (1 - Math.Sin(Math.PI * Math.Min(1, t / (tone.Held + Release)))));
            for (var i = 0; i < Math.Min(Block, s.Length - start); i++)
            {
                var at = start + i;
                level += at < attackEnd ? rise * (1.03f - level) : at < heldEnd ? fall * (sustain - level) : -end * level;
                float l = lowL.Low(left[i]), r = lowR.Low(right[i]);
                if (air > 0)
                    (l, r) = (l + air * airL.Band(random.Next()), r + air * airR.Band(random.Next()));
                if (drive > 1)
                    (l, r) = (bendL.Next(l * drive), bendR.Next(r * drive));
                var gain = level * swell * strength;
                outL[at] = l * gain;
                outR[at] = r * gain;
            }
        }
        return s;
    }

    private Player[] Seat(ref Noise random)
    {
        var players = new Player[Players];
        for (var n = 0; n < Players; n++)
        {
            var place = Players == 1 ? 0 : 2.0 * n / (Players - 1) - 1;
            players[n].Phase = Waveform.Phase(random.Range(0, Loose));
            players[n].Cents = place * Detune + random.Range(-0.15, 0.15) * Detune;
            players[n].Rate = random.Range(4.7, 5.6);
            players[n].Angle = random.Range(0, 6.28);
            var pan = (n % 2 == 0 ? 1 : -1) * Math.Abs(place) * Width;
            var share = (1.2 - 0.5 * Math.Abs(place)) / Math.Sqrt(Players); // the players in the middle are louder, so that the others do not hide the tone
            players[n].Left = (float)(share * Math.Sqrt(0.5 - 0.5 * pan));
            players[n].Right = (float)(share * Math.Sqrt(0.5 + 0.5 * pan));
        }
        return players;
    }

    private static void Bow(float[] table, ref Player player, Span<float> left, Span<float> right)
    {
        var (phase, step, gainL, gainR) = (player.Phase, player.Step, player.Left, player.Right);
        for (var i = 0; i < left.Length && i < right.Length; i++)
        {
            var x = Waveform.Read(table, phase);
            phase += step;
            left[i] += x * gainL;
            right[i] += x * gainR;
        }
        player.Phase = phase;
    }

    /// <summary>The share of the way to a new level that is covered in one sample.</summary>
    private static float Share(double seconds) => (float)(1 - Math.Exp(-1 / (seconds * Mono.Rate)));
}
