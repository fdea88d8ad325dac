/*
 * Builds music and effects with the real builders and checks the samples that a player would hear.
 * Build writes a score into a temporary source tree, runs one builder and returns the reported
 * mistakes with the finished content. Unpack then turns a take into numbers from -1 to 1, on which
 * the tests measure peaks, seams and endings. The tests of scores use one short text, and the line
 * numbers expected in the messages are counted from its first line.
 */
using OVMod.ContentBuilder;
using OVMod.ContentBuilder.Sound.Effects;
using OVMod.ContentBuilder.Sound.Music;
using OVMod.Engine;
using OVMod.Engine.Content;

namespace OVMod.Tests.Content.Sound;

public sealed class SoundContentTests : IDisposable
{
    /// <summary>
    /// Lines count from 1: the tracks are on 2 to 4, the chords on 6, the bass pattern on 8 and the
    /// form on 10. Adding or moving a line changes the expected messages of the mistakes below.
    /// </summary>
    private const string Score = """
        tempo 120
        track pad   Strings -3 hall -8 spread 0.8
        track bass  Bass     0 duck 4
        track kick  Kick    -3 layer 2
        part one 2
          chords Dm9 | Bb C
          pad    hold
          bass   =R.RR.RO.
          kick   =X...x...
        form one
        """;

    private readonly string m_root = Directory.CreateTempSubdirectory("ovmod-sound").FullName;

    public void Dispose() => Directory.Delete(m_root, recursive: true);

    private (string Errors, ContentFolder Content) Build(IBuilder builder, string score = Score)
    {
        Directory.CreateDirectory(Path.Combine(m_root, "content/sounds/scores"));
        File.WriteAllText(Path.Combine(m_root, "content/sounds/scores/small-fight.txt"), score);
        var log = new StringWriter();
        new ContentBuild(new Sources(m_root), Path.Combine(m_root, "out"), log).Run([builder], []);
        // Only lines that begin with a source path are mistakes; anything else in the log is
        // dropped. The success of the run is not returned, so a test has to compare this text with
        // an empty one.
        var errors = log.ToString().ReplaceLineEndings("\n").Split('\n').Where(line => line.StartsWith("content/"));
        return (string.Join('\n', errors), new ContentFolder(Path.Combine(m_root, "out")));
    }

    /// <summary>All samples of the left channel, from -1 to 1.</summary>
    private static float[] Unpack(AudioClip clip, AudioTake take)
    {
        var file = clip.Read(take);
        // Skips a header of 44 bytes and reads the rest as 16-bit samples of a single channel.
        if (take.File.EndsWith(".wav"))
            return [.. System.Runtime.InteropServices.MemoryMarshal.Cast<byte, short>(file.Span[44..]).ToArray().Select(x => x / 32768f)];
        var decoder = new QoaDecoder(file);
        // The decoder writes the channels in turn, so the buffer needs room for the most frames
        // times the channels, and taking one value per frame picks out the first channel.
        var piece = new short[QoaDecoder.MostFrames * decoder.Channels];
        var samples = new List<float>();
        while (decoder.Read(piece) is > 0 and var count)
            for (var i = 0; i < count; i++)
                samples.Add(piece[i * decoder.Channels] / 32768f);
        // A stream that ends early would otherwise pass as a shorter sound.
        Assert.Equal(decoder.Length, samples.Count);
        return [.. samples];
    }

    /// <summary>Checks that the step from the end of a loop to its beginning is not larger than the steps near it.</summary>
    private static void AssertSeamless(string name, float[] samples)
    {
        float usual = 0;
        // Takes the largest step between neighbours among the first and the last 2400 samples, so
        // a loud, bright loop may have a larger step at its seam than a soft one. A loop needs at
        // least 2400 samples, or the index runs out of range.
        for (var i = 1; i < 2400; i++)
            usual = Math.Max(usual, Math.Max(Math.Abs(samples[i] - samples[i - 1]), Math.Abs(samples[^i] - samples[^(i + 1)])));
        Assert.True(Math.Abs(samples[0] - samples[^1]) <= usual, $"{name} has a seam");
    }

    [Fact]
    public void A_score_becomes_seamless_layers_of_music()
    {
        var (errors, content) = Build(new MusicBuilder());
        Assert.Equal("", errors);
        var clip = AudioClip.Load(content.Open("bgm")!, "bgm_small_fight")!;
        // Two bars of four beats at tempo 120 last 2 * 4 * 0.5 = 4 seconds. The kick is on layer 2
        // and the other tracks name no layer, which makes two takes.
        Assert.Equal((AudioKind.Music, true, 2, 4f), (clip.Kind, clip.Loops, clip.Takes.Count, clip.Seconds));
        float[][] layers = [.. clip.Takes.Select(take => Unpack(clip, take))];
        foreach (var layer in layers)
            AssertSeamless(clip.Name, layer);
        // The layers sound together, so the peak that matters is that of their sum: loud enough to
        // hear and still below full scale.
        var peak = layers[0].Zip(layers[1]).Max(pair => Math.Abs(pair.First + pair.Second));
        Assert.InRange(peak, 0.4f, 0.9f);
    }

    [Theory]
    [InlineData("Bb C", "Bb Hm", "6: \"H\" is no note")]
    [InlineData("=R.RR.RO.", "=R.RR.RO.RRRR.", "8: 13 steps do not fit a bar: R.RR.RO.RRRR.")]
    [InlineData("Kick ", "Gong ", "4: There is no instrument \"Gong\"")]
    [InlineData("form one", "form two", "10: There is no part \"two\"")]
    public void A_mistake_in_a_score_is_told_at_its_line(string right, string wrong, string error)
    {
        // The whole text is compared, so the mistake must be told once and bring no others with
        // it.
        Assert.Equal("content/sounds/scores/small-fight.txt:" + error, Build(new MusicBuilder(), Score.Replace(right, wrong)).Errors);
    }

    [Fact]
    public void Every_effect_is_clean_and_has_its_place_in_the_mix()
    {
        var (errors, content) = Build(new EffectBuilder());
        Assert.Equal("", errors);
        var bundle = content.Open("program/sounds")!;
        string[] names = [.. AudioClip.Names(bundle)];
        // Without this, an empty bundle would pass, as the loop below would have nothing to check.
        Assert.True(names.Length > 30);
        Parallel.ForEach(names, name =>
        {
            var clip = AudioClip.Load(bundle, name)!;
            foreach (var take in clip.Takes)
            {
                var samples = Unpack(clip, take);
                // Takes are stored at about the same peak, whatever their loudness in the game;
                // Volume sets that when they are played.
                Assert.True(samples.Max(Math.Abs) is > 0.6f and < 0.75f, $"{take.File} peaks at {samples.Max(Math.Abs)}");
                // An average away from zero means that the wave is shifted as a whole, which costs
                // headroom and can click at the start and end.
                Assert.True(Math.Abs(samples.Average()) < 0.01f, $"{take.File} lies off the middle");
                Assert.True(take.Volume is > 0.02f and <= 1, $"{take.File} plays at {take.Volume}");
                // A loop runs on into its own beginning, so its seam counts. A sound that plays
                // once must have faded to almost nothing at its last sample, or it ends with a
                // click.
                if (clip.Loops)
                    AssertSeamless(take.File, samples);
                else
                    Assert.True(Math.Abs(samples[^1]) < 0.01f, $"{take.File} breaks off");
            }
        });
    }
}
