/*
 * Fills the six gear cards of a unit and paints each slot by its gear type. SetCharacter stores
 * the unit and UpdateGearStatus redraws from it; two Bus messages reach the same redraw through
 * UpdateStatus. The iterator updateSlotStatus wraps that redraw in an animation and has to be run
 * step by step by its caller. The caller sets the lock properties before starting it.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The six gear slots of a unit, each in the colour of the gear type that fits there.</summary>
public sealed class CharInstanceGearPanel : Panel
{
    public sealed class SlotInfo
    {
        public string m_part = "";
        public Sprite? m_slotSprite;
        public Label? m_makeLabel;

        /// <summary>Shown at the slot that the chosen item would go into.</summary>
        public Node? m_indicator;
    }

    private const float FlipSeconds = 0.35f;

    private ItemInstanceInfo? m_gearSlotHead, m_gearSlotBody, m_gearSlotRArm, m_gearSlotLArm, m_gearSlotRLeg, m_gearSlotLLeg;
    /// <summary>
    /// SetGearSlot and SetFilter match entries by m_part, so the order of the array does not
    /// matter.
    /// </summary>
    private SlotInfo[] m_slotInfo = [];
    private Character? m_character;

    // The animation of updateSlotStatus leaves out locked pairs.
    public bool LockBody { private get; set; }
    public bool LockArms { private get; set; }
    public bool LockLegs { private get; set; }

    public void SetCharacter(Character unit)
    {
        m_character = unit;
        UpdateGearStatus();
    }

    public void UpdateStatus() => UpdateGearStatus();

    public void UpdateGearStatus()
    {
        if (m_character is not { } unit)
            return;
        Fill("GEAR_0", m_gearSlotHead);
        Fill("GEAR_1", m_gearSlotBody);
        Fill("GEAR_2", m_gearSlotRArm);
        Fill("GEAR_3", m_gearSlotLArm);
        Fill("GEAR_4", m_gearSlotRLeg);
        Fill("GEAR_5", m_gearSlotLLeg);

        void Fill(string part, ItemInstanceInfo? card)
        {
            // A part for which the unit has no gear type falls back to the default value of
            // GearType, so the slot is still painted.
            SetGearSlot(part, unit.GearTypeOf(part) ?? default);
            card.OrNull()?.SetItem(unit.GetEquippedItem(part), part, 0);
        }
    }

    public void SetGearSlot(string part, GearType type)
    {
        // A part without an entry in m_slotInfo is skipped; its card is still filled by the
        // caller.
        if (Array.Find(m_slotInfo, slot => slot.m_part == part) is not { } slot)
            return;
        // The upper-case name is both the text id and the middle of the colour key: a type named
        // Abc would use ABC and GEAR_ABC_COLOR.
        var make = type.ToString().ToUpperInvariant();
        var color = Configure.Instance.GetColor($"GEAR_{make}_COLOR");
        slot.m_slotSprite.OrNull()?.Color = color;
        slot.m_makeLabel.OrNull()?.Color = color;
        slot.m_makeLabel.Print(TextTable.Localization(make));
    }

    /// <summary>Marks the slot that the item would go into; null marks none.</summary>
    public void SetFilter(Item? item)
    {
        // An item without a reference gives null here as well, which equals no part name, so all
        // indicators are hidden.
        foreach (var slot in m_slotInfo)
            slot.m_indicator.Reveal(slot.m_part == item?.Reference?.Parts);
    }

    /// <summary>Spins a card in or out.</summary>
    public static void ActiveSlot(ItemInstanceInfo? card, bool isActive)
    {
        if (!card.Alive())
            return;
        // Going out shrinks the card to nothing while it turns to 180 degrees; coming in reverses
        // both within the same time.
        OVTransform.ScaleTo(card.Node, isActive ? Vector3.One : Vector3.Zero, FlipSeconds, isActive ? "easeInElastic" : "easeOutElastic");
        OVTransform.RoationTo(card.Node, new Vector3(0, 0, isActive ? 0 : 180), FlipSeconds, null, true);
    }

    public void ActiveBodySlots(bool isActive)
    {
        // The head card belongs to the body pair, so LockBody holds both of them still.
        ActiveSlot(m_gearSlotHead, isActive);
        ActiveSlot(m_gearSlotBody, isActive);
    }

    public void ActiveArmsSlots(bool isActive)
    {
        ActiveSlot(m_gearSlotRArm, isActive);
        ActiveSlot(m_gearSlotLArm, isActive);
    }

    public void ActiveLegsSlots(bool isActive)
    {
        ActiveSlot(m_gearSlotRLeg, isActive);
        ActiveSlot(m_gearSlotLLeg, isActive);
    }

    /// <summary>Spins the cards of the unlocked pairs out, and back in with their new gear types.</summary>
    public IEnumerator<Wait> updateSlotStatus()
    {
        // Read once when the iterator starts, so a lock toggled during the wait cannot leave a
        // pair spun out without spinning it back in.
        var (body, arms, legs) = (!LockBody, !LockArms, !LockLegs);
        Activate(false);
        // Lasts exactly as long as the spin, so the new types are drawn when the cards have shrunk
        // away and not in plain view.
        yield return Wait.Seconds(FlipSeconds);
        // Redraws all six slots, locked ones included; the locks only decide which cards move.
        UpdateGearStatus();
        Activate(true);

        void Activate(bool isActive)
        {
            if (body)
                ActiveBodySlots(isActive);
            if (arms)
                ActiveArmsSlots(isActive);
            if (legs)
                ActiveLegsSlots(isActive);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.CHARACTER_UPDATE_GEAR_SLOTS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
    }
}
