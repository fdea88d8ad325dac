namespace OVMod.Data;

/// <summary>One step of a battleship's upgrade: the row of step s leads from s to s + 1.</summary>
public sealed class ShipUpgrade : Upgrade
{
    public int Grade { get; private set; }
    /// <summary>The duration of the upgrade, in minutes.</summary>
    public int Time { get; private set; }
    /// <summary>The stats that a ship gains at this step.</summary>
    public Stats.Collection? StatCollection { get; private set; }

    public override bool Load(Query row)
    {
        if (!base.Load(row))
            return false;
        Grade = row.Int("_GRADE");
        Time = row.Int("_TIME");
        StatCollection = ShipUpgradeStatTable.Instance.Find(Iid);
        return true;
    }
}

public sealed partial class ShipUpgradeTable : StepTable<ShipUpgradeTable, ShipUpgrade>
{
    /// <summary>The highest step that a model reaches.</summary>
    public uint MaxUpgradeStep(string shipId) => FirstMissing(shipId, 1);
}

public sealed class ShipUpgradeStatTable : GenericTable<ShipUpgradeStatTable, Stats.Collection>
{
    public override string KeyField => "ID";
}

/// <summary>One step of a module's upgrade: unlike a ship's, the row of step s leads from s - 1 to s.</summary>
public sealed class ShipModuleUpgrade : Upgrade
{
    public int Grade { get; private set; }
    /// <summary>The duration of the upgrade, in minutes.</summary>
    public int Time { get; private set; }

    public override bool Load(Query row)
    {
        if (!base.Load(row))
            return false;
        Grade = row.Int("_GRADE");
        Time = row.Int("_TIME");
        return true;
    }
}

public sealed class ShipModuleUpgradeTable : StepTable<ShipModuleUpgradeTable, ShipModuleUpgrade>
{
    public ShipModuleUpgrade? Find(ShipModule module, uint step) => Find(module.Id, step);

    /// <summary>The highest level that a module reaches.</summary>
    public uint MaxUpgradeStep(ShipModule module) => FirstMissing(module.Id, 1) is var missing and > 0 ? missing - 1 : 0;
}

public sealed class ShipModuleUpgradeStatTable : GenericTable<ShipModuleUpgradeStatTable, Stats.Collection>
{
    public override string KeyField => "ID";
}

/// <summary>A buff that a model gains at an upgrade step.</summary>
public sealed class ShipUpgradeEx : Row
{
    public string Id { get; private set; } = "";
    public uint Upgrade { get; private set; }
    public string Buff { get; private set; } = "";

    public override bool Load(Query row)
    {
        Id = row.String("ID");
        Upgrade = row.UInt("UPGRADE");
        Buff = row.String("BUFF");
        return true;
    }
}

public sealed class ShipUpgradeExTable : GenericTable<ShipUpgradeExTable, ShipUpgradeEx>
{
    public override string KeyField => "ID";

    public ShipUpgradeEx? Find(string shipId, uint upgrade) => First("ID = ?1 AND UPGRADE = ?2", shipId, upgrade);
}
