/*
 * Turns lists of stats into the values that a fighter uses in battle, and keeps its current life
 * within them. SetBaseInfo and Add only fill the source lists; BuildFinalStats then clears the
 * final stats and registers each list again, so a rebuild never adds to an earlier result. A
 * reading goes through GetStatValue, which limits the merged value, applies modifiers and buffs,
 * and rounds last. MaxLife is worked out from such readings each time, while the current life is
 * stored and must be capped or refilled after a rebuild: Reset refills it, VerifyStatAbility only
 * caps it.
 */
namespace OVMod.Stats;

/// <summary>
/// The stats of one fighter. Base, additional and instant lists are merged into one final stat of each kind; modifiers and
/// buffs are added at each reading. The class does not know the unit, which listens through three callbacks.
/// </summary>
public sealed partial class Controller
{
    private const int KindCount = (int)Type._MAX;

    private readonly Collection m_baseStatList = new();
    private readonly Collection m_additionalStatList = new();
    private Collection? m_instantStatList;

    // One slot for each kind. The last slot holds stats whose name is not the code of any kind.
    private readonly Stats?[] m_finalStats = new Stats?[(int)Type._UNKNOWN + 1];
    private readonly Collection m_statList = new();

    private readonly List<Modifier> m_modifierTable = [];
    private bool m_isStale = true;
    private uint m_life;
    private float m_durability = 1;
    private float m_strength = 1;

    public Controller()
    {
    }

    /// <summary>
    /// Fills the base list only. The final stats are still empty, so MaxLife is 0 until the first
    /// rebuild.
    /// </summary>
    public Controller(Collection? statList) => SetBaseInfo(statList);

    /// <summary>The unit's level, which raises the stats that grow with it.</summary>
    public uint Level { get; set; } = 1;

    public uint Life
    {
        get => m_life;
        set => m_life = Math.Min(value, MaxLife);
    }

    /// <summary>
    /// Base life grows by ROMLI for each level above 1, then by the fraction MLII; the reduction
    /// comes last. With MLI 100, ROMLI 10, level 3 and MLII 0.5 this is (100 + 20) * 1.5 = 180.
    /// Fractions are cut off, and a negative result counts as 0.
    /// </summary>
    public uint MaxLife
    {
        get
        {
            // Level is unsigned, so at level 0 the subtraction below would wrap round to a huge
            // number; hence the test.
            var life = GetStatValue(Type.MLI, ClampType.FLOOR);
            if (Level != 0)
                life += GetStatValue(Type.ROMLI, ClampType.RAWFLOAT) * (Level - 1);
            life *= 1 + GetStatValue(Type.MLII, ClampType.RAWFLOAT);
            if (IsLifeReduced)
                life *= 1 - Configure.Instance.DurDecLifeValue;
            return life > 0 ? (uint)life : 0;
        }
    }

    /// <summary>Every stat of the unit, merged by name.</summary>
    public Collection StatList => m_statList;

    public Collection StatBaseList => m_baseStatList;

    // After SetBaseInfo, Add or a new Level, the caller must rebuild the stats with Reset, VerifyStatAbility or LifeRefill.

    public void SetBaseInfo(Collection? statList)
    {
        // The additional stats go too, so Add has to be called after this method, not before it.
        m_baseStatList.Reset(statList);
        m_additionalStatList.Reset();
        m_isStale = true;
    }

    public void Add(Collection? statList)
    {
        m_additionalStatList.Add(statList);
        m_isStale = true;
    }

    public void Add(List<Stats>? statList)
    {
        m_additionalStatList.Add(statList);
        m_isStale = true;
    }

    /// <summary>Sets the list of instant stats. It is not copied; null removes it.</summary>
    public void SetInstantStats(Collection? statList)
    {
        m_instantStatList = statList;
        VerifyStatAbility();
    }

    public void ResetInstantStats() => SetInstantStats(null);

    public void LifeRefill() => m_life = MaxLife;

    public void SetDurability(float durability)
    {
        m_durability = durability;
        LifeRefill();
    }

    public void Reset()
    {
        BuildFinalStats();
        LifeRefill();
    }

    /// <summary>
    /// Rebuilds the stats but keeps the present life, lowering it only when it exceeds the new
    /// maximum. The rebuild must come first, because MaxLife reads the final stats.
    /// </summary>
    public void VerifyStatAbility()
    {
        BuildFinalStats();
        m_life = Math.Min(m_life, MaxLife);
        UpdateRegenerator();
    }

    public void BuildFinalStats()
    {
        Array.Clear(m_finalStats);
        m_statList.Reset();
        RegisterAll(m_baseStatList);
        RegisterAll(m_additionalStatList);
        if (m_instantStatList is not null)
            RegisterAll(m_instantStatList);
        // The factor is applied once to the merged sums, before RegisterBuffs runs. Since the sums
        // are made anew from the lists, repeated rebuilds do not compound it.
        if (m_strength != 1)
            Strengthen();
        RegisterBuffs();
        m_isStale = false;
    }

    public void Register(Stats? stat)
    {
        if (!IsValidStats(stat))
            return;
        // A reference into the array, so that the assignment below fills the slot itself. The
        // first stat of a kind is copied, because Sum would otherwise change the entry of the
        // source list and every rebuild would raise it further.
        ref var final = ref m_finalStats[(int)stat!.m_statType];
        if (final is null)
            final = new Stats(stat);
        else
            final.Sum(stat);
        m_statList.Add(stat);
    }

