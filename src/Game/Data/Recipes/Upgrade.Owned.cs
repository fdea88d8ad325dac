using OVMod.Instance;

namespace OVMod.Data;

// Upgrades of the units, items and ships that players own. A step of 0 stands for the step that the thing has reached.

public sealed partial class UpgradeTable
{
    public Upgrade? Find(Refered? asset, uint step) =>
        UpgradeRef(asset) is { } id ? Find(id, step == 0 ? asset!.Upgrade : step) : null;

    /// <summary>The highest upgrade step that the thing can reach; 0 if it cannot be upgraded.</summary>
    public uint MaxUpgradeStep(Refered? asset) => UpgradeRef(asset) is { } id ? MaxUpgradeStep(id) : 0;

    private static string? UpgradeRef(Refered? asset) => asset switch
    {
        Instance.Character unit => unit.Reference?.UpgradeRef,
        Instance.Item item => item.Reference?.UpgradeRef,
        _ => null,
    };
}

public sealed partial class ShipUpgradeTable
{
    public ShipUpgrade? Find(Instance.Ship ship, uint step) => Find(ship.RefId, step == 0 ? ship.Upgrade : step);

    public uint MaxUpgradeStep(Instance.Ship ship) => MaxUpgradeStep(ship.RefId);
}
