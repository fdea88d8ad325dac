using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The six pieces of gear of a unit, each place in the colour of the make that fits there.</summary>
public sealed class CharInstanceGearPanel : Panel
{
    public sealed class SlotInfo
    {
        public string m_part = "";
        public ItemInstanceInfo? m_info;
        public Sprite? m_slotSprite;
        public Label? m_makeLabel;
    }

    private const float FlipSeconds = 0.35f;

    private SlotInfo[] m_slotInfo = [];
    private Character? m_character;

    public void SetCharacter(Character unit)
    {
        m_character = unit;
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        if (m_character is not { } unit)
            return;
        foreach (var slot in m_slotInfo)
        {
            var make = (slot.m_part switch
            {
                "GEAR_0" or "GEAR_1" => unit.GearBodyType,
                "GEAR_2" or "GEAR_3" => unit.GearArmsType,
                _ => unit.GearLegsType,
            }).ToString().ToUpperInvariant();
            var color = Configure.Instance.GetColor($"GEAR_{make}_COLOR");
            slot.m_info.OrNull()?.SetItem(unit.GetEquippedItem(slot.m_part), slot.m_part, 0);
            slot.m_slotSprite.OrNull()?.Color = color;
            slot.m_makeLabel.OrNull()?.Color = color;
            slot.m_makeLabel.Print(TextTable.Localization(make));
        }
    }

    /// <summary>The places of the pairs that were drawn anew spin in.</summary>
    public void PlayChange(bool lockBody, bool lockArms, bool lockLegs)
    {
        ReadOnlySpan<bool> isKept = [lockBody, lockArms, lockLegs];
        for (var i = 0; i < m_slotInfo.Length; i++)
        {
            if (isKept[i / 2] || m_slotInfo[i].m_info.OrNull()?.Node is not { } card)
                continue;
            (card.Scale, card.Euler) = (Vector3.Zero, new Vector3(0, 0, 180));
            card.Jump();
            OVTransform.ScaleTo(card, Vector3.One, FlipSeconds, "easeOutBack");
            OVTransform.RoationTo(card, Vector3.Zero, FlipSeconds, null, true);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.CHARACTER_UPDATE_GEAR_SLOTS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
    }
}
