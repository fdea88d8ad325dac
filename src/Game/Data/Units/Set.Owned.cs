namespace OVMod.Data;

public sealed partial class Set
{
    /// <summary>Whether the unit wears core, weapon and backpack of the set.</summary>
    public bool IsFill(Instance.Character unit) =>
        unit.GetEquippedItem("CORE")?.RefId == Core
        && unit.GetEquippedItem("WEAPON")?.RefId == Weapon
        && unit.GetEquippedItem("BACKPACK")?.RefId == Backpack;
}
