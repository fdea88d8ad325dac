/*
 * Bakes text clips into one motion set for each pair of body and weapon, and checks the clips kept
 * as XML. Steps plans one build step for each readable line of bodies.txt and one for the XML
 * clips together. A body's step runs Bake, which reads the line again, measures the body from its
 * model and then bakes the hold files in parallel. Check validates the XML clips and copies them.
 * Errors in the sources go to the build output with file and line.
 */
using System.Globalization;
using OVMod.ContentBuilder.Models;
using OVMod.Engine.Models;
using OVMod.Engine.Motion;

namespace OVMod.ContentBuilder.Motion;

/// <summary>
/// Computes the clips of content/clips for every body and weapon type, and checks the clips of other objects, which are
/// written by hand.
/// </summary>
public sealed class MotionBuilder : IBuilder
{
    private const string Folder = "content/clips", Models = "content/models";
    private const string Bodies = Folder + "/bodies.txt", Common = Folder + "/common.txt";

    private readonly record struct BodyLine(string Name, string Model, Manner Manner, int Line);

    public IEnumerable<BuildStep> Steps(Sources sources)
    {
        var texts = sources.Files(Folder, "*.txt");
        var holds = texts.Where(file => file is not (Bodies or Common)).ToList();
        // The bodies must be known before any step runs, when there is no output for errors yet,
        // so malformed lines are passed over silently here. Bake reads the file again and reports
        // them.
        if (sources.Exists(Bodies))
            foreach (var body in ReadBodies(sources, (_, _) => { }))
                yield return new BuildStep($"clips/{body.Name}", [.. texts, Models, "src/Engine/Motion", "src/Engine/Models", "src/ContentBuilder/Models"],
                    output => Bake(output, body.Name, holds));
        var clips = sources.Files(Folder, "*.xml");
        if (clips.Count > 0)
            yield return new BuildStep("clips", [.. clips, "src/Engine/Motion"], output => Check(output, clips));
    }

    private static void Bake(BuildOutput output, string name, IReadOnlyList<string> holds)
    {
        var sources = output.Sources;
        var line = ReadBodies(sources, (line, message) => output.Error(Bodies, line, message)).First(body => body.Name == name);
        BodyShape body;
        try
        {
            body = BodyMeasure.Measure(name, line.Manner, ReadModel(sources, line.Model));
        }
        catch (ModelException e)
        {
            output.Error($"{Models}/{e.File}.xml", e.Line, e.Reason);
            return;
        }
        catch (FormatException e)
        {
            output.Error(Bodies, line.Line, e.Message);
            return;
        }

        // The threads below share this source, the body and the output, so whatever they call on
        // these must tolerate parallel use.
        var common = new ClipSource(Common, sources.ReadText(Common), output.Error);
        Parallel.ForEach(holds, file =>
        {
            var weapon = Path.GetFileNameWithoutExtension(file);
            var text = ClipText.Read(weapon, common, new ClipSource(file, sources.ReadText(file), output.Error));
            var set = new MotionSet(body, text.Hold, text.Clips.Values.Select(script => ClipBaker.Bake(script, body)));
            using var bytes = new MemoryStream();
            MotionFile.Write(bytes, set);
            output.Write(MotionLibrary.Bundle, $"{name}.{weapon}{MotionLibrary.SetEnding}", bytes.ToArray());
        });
    }

    private static Model ReadModel(Sources sources, string name)
    {
        string? Open(string file) => sources.Exists($"{Models}/{file}.xml") ? sources.ReadText($"{Models}/{file}.xml") : null;
        const string tones = "tones";
        var toneSets = ToneSets.Parse(Open(tones) ?? throw new ModelException(tones, 1, "no such file"), tones);
        return ModelReader.Read(name, Open, toneSets, out _, shaded: false);
    }

    private static List<BodyLine> ReadBodies(Sources sources, Action<int, string> error)
    {
        var bodies = new List<BodyLine>();
        var number = 0;
        foreach (var line in sources.ReadText(Bodies).Split('\n'))
        {
            // Blank and comment lines count too, so the number matches the line in an editor,
            // starting at 1.
            number++;
            var words = line.Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            // A word that is no number becomes NaN, so one test finds it. Five numbers also prove
            // that words[0] and words[1] exist.
            float[] n = [.. words.Skip(2).Select(word => float.TryParse(word, CultureInfo.InvariantCulture, out var value) ? value : float.NaN)];
            if (n.Length != 5 || n.Any(float.IsNaN))
                error(number, "A body is its name, its model and five numbers");
            else
                bodies.Add(new BodyLine(words[0], words[1], new Manner(n[0], n[1], n[2], n[3], n[4]), number));
        }
        return bodies;
    }

    private static void Check(BuildOutput output, IReadOnlyList<string> clips)
    {
        foreach (var file in clips)
            try
            {
                string name = Path.GetFileNameWithoutExtension(file), text = output.Sources.ReadText(file);
                // The result is dropped: reading serves to throw a ClipException for a bad clip
                // before its text is written unchanged.
                ClipXml.Read(name, file, text);
                output.Write(MotionLibrary.Bundle, name + MotionLibrary.ClipEnding, text);
            }
            catch (ClipException e)
            {
                output.Error(e.File, e.Line, e.Reason);
            }
    }
}
