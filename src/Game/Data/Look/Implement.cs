using System.Runtime.CompilerServices;
using OVMod.Engine.Templates;

namespace OVMod.Data;

/// <summary>Creates the objects that table rows name, such as models, effects and planets.</summary>
internal static class Implement
{
    /// <summary>Creates an object from a template in a bundle. Returns null when the row names none or the template is missing.</summary>
    public static Node? Create(string bundle, string? asset, string? name = null) => string.IsNullOrEmpty(asset)
        ? null
        : AssetManager.Create(bundle, asset, null, name ?? asset);
}

public sealed partial class CharacterTable
{
    /// <summary>Creates a unit's model with a skin or, without one, in its own look.</summary>
    public static Node? GetImplementObject(Character? row, string? skinName = null) => string.IsNullOrEmpty(row?.Implement)
        ? null
        : Implement.Create(IMPLEMENTS_PATH, string.IsNullOrEmpty(skinName) ? row.Implement : skinName, row.Implement);
}

public sealed partial class ItemTable
{
    public static Node? GetImplementObject(Item? item) => item is null ? null : Implement.Create(item.Category, item.Implement);
}

public sealed partial class BuffTable
{
    // Keeps the templates, because finding one by its name creates strings and buffs start all the time in a fight.
    private static readonly ConditionalWeakTable<Buff, NodeTemplate?> s_effects = [];

    /// <summary>Creates the effect that is shown while the buff runs, or takes it from the scene's pool if there is one.</summary>
    public static Node? GetImplement(Buff? buff) => OVPoolManager.IsValidInstance && buff is { FxPrefab.Length: > 0 }
        ? OVPoolManager.Spawn(s_effects.GetValue(buff, static row => AssetManager.Load<NodeTemplate>("system", row.FxPrefab)))
        : Implement.Create("system", buff?.FxPrefab);
}

public sealed partial class TechniqueTable
{
    public static Node? GetImplementObject(Technique? technique) => Implement.Create("technique", technique?.Implement);
}

public sealed partial class ShipTable
{
    public static Node? Instantiate(Ship? ship) => Implement.Create("battleship", ship?.Prefab);
}

public sealed partial class TileMapInfo
{
    public Node? GetPlanetObject() => Implement.Create("planets", Prefab);
}