    /// <summary>
    /// Rejects a stat without a name or with a current value above its maximum. A name that is not
    /// a known kind still passes.
    /// </summary>
    public bool IsValidStats(Stats? stat)
    {
        if (stat is null)
            Logger.Error("OVStatController::ValidateAllStats() - Stat is null!");
        else if (string.IsNullOrEmpty(stat.m_name))
            Logger.Error("OVStatController::ValidateAllStats() - Stat shouldn't have a name with a length of 0 or null!");
        else if (stat.m_curValue > stat.m_maxValue)
            Logger.Warning($"StatController::ValidateAllStats() - Stat [{stat.m_name}] has a CurValue > MaxValue!");
        else
            return true;
        return false;
    }

    /// <summary>Raises every stat except speed by a fraction, permanently.</summary>
    public void UpgradeStats(float rate)
    {
        // Must be read before the rebuild, which raises the maximum but not the life: a unit at
        // 100 of 100 would otherwise end at 100 of 150. Rates multiply, so 0.5 given twice makes a
        // strength of 2.25.
        var full = m_life >= MaxLife;
        m_strength *= 1 + rate;
        VerifyStatAbility();
        if (full)
            LifeRefill();
    }

    /// <summary>
    /// The merged entry without modifiers and buffs, or null when no list has this kind. The next
    /// rebuild replaces it.
    /// </summary>
    public Stats? GetStat(Type type) => m_finalStats[(int)type];

    public float GetStatValue(Type type, ClampType clampType) => GetStatValue(m_finalStats[(int)type], clampType);

    public float GetStatValue(Stats? stat, ClampType clampType)
    {
        if (stat is null)
            return 0;
        var value = stat.m_curValue;
        // A maximum of 0 means no limit. A negative one is raised to 0, since Math.Clamp throws
        // when the upper bound is below the lower. Modifiers are applied afterwards and may leave
        // this range.
        if (!MathUtils.IsZeroFloat(stat.m_maxValue))
            value = Math.Clamp(value, 0, Math.Max(0, stat.m_maxValue));
        return ClampStatValue(clampType, ApplyModifiersToStatValue(stat, value));
    }

    /// <summary>
    /// Percentages are summed and all refer to the base value, so they do not compound. A base of
    /// 200 with 10 and 20 percent and an additive 5 gives 60 + 200 + 5 = 265.
    /// </summary>
    public float ApplyModifiersToStatValue(Stats stat, float baseValue)
    {
        float percentage = 0, additive = 0;
        foreach (var modifier in m_modifierTable)
        {
            if (modifier.m_statType != stat.m_statType)
                continue;
            if (modifier.m_opType == Modifier.Operation.PERCENTAGE)
                percentage += modifier.m_amount;
            else if (modifier.m_opType == Modifier.Operation.ADDITIVE)
                additive += modifier.m_amount;
            else
                Logger.Warning("StatController::ApplyModifiersToStatValue() - Unsupported stat modifier type!");
        }
        additive += m_buffSums[(int)stat.m_statType];
        return percentage / 100 * baseValue + baseValue + additive;
    }

    /// <summary>
    /// Halves are rounded to the even neighbour: 2.5 becomes 2 and 3.5 becomes 4.
    /// </summary>
    public static float ClampStatValue(ClampType clampType, float value) => clampType switch
    {
        ClampType.ROUND => MathF.Round(value, MidpointRounding.ToEven),
        ClampType.FLOOR => MathF.Floor(value),
        _ => value,
    };

    public void AddModifier(Modifier modifier)
    {
        // A missing stat reads as 0 before modifiers are considered, so an entry with the value 0
        // is needed for the modifier to show.
        if (m_finalStats[(int)modifier.m_statType] is null)
            Register(new Stats(modifier.m_statType));
        m_modifierTable.Add(modifier);
    }

    /// <summary>Updates regeneration, modifiers and buffs. The owner calls this once a frame.</summary>
    public void Update(float elapsedTime)
    {
        m_regeneratorInterval += elapsedTime;
        UpdateRegeneratorSystem();
        // Runs backwards so that a removal does not shift entries still to be visited. A timed
        // modifier goes in the same step in which its time runs out, so it never stays at 0, which
        // would make it permanent.
        for (var i = m_modifierTable.Count - 1; i >= 0; i--)
        {
            var modifier = m_modifierTable[i];
            if (modifier.m_duration > 0 && (modifier.m_duration -= elapsedTime) <= 0)
                m_modifierTable.RemoveAt(i);
        }
        UpdateBuffTable(elapsedTime);
    }

    private void RegisterAll(Collection list)
    {
        foreach (var stat in list)
            Register(stat);
    }

    private void Strengthen()
    {
        // Upgrade adds a share of the value, so a factor of 1.5 is passed as 0.5.
        foreach (var stat in m_finalStats)
            if (stat is not null && stat.m_statType != Type.MS)
                stat.Upgrade(m_strength - 1);
        foreach (var stat in m_statList)
            if (stat.m_statType != Type.MS)
                stat.Upgrade(m_strength - 1);
    }
}
