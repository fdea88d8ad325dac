using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

/// <summary>
/// Turns the waves of content/stages into the layout files that battles read: a row for each unit and difficulty.
/// How waves are written stands in the README beside them.
/// </summary>
public sealed class StageBuilder : IBuilder
{
    private const string Folder = "content/stages", Bundle = "program/levels";

    private const int Difficulties = 3, InRow = 4;
    private const float Gap = 1.7f;

    public IEnumerable<BuildStep> Steps(Sources sources) =>
        sources.Files(Folder, "*.xml").Select(file => new BuildStep("stages/" + Path.GetFileNameWithoutExtension(file), [file, "content/npc"], output => Build(file, output)));

    private static void Build(string file, BuildOutput output)
    {
        foreach (var stage in XDocument.Parse(output.Sources.ReadText(file), LoadOptions.SetLineInfo).Root!.Elements("Stage"))
        {
            var scene = (string?)stage.Attribute("scene") ?? "";
            var phases = stage.Elements("Phase").ToList();
            if (scene.Length == 0 || phases.Count == 0)
                output.Error(file, LineOf(stage), "a stage has a scene and phases");
            var level = new XElement("Level");
            for (var diff = 0; diff < Difficulties; diff++)
                for (var phase = 0; phase < phases.Count; phase++)
                    level.Add(Rows(phases[phase], phase, diff, file, output));
            output.Write(Bundle, scene + ".xml", level.ToString());
        }
    }

    private static IEnumerable<XElement> Rows(XElement phase, int phaseId, int diff, string file, BuildOutput output)
    {
        var number = 0;
        foreach (var wave in phase.Elements("Wave"))
        {
            number++;
            var before = $"Wave{number - 1}";
            var (type, target, value) = ((string?)wave.Attribute("after"), (string?)wave.Attribute("below")) switch
            {
                ({ } delay, _) => ("SupportingUnitGroup", before, delay),
                (_, { } life) => ("HealthCheckerGroup", before + "-1", life),
                _ => ("ActorGroup", "", ""),
            };
            if (number == 1 && target.Length > 0)
                output.Error(file, LineOf(wave), "the first wave waits for nobody");
            var units = string.Join(' ', wave.Attribute("units")?.Value, diff > 0 ? wave.Attribute("hard")?.Value : "", diff > 1 ? wave.Attribute("hell")?.Value : "")
                .Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (units.Length == 0)
                output.Error(file, LineOf(wave), "nobody comes in this wave");
            var at = (((string?)wave.Attribute("at")) ?? "0,5").Split(',').Select(each => float.Parse(each, CultureInfo.InvariantCulture)).ToArray();
            for (var i = 0; i < units.Length; i++)
            {
                if (!output.Sources.Exists($"content/npc/{units[i]}.xml"))
                    output.Error(file, LineOf(wave), $"there is no unit \"{units[i]}\"");
                var inRow = Math.Min(InRow, units.Length - i / InRow * InRow);
                var row = new XElement("NPC",
                    new XAttribute("DIFF", diff), new XAttribute("PHASE", phaseId),
                    new XAttribute("GROUP_NAME", $"Wave{number}"), new XAttribute("GROUP_TYPE", type),
                    new XAttribute("NPC_ID", units[i]), new XAttribute("NPC_NAME", $"Wave{number}-{i + 1}"),
                    new XAttribute("NPC_PX", at[0] + (i % InRow - (inRow - 1) / 2f) * Gap), new XAttribute("NPC_PZ", at[1] + i / InRow * Gap),
                    new XAttribute("NPC_RY", 180));
                if (target.Length > 0)
                    row.Add(new XAttribute("GROUP_TARGET", target), new XAttribute("GROUP_VALUE", value));
                yield return row;
            }
        }
    }

    private static int LineOf(XElement element) => ((IXmlLineInfo)element).LineNumber;
}
