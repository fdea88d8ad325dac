using OVMod.Data;

namespace OVMod.Instance;

// Level and experience. Experience is the total since the first level.
public sealed partial class Character
{
    private uint m_level;
    private uint m_exp;
    private CharacterLevel? m_levelInfo;

    /// <summary>Always 1 for a kind without levels.</summary>
    public uint Level
    {
        get => IsNoLevel ? 1 : m_level;
        set => m_level = IsNoLevel ? 1 : value;
    }

    /// <summary>Always 0 for a kind without levels.</summary>
    public uint Exp
    {
        get => IsNoLevel ? 0 : m_exp;
        set => m_exp = IsNoLevel ? 0 : value;
    }

    /// <summary>Level and experience before the last change, for the screens that show the rise.</summary>
    public uint BeforeLevel { get; private set; }

    public uint BeforeExp { get; private set; }

    public CharacterLevel? LevelInfo => m_levelInfo;

    public bool IsPromotable => Level == Reference?.MaxLevel && !IsUpgradable;

    /// <summary>Sets level and experience. A new level refills life and durability. Returns true when the level has risen.</summary>
    public bool SetLevelInfo(uint newLevel, uint newExp)
    {
        BeforeExp = Exp;
        BeforeLevel = Level;
        Level = newLevel;
        Exp = newExp;
        if (Level != BeforeLevel)
        {
            m_levelInfo = Reference?.LevelInfo(Level);
            StatController.Level = Level;
            StatController.LifeRefill();
            DurUpdatedTime = UCTime.ToString(UCTime.Now);
            Durability = MaxDurability;
            InitDurabilityCharger();
            SetDurability(Durability, DurUpdatedTime);
            DropStoredDurability();
            AchievementManager.Counters?.CHARACTER_LEVEL();
        }
        return BeforeLevel < Level;
    }

    /// <summary>Adds experience. Returns false for a unit that already has the maximum.</summary>
    public bool AddExp(uint expPoint, bool withEXI = false)
    {
        if (!PreAddExp(out var level, out var exp, expPoint, withEXI))
            return false;
        SetLevelInfo(level, exp);
        return true;
    }

    /// <summary>Calculates the level and the experience that <see cref="AddExp"/> would set.</summary>
    public bool PreAddExp(out uint level, out uint exp, uint expPoint, bool withEXI)
    {
        level = exp = 0;
        if (Reference is not { } reference || Exp >= reference.MaxExp)
            return false;
        if (withEXI)
            expPoint = (uint)(expPoint * (1 + StatController.GetStatValue(Stats.Type.EXI, Stats.ClampType.RAWFLOAT)));
        exp = (uint)Math.Min((ulong)Exp + expPoint, reference.MaxExp);
        level = reference.CalculateLevel(exp);
        return true;
    }

    /// <summary>The part of the current level that is done, 0 to 1.</summary>
    public float GetExpRate() => Reference?.GetExpRate(Level, Exp) ?? 0;
}
