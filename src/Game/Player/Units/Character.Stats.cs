using OVMod.Data;
using OVMod.Stats;
using StatType = OVMod.Stats.Type;

namespace OVMod.Instance;

// Stats, durability, and the unit's state in a battle.
public sealed partial class Character
{
    /// <summary>A change that a screen offers for a unit. What is not set stays as the unit has it.</summary>
    public sealed record Change
    {
        /// <summary>The table row that the unit gets. Its upgrades are lost.</summary>
        public Data.Character? Row { get; init; }

        /// <summary>The id of the stats that the upgrades add.</summary>
        public string? UpgradeRef { get; init; }

        /// <summary>The slot that gets another item, and that item; null takes the present one off.</summary>
        public string? Slot { get; init; }

        public Item? Item { get; init; }

        public uint? Level { get; init; }

        /// <summary>The share of the durability that is left.</summary>
        public float? Condition { get; init; }
    }

    private Collection? m_baseStatList;
    private readonly Collection m_defStatList = new();
    private readonly Collection m_additionalStatList = new();

    public override Collection? BaseStatList => m_baseStatList;

    public override Collection DefaultStatList => m_defStatList;

    /// <summary>The stats that worn items and a complete set add.</summary>
    public override Collection AdditionalStatList => m_additionalStatList;

    public override Collection FinalStatList => StatController.StatList;

    public Controller StatController { get; private set; } = new();

    /// <summary>The stats that the upgrades have added.</summary>
    public Collection? UpgradeEffect { get; private set; }

    /// <summary>The last known durability and its time; the charger shows what has refilled since.</summary>
    public uint Durability { get; private set; }

    public string? DurUpdatedTime { get; private set; }

    public Timebase.Charger DurabilityCharger { get; } = new();

    public uint MaxDurability => m_levelInfo?.Durability ?? 0;

    /// <summary>The durability after the current battle, which takes effect when the battle has ended.</summary>
    public uint StoredDurability { get; private set; }

    public string? StoredDurUpdatedTime { get; private set; }

    /// <summary>Seconds that the unit rests after it has left a tag battle's field.</summary>
    public float MaintenanceTime { get; private set; }

    /// <summary>The seconds for which it regains life during that rest.</summary>
    public float RecoveryTime { get; private set; }

    /// <summary>Game time at which the rest began; 0 for none.</summary>
    public float InactivatedTime { get; private set; }

    /// <summary>Whether the unit is in a team that is prepared for a battle.</summary>
    public bool IsInAction { get; private set; }

    /// <summary>Whether the unit has died in the current battle.</summary>
    public bool IsDie { get; set; }

    public bool IsReadyToFight => InactivatedTime <= 0 || GameTime.Now - InactivatedTime >= MaintenanceTime;

    public void BuildBaseStats()
    {
        UpdateStatsRefId(RefId);
        m_baseStatList = Reference?.BaseStatList(StatsRefId);
        m_defStatList.Reset(m_baseStatList);
        m_levelInfo = CharacterLevelTable.Instance.GetLevelInfo(Level, 0);
        m_additionalStatList.Reset();
        AddWornStats(m_additionalStatList, Reference?.SetInfo, GetEquippedItem);

        var controller = StatController;
        controller.Level = Level;
        Sum(controller, m_defStatList, m_additionalStatList, Upgrade != 0 ? UpgradeRefId : null);
        controller.SetBuffCallback(OnBuffStart, OnBuffEnd);
        controller.SetRegeneratorCallback(OnRegen);
        controller.Reset();

        InitDurabilityCharger();
        if (m_owner is { IsLocal: true } && !IsInAction)
            ApplyDurability();
        MaintenanceTime = Reduced("CHARACTER_MAINTENANCE_TIME", StatType.CCD);
        RecoveryTime = Reduced("CAHRACTER_RECOVERTY_TIME", StatType.RSI);
        foreach (var technique in m_activeTechTable.Values)
            technique.CoolTime = CalculateCoolTime(technique.Reference);
    }

