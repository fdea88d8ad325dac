namespace OVMod.Instance;

/// <summary>The type of a piece of gear. Each part of a unit's body takes gear of one type.</summary>
public enum GearType
{
    _None = 0,
    Krypt = 1,
    Prodia = 2,
    Kairon = 3,
    Tasten = 4,
    Padanium = 5,
    _Max = 6,
}
