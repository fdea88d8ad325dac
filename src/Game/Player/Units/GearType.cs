namespace OVMod.Instance;

/// <summary>The make of gear that a part of a unit's body takes.</summary>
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
