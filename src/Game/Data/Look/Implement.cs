using System.Runtime.CompilerServices;
using OVMod.Engine.Templates;

namespace OVMod.Data;

/// <summary>Makes the objects that rows name: models, effects, planets.</summary>
internal static class Implement
{
    /// <summary>A new object from a bundle's template; none when the row names none or the template is missing.</summary>
    public static Node? Create(string bundle, string? asset, string? name = null) => string.IsNullOrEmpty(asset)
        ? null
        : AssetManager.Create(bundle, asset, null, name ?? asset);
}

public sealed partial class CharacterTable
{
    /// <summary>A unit's model in a skin, or its plain one.</summary>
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
    // Looking a template up by name makes strings, and buffs start all through a fight.
    private static readonly ConditionalWeakTable<Buff, NodeTemplate?> s_effects = [];

    /// <summary>The effect that shows while the buff runs; from the pool where the scene has one.</summary>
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
