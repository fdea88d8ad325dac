using OVMod.Data;
using OVMod.Stats;
using StatType = OVMod.Stats.Type;

namespace OVMod.Instance;

// Stats, durability, and the unit's state in a battle.
public sealed partial class Character
{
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
        AddWornStats(m_additionalStatList.Add);
        if (IsSetFill)
            m_additionalStatList.Add(Reference!.SetInfo!.StatList);

        var controller = StatController;
        controller.Level = Level;
        controller.SetBaseInfo(m_defStatList);
        controller.Add(m_additionalStatList);
        controller.Add(Skin?.StatColletion);
        controller.SetBuffCallback(OnBuffStart, OnBuffEnd);
        controller.SetRegeneratorCallback(OnRegen);
        if (Upgrade != 0 && !string.IsNullOrEmpty(UpgradeRefId))
            controller.Add(CharUpStatsTable.Instance.Find(UpgradeRefId, StatsRefId));
        controller.Reset();

        InitDurabilityCharger();
        MaintenanceTime = Reduced("CHARACTER_MAINTENANCE_TIME", StatType.CCD);
        RecoveryTime = Reduced("CAHRACTER_RECOVERTY_TIME", StatType.RSI);
        foreach (var technique in m_activeTechTable.Values)
            technique.CoolTime = CalculateCoolTime(technique.Reference);
    }

    /// <summary>The stats that the unit would have as another kind of unit, for example after a promotion.</summary>
    public Controller BuildStatsWithOtherReference(Data.Character reference)
    {
        var variant = StatsLookupTable.Instance.Find(reference.Id)?.GetVariant(BaseStatKey) ?? 0;
        var controller = new Controller { Level = Level };
        controller.SetBaseInfo(reference.BaseStatList(variant));
        controller.Add(Skin?.StatColletion);
        AddWornStats(controller.Add);
        if (reference.SetInfo is { } set && set.IsFill(this))
            controller.Add(set.StatList);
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

    private void AddWornStats(Action<Collection> add)
    {
        foreach (var slot in m_equipItemTable.Keys)
        {
            if (FindWorn(slot) is not { } item)
                continue;
            item.UpdateReference();
            add(item.FinalStatList);
        }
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
