namespace OVMod.Stats;

// The damage model. Both sides of a duel and the tests rely on the number and the order of the random draws.
public sealed partial class Controller
{
    // Constants that each hit needs, parsed only once. Below 0: not read yet.
    private static int s_armorFactor = -1;
    private static float s_damageMinFactor = -1, s_damageMaxFactor = -1;

    public static int ArmorFactor => s_armorFactor < 0 ? s_armorFactor = Configure.Instance.GetInteger("STATS_ARMOR_FACTOR", 0) : s_armorFactor;

    public static float DamageMinFactor =>
        s_damageMinFactor < 0 ? s_damageMinFactor = Configure.Instance.GetSingle("STATS_DAMAGE_MIN_FACTOR", 0) : s_damageMinFactor;

    public static float DamageMaxFactor =>
        s_damageMaxFactor < 0 ? s_damageMaxFactor = Configure.Instance.GetSingle("STATS_DAMAGE_MAX_FACTOR", 0) : s_damageMaxFactor;

    /// <summary>Called when the constants table is emptied, because the next one may hold other factors.</summary>
    internal static void ForgetFactors() => (s_armorFactor, s_damageMinFactor, s_damageMaxFactor) = (-1, -1, -1);

    public int PhyscalAttack
    {
        get
        {
            var attack = Raw(Type.DMB);
            if (Level >= 1)
                attack += Raw(Type.RODMB) * (Level - 1);
            return Floor(WithAttackPenalty((1 + Raw(Type.PHY_DIC)) * attack));
        }
    }

    public int HeatAttack => CalculateAttrAttack(Type.HEAT_DMB, Type.HEAT_DIC);

    public int ColdAttack => CalculateAttrAttack(Type.COLD_DMB, Type.COLD_DIC);

    public int ElectroAttack => CalculateAttrAttack(Type.ELECTRO_DMB, Type.ELECTRO_DIC);

    public int AcidAttack => CalculateAttrAttack(Type.ACID_DMB, Type.ACID_DIC);

    public int KineticAttack => CalculateAttrAttack(Type.KIN_DMB, Type.KIN_DIC);

    public int BeamAttack => CalculateAttrAttack(Type.BEA_DMB, Type.BEA_DIC);

    public int MissileAttack => CalculateAttrAttack(Type.MIS_DMB, Type.MIS_DIC);

    public int TotalAttack => PhyscalAttack + HeatAttack + ColdAttack + ElectroAttack + AcidAttack
        + KineticAttack + BeamAttack + MissileAttack;

    public int PhyscalArmor => CalculateArmor(Raw(Type.AM), Raw(Type.AMI), true);

    public int HeatArmor => CalculateArmor(Raw(Type.HEAT_AM), Raw(Type.HEAT_AMI), false);

    public int ColdArmor => CalculateArmor(Raw(Type.COLD_AM), Raw(Type.COLD_AMI), false);

    public int ElectroArmor => CalculateArmor(Raw(Type.ELECTRO_AM), Raw(Type.ELECTRO_AMI), false);

    public int AcidArmor => CalculateArmor(Raw(Type.ACID_AM), Raw(Type.ACID_AMI), false);

    public int KineticArmor => CalculateArmor(Raw(Type.KIN_AM), Raw(Type.KIN_AMI), false);

    public int BeamArmor => CalculateArmor(Raw(Type.BEA_AM), Raw(Type.BEA_AMI), false);

    public int MissileArmor => CalculateArmor(Raw(Type.MIS_AM), Raw(Type.MIS_AMI), false);

    public int TotalArmor => PhyscalArmor + HeatArmor + ColdArmor + ElectroArmor + AcidArmor
        + KineticArmor + BeamArmor + MissileArmor;

    public int CalculateAttrAttack(Type baseType, Type dicType) =>
        Floor(WithAttackPenalty(Raw(baseType) * (Raw(dicType) + 1)));

    public int CalculateArmor(float baseValue, float increaseValue, bool withLevel)
    {
        if (withLevel && Level != 0)
            baseValue += Raw(Type.ROAM) * (Level - 1);
        var armor = (increaseValue + 1) * baseValue;
        return Floor(IsArmorReduced ? armor * (1 - Configure.Instance.DurDecArmorValue) : armor);
    }

