using OVMod.Data;

namespace OVMod.Instance;

/// <summary>An owned thing of a kind that the reference data describes: a unit, an item, a battleship.</summary>
public abstract class Refered : Asset
{
    protected bool m_initialized;

    /// <summary>0 until it has been looked up.</summary>
    protected uint m_maxUpgradePoint;

    public string RefId { get; set; } = "";

    /// <summary>The upgrade step; 0 is not upgraded.</summary>
    public uint Upgrade { get; set; }

    /// <summary>The row of stats that the upgrades have brought.</summary>
    public string? UpgradeRefId { get; set; }

    /// <summary>The server's seed for this one's stat variant.</summary>
    public uint BaseStatKey { get; set; }

    /// <summary>The variant that stats are looked up with.</summary>
    public uint StatsRefId { get; set; }

    public virtual void SetUpgrade(uint upgrade, string? upgradeRef)
    {
        Upgrade = upgrade;
        UpgradeRefId = upgradeRef;
    }

    public virtual bool IsUpgradable => UpgradeTable.Instance.Find(this, Upgrade) is not null;

    public virtual uint MaxUpgradeStep =>
        m_maxUpgradePoint != 0 ? m_maxUpgradePoint : m_maxUpgradePoint = UpgradeTable.Instance.MaxUpgradeStep(this);

    /// <summary>Binds the thing to its rows; once.</summary>
    public abstract void UpdateReference();

    public abstract Stats.Collection? BaseStatList { get; }

    public abstract Stats.Collection DefaultStatList { get; }

    public abstract Stats.Collection AdditionalStatList { get; }

    public abstract Stats.Collection FinalStatList { get; }

    protected void UpdateStatsRefId(string refId)
    {
        if (StatsLookupTable.Instance.Find(refId) is { } lookup)
            StatsRefId = lookup.GetVariant(BaseStatKey);
    }
}