    /// <summary>The stats that the unit will have after a change. They are summed up like its own, so they are those that it gets.</summary>
    public Controller StatsAfter(Change change)
    {
        var row = change.Row ?? Reference;
        var variant = row == Reference ? StatsRefId : StatsLookupTable.Instance.Find(row?.Id)?.GetVariant(BaseStatKey) ?? 0;
        var worn = new Collection();
        AddWornStats(worn, row?.SetInfo, slot => WornAfter(change, slot), change.Slot);
        var controller = new Controller { Level = change.Level ?? Level };
        Sum(controller, new Collection(row?.BaseStatList(variant)), worn, change.UpgradeRef ?? (Upgrade != 0 && row == Reference ? UpgradeRefId : null));
        controller.Reset();
        controller.SetDurability(change.Condition ?? DurabilityCharger.Percentage);
        return controller;
    }

    /// <summary>Whether the unit will wear its whole set after a change.</summary>
    public bool IsSetFillAfter(Change change) => (change.Row ?? Reference)?.SetInfo?.IsFill(slot => WornAfter(change, slot)) ?? false;

    /// <summary>The stats that the unit would have as another kind of unit, for example after a promotion, in full condition and without a set.</summary>
    public Controller BuildStatsWithOtherReference(Data.Character reference)
    {
        var worn = new Collection();
        AddWornStats(worn, null, GetEquippedItem);
        var controller = new Controller { Level = Level };
        Sum(controller, new Collection(reference.BaseStatList(StatsLookupTable.Instance.Find(reference.Id)?.GetVariant(BaseStatKey) ?? 0)), worn, null);
        controller.Reset();
        return controller;
    }

    public void SetDurability(uint durability, string? time)
    {
        Durability = durability;
        DurUpdatedTime = time;
        DurabilityCharger.Update(durability, time);
        ApplyDurability();
        foreach (var entity in m_entityList)
            entity.ApplyDurability(DurabilityCharger.Percentage);
    }

    public void ApplyDurability() => StatController.SetDurability(DurabilityCharger.Percentage);

    /// <summary>Applies the durability once it has refilled so far that it costs the unit less strength. Returns false until then.</summary>
    public bool FollowDurability()
    {
        if (IsInAction || !StatController.IsOtherWear(DurabilityCharger.Percentage))
            return false;
        ApplyDurability();
        return true;
    }

    public void StoreDurability(uint durability, string time)
    {
        StoredDurability = durability;
        StoredDurUpdatedTime = time;
    }

    public void ApplyStoredDurability()
    {
        if (string.IsNullOrEmpty(StoredDurUpdatedTime))
            return;
        SetDurability(StoredDurability, StoredDurUpdatedTime);
        DropStoredDurability();
    }

    /// <summary>Called when the unit leaves the field in a tag battle. It then rests and regains life.</summary>
    public void Inactive(float time)
    {
        InactivatedTime = time;
        RemoveAllDebuff();
        if (RecoveryTime > 0)
            StatController.AddRegenerator(StatType.LPS, Configure.Instance.GetSingle("CHARACTER_RECOVERY_HP", 0), RecoveryTime);
    }

    public void Active()
    {
        InactivatedTime = 0;
        StatController.RemoveRegenerator(StatType.LPS);
        StatController.VerifyStatAbility();
    }

    /// <summary>The share of the rest that is left, from 1 to 0.</summary>
    public float CalcMaintenanceProgress(float time) => IsResting(time, out var left) ? left / MaintenanceTime : 0;

    /// <summary>The seconds of rest that are left; -1 when the unit does not rest.</summary>
    public int CalcMaintenanceSeconds(float time) =>
        IsResting(time, out var left) ? (int)MathF.Round(left, MidpointRounding.ToEven) : -1;

    public void PrepareToAction() => IsInAction = true;

