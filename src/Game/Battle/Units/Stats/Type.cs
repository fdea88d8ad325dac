using static OVMod.Stats.ShownAs;

namespace OVMod.Stats;

/// <summary>
/// The kinds of stat. A kind's name is also its column in the reference database and the end of its text id.
/// DMB, DIC, AM and AMI stand for damage, damage increase, armour and armour increase; the prefix RO means
/// "per level above 1", HEAT to MIS name the element. Increases, chances and reductions are fractions.
/// </summary>
public enum Type
{
    [Shown(Whole)] MLI = 0, // base maximum life
    [Shown(Tenths)] ROMLI = 1,
    [Shown(Percent)] MLII = 2, // maximum life increase
    [Shown(Percent)] LPS = 3, // life per second, fraction of the maximum
    [Shown(Whole)] RPS = 4, // life points per second
    [Shown(Tenths)] MS = 5, // movement speed
    [Shown(Percent)] MSI = 6, // movement speed increase
    [Shown(Whole)] DMB = 7,
    [Shown(Tenths)] RODMB = 8,
    [Shown(Whole)] HEAT_DMB = 9,
    [Shown(Whole)] COLD_DMB = 10,
    [Shown(Whole)] ELECTRO_DMB = 11,
    [Shown(Whole)] ACID_DMB = 12,
    [Shown(Percent)] DIC = 13, // damage increase of the whole hit
    [Shown(Percent)] PHY_DIC = 14,
    [Shown(Percent)] HEAT_DIC = 15,
    [Shown(Percent)] COLD_DIC = 16,
    [Shown(Percent)] ELECTRO_DIC = 17,
    [Shown(Percent)] ACID_DIC = 18,
    [Shown(Percent)] ACCURACY = 19, // lowers the target's dodge chance
    [Shown(Percent)] AM_PENETRATION = 20,
    [Shown(Percent)] CRC = 21, // critical chance
    [Shown(Percent)] CDI = 22, // critical damage increase
    [Shown(Whole)] AM = 23,
    [Shown(Tenths)] ROAM = 24,
    [Shown(Tenths)] HEAT_AM = 25,
    [Shown(Tenths)] COLD_AM = 26,
    [Shown(Tenths)] ELECTRO_AM = 27,
    [Shown(Tenths)] ACID_AM = 28,
    [Shown(Percent)] AMI = 29,
    [Shown(Percent)] HEAT_AMI = 30,
    [Shown(Percent)] COLD_AMI = 31,
    [Shown(Percent)] ELECTRO_AMI = 32,
    [Shown(Percent)] ACID_AMI = 33,
    [Shown(Percent)] DEBUFF_REDUCE = 34, // shortens abnormal states
    [Shown(Percent)] EXI = 35, // experience increase
    [Shown(Percent)] GPI = 36, // game point increase
    [Shown(Percent)] SCD = 37, // technique cool time decrease
    [Shown(Percent)] CCD = 38, // maintenance time decrease
    [Shown(Percent)] RSI = 39, // recovery time decrease
    [Shown(Tenths)] DASH = 40,
    [Shown(Percent)] TECH_DIC = 41, // technique damage increase
    [Shown(Percent)] DOC = 42, // dodge chance
    [Shown(Percent)] DUR_SPEED = 43, // durability recharge increase
    [Shown(Percent)] EXPLORE_DEC = 44, // exploration time decrease
    [Shown(Tenths)] KIN_DMB = 45,
    [Shown(Tenths)] BEA_DMB = 46,
    [Shown(Tenths)] MIS_DMB = 47,
    [Shown(Tenths)] KIN_DIC = 48,
    [Shown(Tenths)] BEA_DIC = 49,
    [Shown(Tenths)] MIS_DIC = 50,
    [Shown(Tenths)] KIN_AM = 51,
    [Shown(Tenths)] BEA_AM = 52,
    [Shown(Tenths)] MIS_AM = 53,
    [Shown(Percent)] KIN_AMI = 54,
    [Shown(Percent)] BEA_AMI = 55,
    [Shown(Percent)] MIS_AMI = 56,
    [Shown(Tenths)] EXACC = 57,
    [Shown(Tenths)] HIT_CHANCE = 58, // 0 or less means that every hit lands
    _MAX, // the number of kinds
    _UNKNOWN,
}

public enum ShownAs
{
    Whole,
    Percent,
    /// <summary>With one decimal.</summary>
    Tenths,
}

/// <summary>Says how the values of a kind of stat are displayed.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class ShownAttribute(ShownAs form) : Attribute
{
    public ShownAs Form { get; } = form;
}

/// <summary>How a stat value is rounded when it is read.</summary>
public enum ClampType
{
    RAWFLOAT = 0,
    ROUND = 1,
    FLOOR = 2,
}
