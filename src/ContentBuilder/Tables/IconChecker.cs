using OVMod.Engine.Ui;

namespace OVMod.ContentBuilder.Tables;

/// <summary>Checks that the atlases contain every icon that a row names. Categories without any icon are skipped.</summary>
public sealed class IconChecker : IChecker
{
    public void Check(CheckContext context)
    {
        if (!context.Bundles.Contains(Data.DatabaseSettings.SettingsBundle))
            return;
        var sprites = context.Bundles.Where(bundle => bundle is "uipack" or "program/ui")
            .SelectMany(bundle => context.Content.Open(bundle)!.Files.Where(file => file.EndsWith(".atlas"))
                .SelectMany(file => Atlas.Load(context.Content, $"{bundle}:{Path.GetFileNameWithoutExtension(file)}")!.Sprites))
            .Select(sprite => sprite.Name).ToHashSet(StringComparer.Ordinal);
        var (_, icons) = TableBuilder.ReadRows(context.Sources, (_, _, _) => { });
        foreach (var kind in icons.GroupBy(icon => (icon.Key.Category, Kind: icon.Key.Name.Split('-')[0])))
            if (kind.Any(icon => sprites.Contains(icon.Key.Name)))
                foreach (var ((_, name), row) in kind.Where(icon => !sprites.Contains(icon.Key.Name)))
                    context.Error(row.File, row.Line, $"{row.Table}: no atlas has the icon {name} for {kind.Key.Category}");
    }
}