    /// <summary>The share of damage that an armour value absorbs.</summary>
    public static float ArmorRate(float baseValue)
    {
        // A debuff can make the sum 0 or less; then nothing is absorbed.
        var whole = ArmorFactor + baseValue;
        return whole > 0 ? baseValue / whole : 0;
    }

    /// <summary>Draws whether this unit dodges a hit of the assailant.</summary>
    public bool IsDodge(Controller? assailant)
    {
        if (assailant is null)
            return false;
        var chance = Raw(Type.DOC) - assailant.Raw(Type.ACCURACY);
        return chance > 0 && GameRandom.Value <= chance;
    }

    public bool IsCriticalAttack => GameRandom.Value < Raw(Type.CRC);

    public static float CalculatePhyscalDamage(Controller assailant, Controller victim) =>
        CalculateAttrDamage(assailant.PhyscalAttack, victim.PhyscalArmor);

    public static float CalculateAttrDamage(float attack, float armor)
    {
        var min = DamageMinFactor;
        var damage = attack * (min + (DamageMaxFactor - min) * GameRandom.Value);
        return damage - damage * ArmorRate(armor);
    }

    /// <summary>
    /// The damage of a normal hit. It draws nine random numbers, one more if the attacker has a hit chance, and only one for
    /// a miss.
    /// </summary>
    public static int CalculateDamage(Controller assailant, Controller victim, float increaseValue, out bool isCritical)
    {
        isCritical = false;
        var hitChance = assailant.Raw(Type.HIT_CHANCE);
        if (hitChance > 0 && hitChance < GameRandom.Value)
            return 0;

        var damage = CalculateCommonDamage(assailant, victim);
        damage += CalculateAttrDamage(assailant.KineticAttack, victim.KineticArmor);
        damage += CalculateAttrDamage(assailant.BeamAttack, victim.BeamArmor);
        damage += CalculateAttrDamage(assailant.MissileAttack, victim.MissileArmor);
        damage *= 1 + assailant.Raw(Type.DIC);

        isCritical = assailant.IsCriticalAttack;
        if (isCritical)
        {
            var factor = Configure.Instance.GetSingle("CRITICAL_DAMAGE_FACTOR", 0);
            damage = MathF.Round(damage * (factor + assailant.Raw(Type.CDI)), MidpointRounding.ToEven);
        }
        return (int)(damage * increaseValue);
    }

    /// <summary>The damage of a technique's hit. It draws five random numbers, and is never critical or a miss.</summary>
    public static int CalculateTechniqueDamage(Controller assailant, Controller victim, float increaseValue) =>
        (int)(CalculateCommonDamage(assailant, victim)
            * (1 + assailant.Raw(Type.DIC)) * (1 + assailant.Raw(Type.TECH_DIC)) * increaseValue);

    private static float CalculateCommonDamage(Controller assailant, Controller victim)
    {
        var damage = CalculatePhyscalDamage(assailant, victim);
        damage += CalculateAttrDamage(assailant.HeatAttack, victim.HeatArmor);
        damage += CalculateAttrDamage(assailant.ColdAttack, victim.ColdArmor);
        damage += CalculateAttrDamage(assailant.ElectroAttack, victim.ElectroArmor);
        damage += CalculateAttrDamage(assailant.AcidAttack, victim.AcidArmor);
        return damage;
    }

    /// <summary>Whether another durability would reduce other stats than the present one.</summary>
    public bool IsOtherWear(float durability) => PenaltiesAt(durability) != PenaltiesAt(m_durability);

    private static (bool Life, bool Attack, bool Armor) PenaltiesAt(float durability) => (durability < Configure.Instance.DurDecLifeFactor,
        durability < Configure.Instance.DurDecAttackFactor, durability < Configure.Instance.DurDecArmorFactor);

    private bool IsLifeReduced => m_durability < Configure.Instance.DurDecLifeFactor;

    private bool IsAttackReduced => m_durability < Configure.Instance.DurDecAttackFactor;

    private bool IsArmorReduced => m_durability < Configure.Instance.DurDecArmorFactor;

    private float WithAttackPenalty(float attack) =>
        IsAttackReduced ? attack * (1 - Configure.Instance.DurDecAttackValue) : attack;

    private static int Floor(float value) => (int)MathF.Floor(value);
}
