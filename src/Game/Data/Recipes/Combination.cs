namespace OVMod.Data;

/// <summary>How a unit is made from materials; the recipe's id is the unit's.</summary>
public sealed class Combination : Reproduce;

public sealed class CombinationTable : GenericTable<CombinationTable, Combination>
{
    public override string KeyField => "_ID";

    /// <summary>The recipe that a blueprint item opens: the one with that item as first material.</summary>
    public Combination? FindWithMid1(string mid1) => First("_MID1 = ?1", mid1);
}
