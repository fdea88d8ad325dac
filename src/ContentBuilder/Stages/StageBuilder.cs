/*
 * Turns the world files of the stage folder into scenes and unit layouts, with one build step for
 * each file. A step calls Read, which checks the kit and the world, makes a StagePlan for each
 * stage and renders its scene; Layout and Rows then turn the plan's areas and waves into the rows
 * of the layout. Faults are collected in a list that the step passes along, and are reported after
 * the stages that could be read have been written. The public queries go through the same world
 * files but write nothing.
 */
using System.Xml;
using System.Xml.Linq;
using OVMod.ContentBuilder.Templates;
using OVMod.Engine;
using OVMod.Engine.Templates;

namespace OVMod.ContentBuilder.Stages;

/// <summary>
/// Creates two files for each stage in content/stages: its scene, and a layout file with the units of each difficulty. The
/// format of stages is described in the README of that folder.
/// </summary>
public sealed class StageBuilder : IBuilder
{
    /// <summary>
    /// Ambush is both the group type written into a row and the value that Rows compares with to
    /// add the layer, so the two uses have to stay the same.
    /// </summary>
    private const string Folder = "content/stages", Kit = Folder + "/kit.xml", Bundle = "program/levels", Ambush = "TriggerEnterGroup", Npcs = "content/templates/npc";
    /// <summary>
    /// A plan without a tour gets rows for DIFF 0 to 2.
    /// </summary>
    private const int Difficulties = 3;

    public IEnumerable<BuildStep> Steps(Sources sources)
    {
        // The steps share these templates. A step lists the unit folder among its inputs because a
        // plan asks which unit files exist, and this source folder because a change to the code
        // changes the result.
        var templates = new TemplateFiles(sources);
        return Worlds(sources).Select(file => new BuildStep("stages/" + Path.GetFileNameWithoutExtension(file),
            [file, Kit, Npcs, "src/ContentBuilder/Stages", .. templates.Fragments], output =>
            {
                // Read fills this list completely before it returns, since it builds a list and is
                // not lazy.
                var faults = new List<TemplateFault>();
                foreach (var (plan, scene) in Read(file, sources, templates, faults))
                {
                    // The layout is written even if there is no scene, as for a stage that has its
                    // own.
                    output.Write(Bundle, plan.Scene + ".xml", Layout(plan).ToString());
                    if (scene is not null)
                        output.Write(plan.Episode + "/scenes", plan.Scene + ".xml", scene.ToXml());
                }
                foreach (var fault in faults)
                    output.Error(templates.PathOf(fault.File), fault.Line, fault.Message);
            }));
    }

    /// <summary>
    /// The kit lies in the same folder as the worlds but holds no stages, so it is left out.
    /// </summary>
    public static IEnumerable<string> Worlds(Sources sources) => sources.Files(Folder, "*.xml").Where(static file => file != Kit);

    /// <summary>The scenes of the stages in which a boss waits.</summary>
    public static IEnumerable<string> BossScenes(Sources sources) =>
        from file in Worlds(sources)
        from stage in XDocument.Load(sources.FullPath(file)).Root!.Elements("Stage")
        where stage.Descendants("Wave").Any(wave => StagePlan.Difficulties.Any(diff => wave.Words(diff).Any(StagePlan.IsBoss)))
        select stage.Text("scene");

    /// <summary>
    /// Every unit that a stage names, with its place in the file. "IsShown" is false for those that the deck of the stage does
    /// not list.
    /// </summary>
    public static IEnumerable<(string Unit, bool IsShown, string File, int Line)> Units(Sources sources) =>
        from file in Worlds(sources)
        from element in XDocument.Load(sources.FullPath(file), LoadOptions.SetLineInfo).Descendants()
        from attribute in element.Attributes()
        where StagePlan.Difficulties.Contains(attribute.Name.LocalName) || attribute.Name.LocalName is "unit" or "keeper" or "ward"
        from word in attribute.Value.Split([',', ' '], StringSplitOptions.RemoveEmptyEntries).Distinct()
        let unit = sources.Exists($"{Npcs}/npc-{word}.xml") ? "npc-" + word : word
        where sources.Exists($"{Npcs}/{unit}.xml") && !unit.StartsWith("item-", StringComparison.Ordinal)
        select (unit, attribute.Name.LocalName != "ward", file, ((IXmlLineInfo)element).LineNumber);

    /// <summary>The scenes of a world's file, for the checkers.</summary>
    public static IEnumerable<Markup> Scenes(string file, Sources sources, TemplateFiles templates) => Read(file, sources, templates, []).Select(static stage => stage.Scene).OfType<Markup>();

