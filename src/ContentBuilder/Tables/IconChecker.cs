using OVMod.Engine.Ui;

namespace OVMod.ContentBuilder.Tables;

/// <summary>
/// Checks that the atlases contain every icon that a row names. Some kinds of icons are in several atlases, such as the heads and
/// the whole figures of units: each atlas that has most of a kind must have all of it. Kinds without any icon are skipped.
/// </summary>
public sealed class IconChecker : IChecker
{
    public void Check(CheckContext context)
    {
        if (!context.Bundles.Contains(Data.DatabaseSettings.SettingsBundle))
            return;
        var atlases = context.Bundles.Where(bundle => bundle is "uipack" or "program/ui")
            .SelectMany(bundle => context.Content.Open(bundle)!.Files.Where(file => file.EndsWith(".atlas")).Select(file => (Bundle: bundle, Name: Path.GetFileNameWithoutExtension(file))))
            .Select(atlas => (atlas.Name, Sprites: Atlas.Load(context.Content, $"{atlas.Bundle}:{atlas.Name}")!.Sprites.Select(sprite => sprite.Name).ToHashSet(StringComparer.Ordinal)))
            .ToList();
        var (_, icons) = TableBuilder.ReadRows(context.Sources, (_, _, _) => { });
        foreach (var kind in icons.GroupBy(icon => (icon.Key.Category, Kind: icon.Key.Name.Split('-')[0])))
        {
            var present = kind.Select(icon => icon.Key.Name).Where(name => atlases.Exists(atlas => atlas.Sprites.Contains(name))).ToList();
            foreach (var (atlas, sprites) in atlases)
                foreach (var ((_, name), row) in kind.Where(icon => !sprites.Contains(icon.Key.Name)))
                    if (present.Count(sprites.Contains) * 2 > present.Count)
                        context.Error(row.File, row.Line, $"{row.Table}: the atlas \"{atlas}\" lacks the icon {name}. {Remedy(context.Sources, atlas, name, present)}");
        }
    }

    private static string Remedy(Sources sources, string atlas, string name, List<string> others)
    {
        var folder = "content/pictures/" + atlas;
        return others.Exists(other => sources.Exists($"{folder}/{other}.png"))
            ? $"Put it into {folder}, at first as a copy of another one; then ./play --pictures {name} shoots it"
            : $"Draw it in content/ui/atlas/{atlas}.xml";
    }
}
