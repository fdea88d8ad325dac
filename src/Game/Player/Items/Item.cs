/*
 * Joins an owned stack with its entry in the item table and the stats that follow from both. The
 * entry is looked up by RefId on first use and then kept. BuildUpgradeStats derives the stat lists
 * from the entry and the upgrade, so it has to run again after either changes, as SetUpgrade and
 * Promote see to. Create and GetItemInfo convert from and to the ITEM_INFO record.
 */
using OVMod.Data;

namespace OVMod.Instance;

/// <summary>A stack of one kind of item that a player owns.</summary>
public sealed class Item : Refered
{
    private Data.Item? m_info;
    private Stats.Collection? m_baseStatList;
    private readonly Stats.Collection m_defStatList = new();
    private readonly Stats.Collection m_additionalStatList = new();
    private readonly Stats.Collection m_finalStatList = new();

    public Item()
    {
    }

    public Item(string refId, string id)
    {
        // RefId has to be set before UpdateReference, which finds the table entry by it.
        RefId = refId;
        Id = id;
        UpdateReference();
    }

    public Player? Owner { get; set; }

    /// <summary>The unit that wears it.</summary>
    public Character? Wearer { get; set; }

    /// <summary>Whether this is the built-in weapon of a unit, which is in no inventory.</summary>
    public bool IsVirtualItem { get; set; }

    public Data.Decal? Decal { get; set; }

    /// <summary>
    /// Unlike the constructor that takes ids, this does not call UpdateReference.
    /// </summary>
    public static Item Create(in ITEM_INFO src, Player? owner) => new()
    {
        Owner = owner,
        Id = src.Idx,
        RefId = src.ItemRefId,
        Count = src.Amount,
        Upgrade = src.Upgrade,
        UpgradeRefId = src.UpgradeRefId,
        BaseStatKey = src.BaseStatKey,
    };

    public static ITEM_INFO GetItemInfo(Item item) => new()
    {
        Idx = item.Id,
        ItemRefId = item.RefId,
        Amount = item.Count,
        BaseStatKey = item.BaseStatKey,
        Upgrade = item.Upgrade,
        UpgradeRefId = item.UpgradeRefId ?? "",
    };

    /// <summary>
    /// A failed search is not remembered: with an unknown RefId, each access searches the table and
    /// logs the error again.
    /// </summary>
    public Data.Item? Reference => m_info ?? FindReference();

    public override string Name => Reference?.Name ?? "";

    public override string Type => "ITEM";

    public override Stats.Collection? BaseStatList => m_baseStatList;

    public override Stats.Collection DefaultStatList => m_defStatList;

    public override Stats.Collection AdditionalStatList => m_additionalStatList;

    public override Stats.Collection FinalStatList => m_finalStatList;

    public bool IsEquipped => Wearer is not null;

    public string? EquippedSlot => Wearer?.FindEquippedSlot(this);

    public bool IsWeapon => Reference?.Category == Configure.ITEM_WEAPON;

    public bool IsBackpack => Reference?.Category == Configure.ITEM_BACKPACK;

    public bool IsTechnique => Reference?.Category == Configure.ITEM_TECHNIQUE;

    public bool IsGear => Reference?.Category == Configure.ITEM_GEAR;

    public bool IsCore => Reference?.Category == Configure.ITEM_CORE;

    public bool CanEquipItem(Character unit) => unit.IsEquipable(this);

    public string GetGearPos() => "";

    public override void Reset()
    {
        m_info = null;
        m_additionalStatList.Reset();
    }

    public override void SetUpgrade(uint upgrade, string? upgradeRef)
    {
        base.SetUpgrade(upgrade, upgradeRef);
        BuildUpgradeStats();
    }

    public override void UpdateReference()
    {
        // Only the first call builds the stats. SetUpgrade and Promote call BuildUpgradeStats
        // directly and so are not stopped here.
        if (m_initialized)
            return;
        BuildUpgradeStats();
        m_initialized = true;
    }

    public void CopyFrom(Item src)
    {
        Id = src.Id;
        RefId = src.RefId;
        Count = src.Count;
        Upgrade = src.Upgrade;
        UpgradeRefId = src.UpgradeRefId;
        UpdateReference();
    }

    /// <summary>
    /// Works in order of dependence: the default stats start from the base stats, and the final
    /// ones from the default ones. The share of the current Upgrade is added to the final list
    /// only, so the default list shows the item without it. The additional stats come out empty.
    /// </summary>
    public void BuildUpgradeStats()
    {
        UpdateStatsRefId(RefId);
        m_baseStatList = Reference?.BaseStatList(StatsRefId);
        m_defStatList.Reset(m_baseStatList);
        m_additionalStatList.Reset();
        m_finalStatList.Reset(m_defStatList);
        m_finalStatList.Add(m_baseStatList?.GetUpgradeStat(Upgrade));
    }

    /// <summary>Reduces the stack. Returns whether anything is left of it.</summary>
    public bool Decrease(uint count)
    {
        // Takes no more than is there, since the unsigned count would wrap: 3 less 5 leaves 0 and
        // not 4294967294.
        Count -= Math.Min(Count, count);
        return Count > 0;
    }

    public void Promote(string id)
    {
        RefId = id;
        // Replaces the kept entry. Otherwise Reference would still return the old one, and the
        // stats would be built from it.
        FindReference();
        // Cleared before BuildUpgradeStats, which would otherwise add the old upgrade's share to
        // the promoted item.
        Upgrade = 0;
        UpgradeRefId = null;
        m_maxUpgradePoint = UpgradeTable.Instance.MaxUpgradeStep(this);
        BuildUpgradeStats();
        AchievementManager.Counters?.ITEM_PROMOTION(this);
    }

    private Data.Item? FindReference()
    {
        m_info = ItemTable.Instance.Find(RefId);
        if (m_info is null)
            Log.Error("INVALID ITEM REFERENCE ID - " + RefId);
        return m_info;
    }
}
