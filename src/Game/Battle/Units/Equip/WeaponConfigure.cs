/*
 * Holds one block of settings per weapon type and hands them out in two ways. Range, timing and
 * magazine values are copied into a weapon's actions by SetParameter, which Weapon calls on
 * creation. Damage factors are instead read from Configure when first asked for and cached in the
 * block, until Reset drops them. Initialize must have filled the type tables before a lookup can
 * succeed.
 */
using OVMod.Template;

namespace OVMod.Entity.Equip;

/// <summary>The settings that all weapons of a type share: range, speed, magazine, and the damage of each blow.</summary>
public sealed class WeaponConfigure : SystemSingleton<WeaponConfigure>
{
    public sealed class MeleeInfo
    {
        public const int MAX_DAMAGE_INCREASE = 10;

        public MeleeWeapon.Type m_type = MeleeWeapon.Type.UNKNOWN;
        public float m_effectiveRange;
        public float m_coolTime;
        public bool m_useMultiCheck;
        public float m_pushIntensity;

        /// <summary>
        /// Null until the first query, which reads all the factors at once.
        /// </summary>
        private float[]? m_damageRefTable;

        /// <summary>The damage factor of a combo's blow, by its index.</summary>
        public float GetDamageIncrease(int refIndex)
        {
            if (m_damageRefTable is null)
            {
                m_damageRefTable = new float[MAX_DAMAGE_INCREASE];
                for (var i = 0; i < MAX_DAMAGE_INCREASE; i++)
                {
                    // For M_TWO and index 3 the key is M_TWO_ACTION_DMG_03, so renaming an enum
                    // member changes the keys that are looked up.
                    var key = Utils.Format("{0}_ACTION_DMG_{1:00}", m_type, i);
                    // A blow without a key gets factor 0, unlike an index outside the table, which
                    // gets 1.
                    m_damageRefTable[i] = Configure.Instance.IsValid(key) ? Configure.Instance.GetSingle(key, 1) : 0;
                }
            }
            // The cast turns a negative index into a huge number, so one comparison rejects both
            // ends: -1 becomes 4294967295.
            return (uint)refIndex < (uint)m_damageRefTable.Length ? m_damageRefTable[refIndex] : 1;
        }

        internal void Forget() => m_damageRefTable = null;
    }

    public sealed class RangeInfo
    {
        public RangedWeapon.Type m_type = RangedWeapon.Type.UNKNOWN;
        public float m_effectiveRangeMin, m_effectiveRangeMax;
        public int m_magazine;
        public float m_reloadTime, m_frequency, m_recoil, m_trappingTime;

        private float m_damageFactorPerShot = -1;

        /// <summary>
        /// Only a factor above 0 counts as cached; 0 or less is returned but looked up again on the
        /// next call.
        /// </summary>
        public float GetDamageIncrease() => m_damageFactorPerShot > 0
            ? m_damageFactorPerShot
            : m_damageFactorPerShot = Configure.Instance.GetSingle(m_type + "_ACTION_DMG", 1);

        internal void Forget() => m_damageFactorPerShot = -1;
    }

    public MeleeInfo[] m_meleeInfo = [];
    public RangeInfo[] m_rangeInfo = [];

    private readonly Dictionary<MeleeWeapon.Type, MeleeInfo> m_meleeTable = [];
    private readonly Dictionary<RangedWeapon.Type, RangeInfo> m_rangeTable = [];

    protected override void Initialize()
    {
        base.Initialize();
        // The first block of a type wins; a duplicate is logged and ignored.
        foreach (var info in m_meleeInfo)
            if (!m_meleeTable.TryAdd(info.m_type, info))
                Logger.Error("ALREADY EXIST MELEE INFO - TYPE: " + info.m_type);
        foreach (var info in m_rangeInfo)
            if (!m_rangeTable.TryAdd(info.m_type, info))
                Logger.Error("ALREADY EXIST RANGE INFO - TYPE: " + info.m_type);
    }

    /// <summary>Clears the cached factors, because the tables are loaded again.</summary>
    protected override void Reset()
    {
        // The type tables stay, as they refer to these same blocks.
        foreach (var info in m_meleeInfo)
            info.Forget();
        foreach (var info in m_rangeInfo)
            info.Forget();
        base.Reset();
    }

    public MeleeInfo? GetMeleeInfo(MeleeWeapon.Type type) => m_meleeTable.GetValueOrDefault(type);

    public RangeInfo? GetRangeInfo(RangedWeapon.Type type) => m_rangeTable.GetValueOrDefault(type);

    /// <summary>Copies the settings of a weapon's type into its actions. Returns false when the type has none.</summary>
    public bool SetParameter(Weapon? weapon) => weapon switch
    {
        MeleeWeapon melee when GetMeleeInfo(melee.m_type) is { } info => Apply(melee, info),
        RangedWeapon ranged when GetRangeInfo(ranged.m_type) is { } info => Apply(ranged, info),
        _ => false,
    };

    private static bool Apply(MeleeWeapon weapon, MeleeInfo info)
    {
        // The values are copied, so a later change to the block does not reach this weapon until
        // SetParameter runs again.
        foreach (var action in weapon.Node.EachBelow<ActionMelee>(true))
        {
            (action.m_maxRange, action.m_coolTime, action.m_useMultiCheck) = (info.m_effectiveRange, info.m_coolTime, info.m_useMultiCheck);
            action.m_hitInfo.m_pushIntensity = info.m_pushIntensity;
        }
        return true;
    }

    private static bool Apply(RangedWeapon weapon, RangeInfo info)
    {
        foreach (var action in weapon.Node.EachBelow<ActionRange>(true))
        {
            (action.m_minRange, action.m_maxRange) = (info.m_effectiveRangeMin, info.m_effectiveRangeMax);
            (action.m_magazine, action.m_reloadTime, action.m_frequency) = (info.m_magazine, info.m_reloadTime, info.m_frequency);
            (action.m_recoil, action.m_trappingTime) = (info.m_recoil, info.m_trappingTime);
        }
        return true;
    }
}
