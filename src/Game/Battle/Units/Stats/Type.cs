namespace OVMod.Stats;

/// <summary>
/// The kinds of stat. A kind's name is also its column in the reference database and the end of its text id.
/// DMB, DIC, AM and AMI stand for damage, damage increase, armour and armour increase; the prefix RO means
/// "per level above 1", HEAT to MIS name the element. Increases, chances and reductions are fractions.
/// </summary>
public enum Type
{
    MLI = 0, // base maximum life
    ROMLI = 1,
    MLII = 2, // maximum life increase
    LPS = 3, // life per second, fraction of the maximum
    RPS = 4, // life points per second
    MS = 5, // movement speed
    MSI = 6, // movement speed increase
    DMB = 7,
    RODMB = 8,
    HEAT_DMB = 9,
    COLD_DMB = 10,
    ELECTRO_DMB = 11,
    ACID_DMB = 12,
    DIC = 13, // damage increase of the whole hit
    PHY_DIC = 14,
    HEAT_DIC = 15,
    COLD_DIC = 16,
    ELECTRO_DIC = 17,
    ACID_DIC = 18,
    ACCURACY = 19, // lowers the target's dodge chance
    AM_PENETRATION = 20,
    CRC = 21, // critical chance
    CDI = 22, // critical damage increase
    AM = 23,
    ROAM = 24,
    HEAT_AM = 25,
    COLD_AM = 26,
    ELECTRO_AM = 27,
    ACID_AM = 28,
    AMI = 29,
    HEAT_AMI = 30,
    COLD_AMI = 31,
    ELECTRO_AMI = 32,
    ACID_AMI = 33,
    DEBUFF_REDUCE = 34, // shortens abnormal states
    EXI = 35, // experience increase
    GPI = 36, // game point increase
    SCD = 37, // technique cool time decrease
    CCD = 38, // maintenance time decrease
    RSI = 39, // recovery time decrease
    DASH = 40,
    TECH_DIC = 41, // technique damage increase
    DOC = 42, // dodge chance
    DUR_SPEED = 43, // durability recharge increase
    EXPLORE_DEC = 44, // exploration time decrease
    KIN_DMB = 45,
    BEA_DMB = 46,
    MIS_DMB = 47,
    KIN_DIC = 48,
    BEA_DIC = 49,
    MIS_DIC = 50,
    KIN_AM = 51,
    BEA_AM = 52,
    MIS_AM = 53,
    KIN_AMI = 54,
    BEA_AMI = 55,
    MIS_AMI = 56,
    EXACC = 57,
    HIT_CHANCE = 58, // 0 or less means that every hit lands
    _MAX = 59, // the number of kinds
    _UNKNOWN = 60,
}

/// <summary>How a stat value is rounded when it is read.</summary>
public enum ClampType
{
    RAWFLOAT = 0,
    ROUND = 1,
    FLOOR = 2,
}
