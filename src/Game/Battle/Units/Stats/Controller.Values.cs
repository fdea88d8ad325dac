/*
 * Reads the final stats through Raw and formats them for display. Attack, armour and life arrive
 * with any durability penalty already taken off, so the flag given to Number only colours the text
 * and does not change the value.
 */
namespace OVMod.Stats;

// Values for screens, as numbers and as texts.
public sealed partial class Controller
{
    public float LifeIncrease => Raw(Type.MLII);

    public float DamageIncrease => Raw(Type.DIC);

    public float ArmorIncrease => Raw(Type.AMI);

    public float SpeedIncrease => Raw(Type.MSI);

    public float LifePerSeconds => Raw(Type.LPS);

    public float CriticalChance => Raw(Type.CRC);

    public float DodgeChance => Raw(Type.DOC);

    /// <summary>
    /// The increase is a share of the base speed: 5 with an increase of 0.2 gives 5 * 1.2 = 6.
    /// </summary>
    public float MovementSpeed => Raw(Type.MS) * (1 + Raw(Type.MSI));

    public string MaxLifeString => Number(MaxLife, IsLifeReduced);

    public string MovementSpeedString => Utils.Format("{0:#0.0}", MovementSpeed);

    /// <summary>
    /// The p format multiplies by 100 itself, so 0.125 appears as 12.5 percent.
    /// </summary>
    public string CriticalChanceString => Utils.Format("{0:p1}", CriticalChance);

    public string DodgeChanceString => Utils.Format("{0:p1}", DodgeChance);

    /// <summary>
    /// Multiplied by hand, because this format does not scale: 0.015 appears as 1.5.
    /// </summary>
    public string LifePerSecondsString => Utils.Format("{0:#0.0}", LifePerSeconds * 100);

    public string TotalAttackString => Number(TotalAttack, IsAttackReduced);

    public string PhyscalArmorString => Number(PhyscalArmor, IsArmorReduced);

    public string PhyscalAttackString => Number(PhyscalAttack);

    public string HeatAttackString => Number(HeatAttack);

    public string ColdAttackString => Number(ColdAttack);

    public string ElectroAttackString => Number(ElectroAttack);

    public string AcidAttackString => Number(AcidAttack);

    public string HeatArmorString => Number(HeatArmor);

    public string ColdArmorString => Number(ColdArmor);

    public string ElectroArmorString => Number(ElectroArmor);

    public string AcidArmorString => Number(AcidArmor);

    /// <summary>
    /// The number of the kind is its index in m_finalStats. Damage, dodge and regeneration read
    /// through here too, so a change affects fights and not just screens.
    /// </summary>
    private float Raw(Type type) => GetStatValue(m_finalStats[(int)type], ClampType.RAWFLOAT);

    /// <summary>Formats a number with thousands separators, in red if low durability reduces it.</summary>
    private static string Number(long value, bool reduced = false) =>
        Utils.Format(reduced ? "[FF0000]{0:n0}[FFFFFF]" : "{0:n0}", value);
}
