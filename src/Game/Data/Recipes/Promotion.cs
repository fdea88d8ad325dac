namespace OVMod.Data;

/// <summary>The recipe that raises a unit or an item to its next grade.</summary>
public sealed class Promotion : Reproduce
{
    public int Grade { get; private set; }
    /// <summary>The level and the upgrade step that the unit must have reached.</summary>
    public int RequireLevel { get; private set; }
    public int RequireUpgrade { get; private set; }

    public override bool Load(Query row)
    {
        if (!base.Load(row))
            return false;
        Grade = row.Int("_GRADE");
        RequireLevel = row.Int("_REQUIRE_LEVEL");
        RequireUpgrade = row.Int("_RUL");
        Result = row.String("_P_RESULT");
        return true;
    }
}

public sealed class PromotionTable : GenericTable<PromotionTable, Promotion>
{
    public override string KeyField => "_ID";
}
