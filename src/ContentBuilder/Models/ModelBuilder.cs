/*
 * Plans one step for the tone file and one for each XML file with a Model element. A model's step
 * lists the fragments found by Parts among its inputs, so a change in one of them builds the model
 * again. ModelReader does the reading, and Guard turns its errors into build errors with file and
 * line.
 */
using System.Text.RegularExpressions;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>Turns the part trees of content/models into mesh files, with one step for each model.</summary>
public sealed partial class ModelBuilder : IBuilder
{
    private const string Folder = "content/models/", Tones = Folder + "tones.xml";

    [GeneratedRegex("<Use [^>]*file=\"([^\"]*)\"")]
    private static partial Regex Use();

    public IEnumerable<BuildStep> Steps(Sources sources)
    {
        yield return new BuildStep("models/tones", [Tones], output =>
        {
            // The result is dropped. Parsing here serves to report errors in the tone file itself.
            Guard(output, () => ToneSets.Parse(sources.ReadText(Tones), "tones"));
            output.Write(ModelAssets.Bundle, "tones.xml", sources.ReadText(Tones));
        });
        foreach (var file in sources.Files(Folder[..^1], "*.xml"))
        {
            // Fragments have no Model element. They are built as part of the models that use them.
            if (!sources.ReadText(file).Contains("<Model ", StringComparison.Ordinal))
                continue;
            var name = file[Folder.Length..^".xml".Length];
            yield return new BuildStep("models/" + name, [.. Parts(sources, file), Tones, "src/Engine/Models"], output => Guard(output, () =>
            {
                var tones = ToneSets.Parse(sources.ReadText(Tones), "tones");
                var model = ModelReader.Read(name, part => sources.Exists(PathOf(part)) ? sources.ReadText(PathOf(part)) : null, tones);
                using var bytes = new MemoryStream();
                ModelFile.Write(bytes, model);
                // The mesh loses its subfolder: "ships/a" is written as a.mesh. Two models with
                // the same last name would clash in the bundle, and Packer throws.
                output.Write(ModelAssets.Bundle, Path.GetFileName(name) + ".mesh", bytes.ToArray());
            }));
        }
    }

    private static string PathOf(string name) => $"{Folder}{name}.xml";

    /// <summary>A model's file and all fragments that it uses, directly or through others.</summary>
    private static IReadOnlyCollection<string> Parts(Sources sources, string file)
    {
        var found = new List<string> { file };
        // The list grows while it is walked. Known files are not added again, so fragments that
        // use each other still come to an end. Missing ones are left for ModelReader to report.
        for (var i = 0; i < found.Count; i++)
        {
            foreach (Match match in Use().Matches(sources.ReadText(found[i])))
            {
                var part = PathOf(match.Groups[1].Value);
                if (!found.Contains(part) && sources.Exists(part))
                    found.Add(part);
            }
        }
        return found;
    }

    private static void Guard(BuildOutput output, Action build)
    {
        try
        {
            build();
        }
        catch (ModelException e)
        {
            output.Error(PathOf(e.File), e.Line, e.Reason);
        }
    }
}
