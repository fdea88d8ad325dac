/*
 * Fills the gear places of one unit and colours each by the type of gear the unit wears there.
 * SetCharacter keeps the unit, and UpdateStatus runs again whenever the bus reports changed
 * equipment, until the panel is destroyed.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The six pieces of gear of a unit, each place in the colour of the kind that fits there.</summary>
public sealed class CharInstanceGearPanel : Panel
{
    public sealed class SlotInfo
    {
        public string m_part = "";
        public ItemInstanceInfo? m_info;
        public Sprite? m_slotSprite;
    }

    private SlotInfo[] m_slotInfo = [];
    private Character? m_character;

    public void SetCharacter(Character unit)
    {
        m_character = unit;
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        // The equipment message can arrive before a unit has been set.
        if (m_character is not { } unit)
            return;
        foreach (var slot in m_slotInfo)
        {
            slot.m_info.OrNull()?.SetItem(unit.GetEquippedItem(slot.m_part));
            // Places 0 and 1 are for the body, 2 and 3 for the arms, and any other name counts as
            // legs. The type's name in capitals then picks the configured colour, so a type "Abc"
            // reads GEAR_ABC_COLOR.
            var kind = slot.m_part switch
            {
                "GEAR_0" or "GEAR_1" => unit.GearBodyType,
                "GEAR_2" or "GEAR_3" => unit.GearArmsType,
                _ => unit.GearLegsType,
            };
            if (slot.m_slotSprite.Alive())
                slot.m_slotSprite.Color = Configure.Instance.GetColor($"GEAR_{kind.ToString().ToUpperInvariant()}_COLOR");
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
    }

    protected override void OnDestroy()
    {
        Bus.Unlisten(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        base.OnDestroy();
    }
}
