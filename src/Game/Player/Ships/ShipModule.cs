/*
 * Holds the level and the stats of one fitted module. Setting Upgrade does not touch
 * StatCollection, so a change of level must be followed by UpdateAbility.
 */
using OVMod.Data;
using OVMod.Stats;

namespace OVMod.Instance;

/// <summary>A module that an owned battleship carries.</summary>
public sealed class ShipModule(uint slot, Data.ShipModule reference)
{
    public uint Slot { get; } = slot;

    public Data.ShipModule Reference { get; } = reference;

    public uint Upgrade { get; set; }

    /// <summary>The module's own stats and what its level adds.</summary>
    public Collection StatCollection { get; private set; } = new();

    public ESHIP_MODULE_CATEGORY Category => Reference.Category;

    public void UpdateAbility()
    {
        // A new collection replaces the old one, so after a rise from level 1 to 2 just the row of
        // level 2 is added.
        StatCollection = new Collection(Reference.StatCollection);
        if (Upgrade == 0
            || ShipModuleUpgradeTable.Instance.Find(Reference, Upgrade) is not { } recipe
            || ShipModuleUpgradeStatTable.Instance.Find(recipe.Iid) is not { } stats)
            return;
        Logger.Trace("Apply module upgrade - iid: " + recipe.Iid);
        StatCollection.Add(stats);
    }
}
