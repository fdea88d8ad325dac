/*
 * Compiles templates and generated worlds against the real components, assets and tables, and
 * reports each name that leads nowhere. Check first registers types and asset sources, then
 * compiles the templates in parallel, collecting clean screens and guide names on the way. The
 * later steps use these collections: tutorial steps are compared with the guide names, and the
 * clean screens are laid out to see whether their texts fit. Clips and mech models are read as
 * plain XML and checked by FaultOfMotion. The local function Exists answers the compiler's
 * questions about names that are not assets.
 */
using System.Collections.Concurrent;
using System.Text.RegularExpressions;
using System.Xml;
using System.Xml.Linq;
using OVMod.ContentBuilder.Stages;
using OVMod.ContentBuilder.Tables;
using OVMod.Engine;
using OVMod.Engine.Content;
using OVMod.Engine.Models;
using OVMod.Engine.Motion;
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.UI.Tutorial;

namespace OVMod.ContentBuilder.Templates;

/// <summary>
/// Checks every name in every template: components, fields, objects, methods, assets, sprites, music, table rows, dialogs and text ids.
/// It also checks that the texts fit into their widgets.
/// </summary>
public sealed partial class ReferenceChecker : IChecker
{
    private static readonly string[] s_spriteNames = ["name", "hoverSprite", "pressedSprite", "disabledSprite"];

    public void Check(CheckContext context)
    {
        // The registrations up to MotionLibrary must come before the first compilation, which
        // looks up types and assets through them.
        ComponentTypes.Add(typeof(OVMod.Data.TableManager).Assembly);
        Tools.ToolComponents.Register();
        TemplateAssets.Use(context.Content);
        if (context.Bundles.Contains("program/fonts"))
            UiAssets.Use(context.Content);
        ModelAssets.Use(context.Content);
        AudioClip.Use(context.Content);
        MotionLibrary.Use(context.Content);
        // Built at the first lookup. Of rows with the same id the first counts, since ToDictionary
        // would throw on a duplicate. Each array follows the order of TextFitCheck.Languages, and
        // a cell that is missing or no text becomes "".
        var texts = new Lazy<Dictionary<string, string[]>>(() => context.Tables.Value.Rows
            .Where(row => row.Table == "tb_text").DistinctBy(row => row.Cells["_ID"])
            .ToDictionary(row => (string)row.Cells["_ID"], row => TextFitCheck.Languages.Select(language => row.Cells.GetValueOrDefault(language) as string ?? "").ToArray()));
        // This and the next collection are filled by several threads at once, hence the concurrent
        // types.
        var screens = new ConcurrentDictionary<string, Markup>();
        // Serves as a set; the values mean nothing.
        var guided = new ConcurrentDictionary<string, bool>();
        var files = new TemplateFiles(context.Sources);
        // Scenes are found by bare file name in any case, so "Lobby" matches
        // content/scenes/lobby.xml.
        var scenes = files.Templates.Where(static file => file.StartsWith("content/scenes/", StringComparison.Ordinal)).ToLookup(Path.GetFileNameWithoutExtension, StringComparer.OrdinalIgnoreCase);
        // Taken from the raw text of the scene files, fragments included. Unlike scene names,
        // these must match in case.
        var views = context.Sources.Files("content/scenes", "*.xml").SelectMany(file => Views().Matches(context.Sources.ReadText(file))).Select(static view => view.Groups[1].Value).ToHashSet();
        Parallel.ForEach(files.Templates, file =>
        {
            // Each template has its own list, so the threads share none.
            var faults = new List<TemplateFault>();
            if (files.Read(file, faults) is { } markup)
            {
                TemplateCompiler.Compile(file, markup, faults, checkAssets: true, Exists);
                CheckSprites(markup, faults);
                CheckTexts(markup, texts, faults);
                FindGuided(markup, guided);
                // Only screens without faults go on to the layout check, which ignores compile
                // errors and so relies on their having been reported here.
                if (faults.Count == 0 && file.StartsWith("content/ui/", StringComparison.Ordinal))
                    screens[file] = markup;
            }
            foreach (var fault in faults)
                context.Error(files.PathOf(fault.File), fault.Line, fault.Message);
        });
        // Has to wait until the loop above has ended, as a guide name may come from any template.
        if (context.Bundles.Contains("uipack"))
            foreach (var step in context.Tables.Value.Rows.Where(row => row.Table == "tb_tutorial_guide" && Economy.Text(row, "_INDICATOR_TYPE") == "STATIC"))
                if (Economy.Text(step, "_INDICATOR") is var target && !guided.ContainsKey(target))
                    context.Error(step.File, step.Line, $"{step.Table}: no GuideHelper is called {target}");
        Parallel.ForEach(StageBuilder.Worlds(context.Sources), world =>
        {
            var faults = new List<TemplateFault>();
            foreach (var scene in StageBuilder.Scenes(world, context.Sources, files))
                TemplateCompiler.Compile(world, scene, faults, checkAssets: true, Exists);
            // Several scenes of one world can cause the same message; it is reported once per
            // world.
            foreach (var fault in faults.DistinctBy(static fault => fault.Message))
                context.Error(files.PathOf(fault.File), fault.Line, fault.Message);
        });
        // SetLineInfo is needed for the line numbers in the errors.
        foreach (var file in context.Sources.Files("content/clips", "*.xml").Concat(context.Sources.Files("content/models/mechs", "*.xml")))
            foreach (var at in XDocument.Parse(context.Sources.ReadText(file), LoadOptions.SetLineInfo).Descendants())
                if (FaultOfMotion(at) is { } fault)
                    context.Error(file, ((IXmlLineInfo)at).LineNumber, fault);
        // Runs one screen after another because TextFitCheck resizes the static Screen. It needs
        // the fonts, which are registered above under the same condition.
        if (context.Bundles.Contains("program/fonts"))
            foreach (var (file, markup) in screens)
                foreach (var misfit in TextFitCheck.Run(markup, texts))
                    context.Error(file, misfit.Line, misfit.Message);

        // A kind without a case of its own is taken as a table, and the name as one of its rows.
        bool Exists(string kind, string name) => kind switch
        {
            "dialog" => context.Content.Has("uipack:" + name, ".xml") || context.Content.Has("program/ui:" + name, ".xml"),
            "music" => context.Content.Has("bgm:" + name),
            "layer" => Layers.Exists(name),
            "operation" => HasOperation(name),
            "scene" => scenes.Contains(name),
            "view" => views.Contains(name),
            "tb_text" => texts.Value.ContainsKey(name) || texts.Value.ContainsKey(name + "_01"), // a guide's pages are numbered
            _ => context.Tables.Value.Names.HasRow(kind, name),
        };
    }