    /// <summary>
    /// Returns the stages in file order, once for each tour. The first StageException or
    /// XmlException ends the reading: it becomes one fault, and the stages finished before it are
    /// still returned.
    /// </summary>
    private static List<(StagePlan Plan, Markup? Scene)> Read(string file, Sources sources, TemplateFiles templates, List<TemplateFault> faults)
    {
        var stages = new List<(StagePlan, Markup?)>();
        // Names the file being read, so that the catch block blames the kit or the world
        // correctly. It has to change before the world is parsed.
        var reading = Kit;
        try
        {
            var kit = XDocument.Parse(sources.ReadText(Kit), LoadOptions.SetLineInfo).Root!;
            StageNames.CheckKit(kit);
            reading = file;
            var root = XDocument.Parse(sources.ReadText(file), LoadOptions.SetLineInfo).Root!;
            StageNames.CheckStages(root);
            var tours = Tour.CountOf(root);
            for (var tour = 0; tour < tours; tour++)
            {
                // Parsed anew for each tour, so that what Tour.Apply changes in this tree does not
                // carry over into the next tour.
                var told = XDocument.Parse(sources.ReadText(file), LoadOptions.SetLineInfo).Root!;
                if (tours > 1)
                    Tour.Apply(told, kit, tour);
                foreach (var stage in told.Elements("Stage"))
                {
                    // Tour stays null if there is only one, which makes Layout write all
                    // difficulties instead of a single one.
                    var plan = new StagePlan(stage, kit, id => sources.Exists($"{Npcs}/{id}.xml")) { Tour = tours > 1 ? tour : null };
                    stages.Add((plan, plan.HasOwnScene ? null : templates.Read(file, faults, InLineOf(stage, new StageScene(plan).Build()))));
                }
            }
        }
        catch (Exception e) when (e is StageException or XmlException)
        {
            // The filter lets only two types through, so an exception that is no StageException
            // can be cast to XmlException for its line.
            faults.Add(new TemplateFault(reading, (e as StageException)?.Line ?? ((XmlException)e).LineNumber, e.Message));
        }
        return stages;
    }

    /// <summary>The text of a stage's scene. It stands in the line of the stage, so that a fault in it is told there.</summary>
    private static string InLineOf(XElement stage, XElement scene) => new string('\n', ((IXmlLineInfo)stage).LineNumber - 1) + scene.ToString(SaveOptions.DisableFormatting);

    /// <summary>
    /// Lists the rows by difficulty, then by phase, then the STREAM entries, which carry no
    /// difficulty. For these, `unit` wins over `keeper`, and `alive` stands in for a missing
    /// `total`.
    /// </summary>
    private static XElement Layout(StagePlan plan)
    {
        var level = new XElement("Level");
        // The number of a tour serves as its difficulty: tour 1 gives only rows with DIFF 1.
        foreach (var diff in plan.Tour is { } tour ? [tour] : Enumerable.Range(0, Difficulties))
            for (var phase = 0; phase < plan.Areas.Count; phase++)
                level.Add(Rows(plan, phase, diff));
        // The scene creates these units itself. They are listed here so that the deck can show them.
        foreach (var source in plan.Xml.Descendants())
            if ((source.Attribute("unit") ?? source.Attribute("keeper")) is { } unit)
                level.Add(new XElement("STREAM", new XAttribute("NPC_ID", plan.UnitId(unit.Value, source)), new XAttribute("TOTAL", source.Number("total", source.Number("alive")))));
        return level;
    }

    /// <summary>
    /// Yields the rows of one area on one difficulty. A wave without units for that difficulty
    /// yields none, but the others keep their numbers, so the names of groups may have gaps.
    /// </summary>
    private static IEnumerable<XElement> Rows(StagePlan plan, int phase, int diff)
    {
        var area = plan.Areas[phase];
        for (var number = 0; number < area.Waves.Count; number++)
        {
            var (wave, units) = area.Waves[number];
            // The wave that this one follows: the last one that comes on this difficulty.
            var before = area.Waves.FindLastIndex(Math.Max(0, number - 1), each => each.ComesOn(diff)) + 1;
            // `before` counts from 1, like the names of the groups, and is 0 if no earlier wave
            // comes. For the fourth wave, if the third is absent and the second comes, the search
            // from index 2 finds index 1, so the target is Wave2. The order of the cases matters:
            // an ambush needs no earlier wave, a wave with none before it ignores `after` and
            // `below`, and `after` wins over `below`, which watches the first unit of the earlier
            // wave.
            var (type, target, value) = (wave.Attribute("after"), wave.Attribute("below")) switch
            {
                _ when wave.Attribute("ambush") is not null => (Ambush, "", ""),
                _ when number == 0 || before == 0 => ("ActorGroup", "", ""),
                ({ } delay, _) => ("SupportingUnitGroup", $"Wave{before}", delay.Value),
                (_, { } life) => ("HealthCheckerGroup", $"Wave{before}-1", life.Value),
                _ => ("ActorGroup", "", ""),
            };
            // Stops at the first unit that is too hard, so units must be sorted by FromDiff. With
            // 0, 0, 1, 2, difficulty 1 gets three units; a 0 behind the 2 would be lost.
            for (var i = 0; i < units.Count && units[i].FromDiff <= diff; i++)
            {
                var row = Row(units[i], $"Wave{number + 1}", type, i);
                // Waves that wait for no other have an empty target and get neither attribute.
                if (target.Length > 0)
                    row.Add(new XAttribute("GROUP_TARGET", target), new XAttribute("GROUP_VALUE", value));
                if (type == Ambush)
                    row.Add(new XAttribute("GROUP_LAYER", Layers.Mask("Player")));
                yield return row;
            }
        }

        // Takes the difficulty and phase from the enclosing call. Place holds x and z, so its Y
        // goes into NPC_PZ. The name counts from 1, as in Wave2-1, which is the form that a
        // `below` wave uses for its target; change both together.
        XElement Row(Placed unit, string group, string type, int index) => new("NPC",
            new XAttribute("DIFF", diff), new XAttribute("PHASE", phase), new XAttribute("GROUP_NAME", group), new XAttribute("GROUP_TYPE", type),
            new XAttribute("NPC_ID", unit.Id), new XAttribute("NPC_NAME", $"{group}-{index + 1}"),
            new XAttribute("NPC_PX", MathF.Round(unit.Place.X, 2)), new XAttribute("NPC_PZ", MathF.Round(unit.Place.Y, 2)), new XAttribute("NPC_RY", unit.Yaw));
    }
}
