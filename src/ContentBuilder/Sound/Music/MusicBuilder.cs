using OVMod.Engine;

namespace OVMod.ContentBuilder.Sound.Music;

/// <summary>Records every score of content/sounds/scores. "battle.txt" becomes "bgm_battle" in the bundle "bgm".</summary>
public sealed class MusicBuilder : IBuilder
{
    /// <summary>Seconds of a loop before its first beat, so that a fade-in ends on the beat.</summary>
    private const double LeadIn = 1;

    /// <summary>Part of the program, because it is played before anything is downloaded.</summary>
    private const string Opening = "bgm_opening";

    public IEnumerable<BuildStep> Steps(Sources sources) => sources.Files("content/sounds/scores", "*.txt").Select(file =>
        new BuildStep("music/" + Path.GetFileNameWithoutExtension(file), [file, "src/ContentBuilder/Sound"], output => Build(output, file)) { IsLong = true });

    private static void Build(BuildOutput output, string file)
    {
        try
        {
            var score = ScoreReader.Read(output.Sources.ReadText(file));
            var name = "bgm_" + Path.GetFileNameWithoutExtension(file).Replace('-', '_');
            var bundle = name == Opening ? "program/music" : "bgm";
            var takes = Studio.Record(score).Select((layer, n) =>
            {
                using var started = score.Ring ? layer.Lead(LeadIn) : layer;
                return Recording.Write(output, bundle, score.Layers > 1 ? $"{name}-{n + 1}" : name, started, 1);
            });
            Recording.Describe(output, bundle, name, AudioKind.Music, score.Ring, [.. takes]);
        }
        catch (ScoreException e)
        {
            output.Error(file, e.Line, e.Message);
        }
    }
}