    /// <summary>
    /// Matches only where name is the first attribute: &lt;Group name="hall" yields "hall".
    /// </summary>
    [GeneratedRegex("<Group name=\"(\\w+)\"")]
    private static partial Regex Views();

    /// <summary>Whether a clip's curve names a member that components have, its event an operation, and a model a body with clips.</summary>
    private static string? FaultOfMotion(XElement at)
    {
        // A body counts as known if it has the clip "m_unarmed".
        if (at.Name == "Model" && at.Attribute("body")?.Value is { } body && MotionLibrary.Find(body, "m_unarmed") is null)
            return $"no body \"{body}\" in content/clips/bodies.txt";
        // The last dot separates type and member: "A.B.c" looks for a setter of c on the type A.B.
        // The name "active" needs no component.
        if (at.Attribute("of")?.Value is { } member && member != "active"
            && (ComponentTypes.Find(member[..member.LastIndexOf('.')], out _) is not { } type || MemberCalls.Setter(type, member[(member.LastIndexOf('.') + 1)..]) is null))
            return $"no component has a number {member}";
        return at.Attribute("do")?.Value is { } operation && !HasOperation(operation) ? $"nobody has the operation \"{operation}\"" : null;
    }

    /// <summary>Whether any component has an operation, for calls that find their receiver only during play.</summary>
    private static bool HasOperation(string name) => ComponentTypes.Any(type => Operations.Find(type, name) is not null);

    /// <summary>Collects the names at which the steps of lessons can point.</summary>
    private static void FindGuided(Markup element, ConcurrentDictionary<string, bool> names)
    {
        foreach (var child in element.Children)
        {
            // The component's own name comes first, then the name of the element that holds it,
            // then that element's tag.
            if (child is { Name: "C" } && child["type"] == nameof(GuideHelper))
                names[child["name"] ?? element["name"] ?? element.Name] = true;
            FindGuided(child, names);
        }
    }

    /// <summary>Checks that the atlas of a sprite contains its name, which the compiler does not know.</summary>
    private static void CheckSprites(Markup element, List<TemplateFault> faults)
    {
        var sprite = element.Children.Find(child => child is { Name: "C" } && child["type"] == "Sprite");
        var reference = sprite?["atlas"] ?? "";
        // An atlas that cannot be found is passed over here. The attribute "name" is a sprite name
        // only on the Sprite itself; on other components, such as GuideHelper, it means something
        // else. Their hover, pressed and disabled sprites are looked up in the same atlas.
        if (AssetName.TryParse(reference, out var name) && Assets.Exists(typeof(Atlas), name) && Assets.Load<Atlas>(name) is { } atlas)
            foreach (var component in element.Children.Where(child => child.Name == "C"))
                foreach (var attribute in s_spriteNames)
                    if ((attribute != "name" || component == sprite) && component[attribute] is { } wanted && atlas.Find(wanted) == null)
                        faults.Add(component.Fault($"{reference} has no sprite \"{wanted}\"", wanted));
        foreach (var child in element.Children)
            CheckSprites(child, faults);
    }

    /// <summary>
    /// Checks that each element with an OVLocalize has a row in the text table. The id must match
    /// exactly; the numbered "_01" form that Exists accepts does not count here.
    /// </summary>
    private static void CheckTexts(Markup element, Lazy<Dictionary<string, string[]>> texts, List<TemplateFault> faults)
    {
        if (element.Children.Exists(child => child is { Name: "C" } && child["type"] == nameof(OVLocalize))
            && (element["text"] ?? "") is var id && !texts.Value.ContainsKey(id))
            faults.Add(element.Fault($"there is no text \"{id}\"", id));
        foreach (var child in element.Children)
            CheckTexts(child, texts, faults);
    }
}
