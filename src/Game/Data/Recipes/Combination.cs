namespace OVMod.Data;

/// <summary>The recipe that builds a unit from materials. Its id is the id of the unit.</summary>
public sealed class Combination : Reproduce;

public sealed class CombinationTable : GenericTable<CombinationTable, Combination>
{
    public override string KeyField => "_ID";

    /// <summary>The recipe that has the given blueprint item as its first material.</summary>
    public Combination? FindWithMid1(string mid1) => First("_MID1 = ?1", mid1);
}
