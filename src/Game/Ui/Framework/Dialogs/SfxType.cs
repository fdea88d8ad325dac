namespace OVMod.UI;

/// <summary>Common sounds of the user interface, for which the audio manager has the clips.</summary>
public enum SfxType
{
    NONE = 0,
    BUTTON_NORMAL = 1,
    BUTTON_TOOLTIP = 2,
    ITEM_EQUIP = 3,
    ITEM_UNEQUIP = 4,
    UNIT_EQUIP = 5,
    UNIT_UNEQUIP = 6,
}