    public void ClearStatusInField()
    {
        IsDie = false;
        IsInAction = false;
        StatController.ClearGenerator();
        StatController.RemoveAllBuffAndDebuff();
        StatController.Reset();
        InactivatedTime = 0;
        foreach (var technique in m_activeTechTable.Values)
            technique.Reset();
        ApplyStoredDurability();
    }

    public void SetInstantStats(Collection? list) => StatController.SetInstantStats(list);

    public void AddBuff(Data.Buff? buff, bool recalculate = false) => StatController.AddBuff(buff, recalculate);

    public void RemoveAllBuff()
    {
        Logger.Trace("Remove all buff");
        StatController.RemoveAllBuff();
    }

    public void RemoveAllDebuff()
    {
        Logger.Trace("Remove all debuff");
        StatController.RemoveAllDebuff();
    }

    public void OnBuffStart(Stats.Buff buff)
    {
        foreach (var entity in m_entityList)
            entity.OnBuffStart(buff);
    }

    public void OnBuffEnd(Stats.Buff buff)
    {
        foreach (var entity in m_entityList)
            entity.OnBuffEnd(buff);
    }

    public void OnRegen(StatType type, float value)
    {
        foreach (var entity in m_entityList)
            entity.OnRegen(type, value);
    }

    public void Update(float elapsedTime) => StatController.Update(elapsedTime);

    /// <summary>The element that the unit attacks with most; null when it has none.</summary>
    public string? GetRepresentAttribute()
    {
        var best = 0;
        string? name = null;
        Compare("HEAT", StatController.HeatAttack);
        Compare("COLD", StatController.ColdAttack);
        Compare("ELECTRO", StatController.ElectroAttack);
        Compare("ACID", StatController.AcidAttack);
        return name;

        void Compare(string element, int attack)
        {
            if (attack > best)
                (name, best) = (element, attack);
        }
    }

    private Item? WornAfter(Change change, string slot) => slot == change.Slot ? change.Item : GetEquippedItem(slot);

    private void AddWornStats(Collection sum, Set? set, Func<string, Item?> wornIn, string? newSlot = null)
    {
        var slots = new List<string>(m_equipItemTable.Keys);
        if (newSlot is not null && !slots.Contains(newSlot))
            slots.Add(newSlot);
        slots.Sort(StringComparer.Ordinal); // the same order always gives the same sum
        foreach (var slot in slots)
        {
            if (wornIn(slot) is not { IsVirtualItem: false } item)
                continue;
            item.UpdateReference();
            sum.Add(item.FinalStatList);
        }
        if (set?.IsFill(wornIn) == true)
            sum.Add(set.StatList);
    }

    private void Sum(Controller controller, Collection bare, Collection worn, string? upgradeRef)
    {
        controller.SetBaseInfo(bare);
        controller.Add(worn);
        controller.Add(Skin?.StatColletion);
        if (!string.IsNullOrEmpty(upgradeRef))
            controller.Add(CharUpStatsTable.Instance.Find(upgradeRef, StatsRefId));
    }

    private void InitDurabilityCharger()
    {
        var speed = StatController.GetStatValue(StatType.DUR_SPEED, ClampType.RAWFLOAT);
        DurabilityCharger.Init(Durability, MaxDurability, Configure.Instance.DurChargingPerSecond * (1 + speed), DurUpdatedTime);
    }

    private void DropStoredDurability()
    {
        StoredDurability = 0;
        StoredDurUpdatedTime = null;
    }

    private float Reduced(string key, StatType reduction)
    {
        var time = Configure.Instance.GetSingle(key, 0);
        return Math.Max(0, time - time * StatController.GetStatValue(reduction, ClampType.RAWFLOAT));
    }

    private bool IsResting(float time, out float left)
    {
        left = MaintenanceTime - (time - InactivatedTime);
        return InactivatedTime > 0 && left > 0;
    }
}
