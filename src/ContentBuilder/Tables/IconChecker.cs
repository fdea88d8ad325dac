using OVMod.Engine.Ui;

namespace OVMod.ContentBuilder.Tables;

/// <summary>
/// Looks up every icon that a row names in the atlas of its category: "uipack:weapon" for WEAPON, made of
/// the pictures in content/pictures/weapon. A category without pictures yet is left alone.
/// </summary>
public sealed class IconChecker : IChecker
{
    public void Check(CheckContext context)
    {
        if (!context.Bundles.Contains("uipack") || !context.Bundles.Contains(Data.DatabaseSettings.SettingsBundle))
            return;
        var (_, icons) = TableBuilder.ReadRows(context.Sources, (_, _, _) => { });
        foreach (var category in icons.GroupBy(icon => icon.Key.Split(' ')[0], icon => (Name: icon.Key.Split(' ')[1], Row: icon.Value)))
            if (Atlas.Load(context.Content, "uipack:" + category.Key.ToLowerInvariant()) is { } atlas)
                foreach (var (name, row) in category)
                    if (atlas.Find(name) == null)
                        context.Error(row.File, row.Line, $"{row.Table}: there is no icon {name} in content/pictures/{atlas.Name}");
    }
}
