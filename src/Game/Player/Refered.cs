using OVMod.Data;

namespace OVMod.Instance;

/// <summary>An owned thing of a kind that the reference data describes: a unit, an item, a battleship.</summary>
public abstract class Refered : Asset
{
    /// <summary>The grade that nothing can be promoted beyond.</summary>
    public const uint TopGrade = 6;

    protected bool m_initialized;

    /// <summary>The highest upgrade step; 0 until it has been looked up.</summary>
    protected uint m_maxUpgradePoint;

    public string RefId { get; set; } = "";

    /// <summary>The upgrade step; 0 is not upgraded.</summary>
    public uint Upgrade { get; set; }

    /// <summary>The id of the stats that the upgrades have added.</summary>
    public string? UpgradeRefId { get; set; }

    /// <summary>A number from the server that selects the stat variant of this thing.</summary>
    public uint BaseStatKey { get; set; }

    /// <summary>The stat variant, which is part of the key when stats are looked up.</summary>
    public uint StatsRefId { get; set; }

    /// <summary>What distinguishes this one from others of its kind; empty for kinds that are all alike.</summary>
    public string VariantName =>
        StatsLookupTable.Instance.Find(RefId) is { Variation: > 1 } lookup ? TextTable.Localization($"VARIANT_{Type}_{lookup.GetVariant(BaseStatKey)}") : "";

    public virtual void SetUpgrade(uint upgrade, string? upgradeRef)
    {
        Upgrade = upgrade;
        UpgradeRefId = upgradeRef;
    }

    public virtual bool IsUpgradable => UpgradeTable.Instance.Find(this, Upgrade) is not null;

    public virtual uint MaxUpgradeStep =>
        m_maxUpgradePoint != 0 ? m_maxUpgradePoint : m_maxUpgradePoint = UpgradeTable.Instance.MaxUpgradeStep(this);

    /// <summary>Looks up the thing's table rows and calculates its stats.</summary>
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
