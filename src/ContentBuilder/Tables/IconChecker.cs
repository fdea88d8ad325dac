using OVMod.ContentBuilder.Stages;
using OVMod.Engine.Ui;

namespace OVMod.ContentBuilder.Tables;

/// <summary>
/// Checks that there is every asset that a row names, and that the atlases contain its icons. Some kinds of icons are in several atlases, such as the heads and
/// the whole figures of units: each atlas that has most of a kind must have all of it. Kinds without any icon are skipped.
/// </summary>
public sealed class IconChecker : IChecker
{
    private const string Portraits = "foes";

    public void Check(CheckContext context)
    {
        if (!context.Bundles.Contains(Data.DatabaseSettings.SettingsBundle))
            return;
        var atlases = context.Bundles.Where(bundle => bundle is "uipack" or "program/ui")
            .SelectMany(bundle => context.Content.Open(bundle)!.Files.Where(file => file.EndsWith(".atlas")).Select(file => (Bundle: bundle, Name: Path.GetFileNameWithoutExtension(file))))
            .Select(atlas => (atlas.Name, Sprites: Atlas.Load(context.Content, $"{atlas.Bundle}:{atlas.Name}")!.Sprites.Select(sprite => sprite.Name).ToHashSet(StringComparer.Ordinal)))
            .ToList();
        var (rows, names) = context.Tables.Value;
        CheckAssets(context, names.Assets);
        CheckFoes(context, rows, atlases.Find(atlas => atlas.Name == Portraits).Sprites);
        foreach (var kind in names.Icons.GroupBy(icon => (icon.Key.Category, Kind: icon.Key.Name.Split('-')[0])))
        {
            var present = kind.Select(icon => icon.Key.Name).Where(name => atlases.Exists(atlas => atlas.Sprites.Contains(name))).ToList();
            foreach (var (atlas, sprites) in atlases)
                foreach (var ((_, name), row) in kind.Where(icon => !sprites.Contains(icon.Key.Name)))
                    if (present.Count(sprites.Contains) * 2 > present.Count)
                        context.Error(row.File, row.Line, $"{row.Table}: the atlas \"{atlas}\" lacks the icon {name}. {Remedy(context.Sources, atlas, name, present)}");
        }
    }

    /// <summary>Whoever waits in a stage needs values, and a portrait for the stage's deck.</summary>
    private static void CheckFoes(CheckContext context, List<TableRow> rows, HashSet<string>? portraits)
    {
        var known = rows.Where(row => row.Table == "tb_npc").Select(row => Values.Text(row.Cells["ID"])).ToHashSet(StringComparer.Ordinal);
        foreach (var (unit, isShown, file, line) in StageBuilder.Units(context.Sources).DistinctBy(place => place.Unit))
        {
            if (!known.Contains(unit))
                context.Error(file, line, $"{unit} has no line in the list npc of content/tables/60-npcs.txt");
            if (isShown && portraits?.Contains(unit) == false)
                context.Error(file, line, $"{unit} has no portrait. {Remedy(context.Sources, Portraits, unit, [.. known])}");
        }
    }

    private static void CheckAssets(CheckContext context, Dictionary<string, TableRow> assets)
    {
        foreach (var (name, row) in assets.Where(asset => !context.Content.Has(asset.Key)))
            context.Error(row.File, row.Line, $"{row.Table}: there is no {name[(name.IndexOf(':') + 1)..]} in the bundle \"{name[..name.IndexOf(':')]}\"");
    }

    private static string Remedy(Sources sources, string atlas, string name, List<string> others)
    {
        var folder = "content/pictures/" + atlas;
        return others.Exists(other => sources.Exists($"{folder}/{other}.png"))
            ? $"List it in a set of folder \"{atlas}\" in content/models/pictures.xml, and copy another picture to {folder}/{name}.png; then ./play --pictures {name} shoots it"
            : $"Draw it in content/ui/atlas/{atlas}.xml";
    }
}
