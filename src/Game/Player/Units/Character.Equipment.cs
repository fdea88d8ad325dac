/*
 * Keeps the item id of each slot, and beside it a table of techniques that has to follow the worn
 * items. EquipItem and UnequipItem change both tables, set the item's Wearer and end in
 * EquipmentChanged, which refreshes the entities and rebuilds the stats. SetEquipment and the slot
 * properties write only the id, and RegisterWornTechniques rebuilds the techniques from the slots.
 * Items are looked up in the owner's inventory at each read, while a private weapon comes from the
 * unit itself and takes the place of whatever the weapon slot holds.
 */
using OVMod.Data;

namespace OVMod.Instance;

// Worn items by slot, and the techniques that they give.
public sealed partial class Character
{
    /// <summary>
    /// GetAvailableItemSlot fills these in this order and uses MaxTechSlots as the limit of the
    /// index, so that number must not exceed the length of this array.
    /// </summary>
    private static readonly string[] s_techSlots = [Configure.SLOT_TECHNIQUE_1, Configure.SLOT_TECHNIQUE_2, "SKILL2"];
    /// <summary>
    /// The order here is the order of the list that GetActiveTechList returns.
    /// </summary>
    private static readonly string[] s_activeTechSlots = [Configure.SLOT_WEAPON, Configure.SLOT_TECHNIQUE_1, Configure.SLOT_TECHNIQUE_2, Configure.SLOT_ULTIMATE];

    // Slot to item id; the items themselves stay in the owner's inventory.
    private readonly Dictionary<string, string> m_equipItemTable = [];
    /// <summary>
    /// The key is the technique's id, not the slot, so a lookup by slot goes through the worn item
    /// first.
    /// </summary>
    private readonly Dictionary<string, Technique> m_activeTechTable = [];

    public Dictionary<string, string> EquipItemTable => m_equipItemTable;

    public string? Weapon { get => GetEquipment(Configure.SLOT_WEAPON); set => SetEquipment(Configure.SLOT_WEAPON, value); }
    public string? Backpack { get => GetEquipment(Configure.SLOT_BACKPACK); set => SetEquipment(Configure.SLOT_BACKPACK, value); }
    public string? Core { get => GetEquipment(Configure.SLOT_CORE); set => SetEquipment(Configure.SLOT_CORE, value); }
    public string? Skill0 { get => GetEquipment(Configure.SLOT_TECHNIQUE_1); set => SetEquipment(Configure.SLOT_TECHNIQUE_1, value); }
    public string? Skill1 { get => GetEquipment(Configure.SLOT_TECHNIQUE_2); set => SetEquipment(Configure.SLOT_TECHNIQUE_2, value); }
    public string? Skill2 { get => GetEquipment("SKILL2"); set => SetEquipment("SKILL2", value); }
    public string? Ultimate { get => GetEquipment(Configure.SLOT_ULTIMATE); set => SetEquipment(Configure.SLOT_ULTIMATE, value); }
    public string? GearHead { get => GetEquipment("GEAR_0"); set => SetEquipment("GEAR_0", value); }
    public string? GearBody { get => GetEquipment("GEAR_1"); set => SetEquipment("GEAR_1", value); }
    public string? GearRightArm { get => GetEquipment("GEAR_2"); set => SetEquipment("GEAR_2", value); }
    public string? GearLeftArm { get => GetEquipment("GEAR_3"); set => SetEquipment("GEAR_3", value); }
    public string? GearRightLeg { get => GetEquipment("GEAR_4"); set => SetEquipment("GEAR_4", value); }
    public string? GearLeftLeg { get => GetEquipment("GEAR_5"); set => SetEquipment("GEAR_5", value); }

    public Item? HDGearItem => FindWorn("GEAR_0");
    public Item? BDGearItem => FindWorn("GEAR_1");
    public Item? RAGearItem => FindWorn("GEAR_2");
    public Item? LAGearItem => FindWorn("GEAR_3");
    public Item? RLGearItem => FindWorn("GEAR_4");
    public Item? LLGearItem => FindWorn("GEAR_5");

    /// <summary>The gear types that the unit can wear on head and body, on the arms and on the legs.</summary>
    public GearType GearBodyType { get; set; }

    public GearType GearArmsType { get; set; }

    public GearType GearLegsType { get; set; }

    /// <summary>
    /// Null means that the slot has no entry, an empty text that it was set to nothing. Callers
    /// have to treat both as empty.
    /// </summary>
    public string? GetEquipment(string slot) => m_equipItemTable.GetValueOrDefault(slot);

    /// <summary>
    /// Stores only the id: techniques, Wearer and stats stay as they are. Null becomes an empty
    /// text, which is why the methods that list ids test their length.
    /// </summary>
    public void SetEquipment(string slot, string? id) => m_equipItemTable[slot] = id ?? "";

    public bool IsEquipItem()
    {
        foreach (var id in m_equipItemTable.Values)
            if (id.Length > 0)
                return true;
        return false;
    }

    public List<string> GetEquippedItems() => [.. m_equipItemTable.Values.Where(id => id.Length > 0)];

    public Item? GetEquippedItem(string slot)
    {
        // Without a table row the unit counts as wearing nothing, even if the slot has an id.
        if (Reference is null)
            return null;
        return slot == Configure.SLOT_WEAPON && IsPrivateWeapon ? PrivateWeapon : FindWorn(slot);
    }

    public string? FindEquippedSlot(Item item)
    {
        foreach (var (slot, id) in m_equipItemTable)
            if (id == item.Id)
                return slot;
        return null;
    }

    /// <summary>Equips an item. An item that is in the slot must have been unequipped before.</summary>
    public void EquipItem(string slot, Item item)
    {
        // A private weapon cannot be replaced, so the call ends before a table or the item's
        // Wearer is touched.
        if (IsPrivateWeaponSlot(slot))
            return;
        if (m_equipItemTable.ContainsKey(slot))
        {
            // The old item must be read before its entry is removed, because the lookup goes
            // through that entry.
            UnregisterActiveTech(GetEquippedItem(slot));
            m_equipItemTable.Remove(slot);
        }
        m_equipItemTable[slot] = item.Id;
        // Must come before EquipmentChanged: the cool time set here still rests on the old stats,
        // and BuildBaseStats recalculates it for all registered techniques once the new item
        // counts.
        RegisterActiveTech(item);
        item.Wearer = this;
        EquipmentChanged();
        Bus.Send(Message.UPDATE_CHARACTER_EQUIPMENTS);
    }

    public void UnequipItem(string slot, Item item)
    {
        if (IsPrivateWeaponSlot(slot))
            return;
        // The technique is dropped only if the slot had an entry; Wearer is cleared and the stats
        // are rebuilt in either case.
        if (m_equipItemTable.Remove(slot))
            UnregisterActiveTech(item);
        item.Wearer = null;
        EquipmentChanged();
    }

    public void UnequipItems(List<string>? parts)
    {
        if (parts is null)
            return;
        foreach (var slot in parts)
        {
            // Wearer is cleared first, since the item can no longer be found through the slot once
            // the entry is gone.
            if (FindWorn(slot) is { } item)
                item.Wearer = null;
            m_equipItemTable.Remove(slot);
        }
        // Called once after the loop, so that the stats are rebuilt a single time for the whole
        // list.
        EquipmentChanged();
    }

    /// <summary>The text id that says why the unit cannot wear an item; null when it can.</summary>
    public string? WhyNotWearable(Data.Item? item) => Reference switch
    {
        null or { IsInvader: true } => "YOU_CAN_NOT_EQUIP_TO_INVADER",
        var row when item?.IsWearable() != true || !item.IsValidVocation(row.Vocation) => "THIS_CLASS_CANNOT_EQUIP",
        { IsPrivateWeapon: true } when item.Category == Configure.ITEM_WEAPON => "UNIT_KEEPS_ITS_WEAPON",
        { HasGear: false } when item.Category == Configure.ITEM_GEAR => "GEAR_GUIDE_MESSAGE",
        _ when item.Category == Configure.ITEM_GEAR && !IsOfRightMake(item) => "GEAR_NOT_MATCH_COLOR",
        { HasUltimateTech: false } when item.Parts == Configure.SLOT_ULTIMATE => "ULTIMATE_TECH_GUIDE",
        _ => null,
    };

    public bool IsEquipable(Item item) => WhyNotWearable(item.Reference) is null;

    /// <summary>
    /// With null for the place, each item is compared with its own slot, so one free slot of
    /// whatever kind is enough.
    /// </summary>
    public bool HasPlaceToFill => IsPlaceToFill(null);

    /// <summary>True when a place of the unit, or this one, is empty though something for it lies in the player's inventory.</summary>
    public bool IsPlaceToFill(string? place) => PlayerManager.LocalPlayer?.Inventory.GetList(true,
        item => IsEquipable(item) && GetAvailableItemSlot(item, out var isEmpty) is var slot && isEmpty && (place ?? slot) == slot) is { Count: > 0 };

    public bool IsEquipableGear(Item gearItem) => gearItem.Reference is { } gear && IsOfRightMake(gear);

    /// <summary>
    /// The case of the type text is ignored. A text that is no GearType fails, and so does a part
    /// that is no gear slot, because GearTypeOf then gives null.
    /// </summary>
    private bool IsOfRightMake(Data.Item gear) => Enum.TryParse<GearType>(gear.Type, true, out var type) && type == GearTypeOf(gear.Parts);

    /// <summary>The make of gear that a slot takes; null for a slot that is none for gear.</summary>
    public GearType? GearTypeOf(string slot) => slot switch
    {
        "GEAR_0" or "GEAR_1" => GearBodyType,
        "GEAR_2" or "GEAR_3" => GearArmsType,
        "GEAR_4" or "GEAR_5" => GearLegsType,
        _ => null,
    };

    public bool IsEquippedGear(bool isIgnoreBody, bool isIgnoreArms, bool isIgnoreLegs) =>
        (!isIgnoreBody && (HDGearItem ?? BDGearItem) is not null)
        || (!isIgnoreArms && (RAGearItem ?? LAGearItem) is not null)
        || (!isIgnoreLegs && (RLGearItem ?? LLGearItem) is not null);

    /// <summary>
    /// The slot that an item would go into. For a technique this is the first free slot, null when there is none, and an
    /// empty text when the unit already has a technique of the same group.
    /// </summary>
    public string? GetAvailableItemSlot(Item item, out bool isEmpty)
    {
        isEmpty = false;
        if (item.Reference is not { } reference)
            return null;
        // Other items name their one slot in Parts. Techniques name only their kind, so a slot has
        // to be searched for them.
        if (reference.Parts != Configure.ITEM_TECHNIQUE)
        {
            isEmpty = GetEquippedItem(reference.Parts) is null;
            return reference.Parts;
        }
        // With MaxTechSlots 2 and only the first slot filled, index 0 is skipped and index 1 gives
        // SLOT_TECHNIQUE_2. If the group is already worn, the result is an empty text and isEmpty
        // stays false. With 0 slots the loop does not run and the result is null.
        for (var i = 0; i < (Reference?.MaxTechSlots ?? 0); i++)
        {
            if (GetEquippedItem(s_techSlots[i]) is not null)
                continue;
            isEmpty = !HasItemGroup(reference.SetId);
            return isEmpty ? s_techSlots[i] : "";
        }
        return null;
    }

    public bool HasItemGroup(string? groupId) =>
        !string.IsNullOrEmpty(groupId) && FindWorn(item => item.SetId == groupId) is not null;

    public string? FindSlotByTechniqueGroup(string? groupId)
    {
        // Without this check a null group would equal the null that an empty slot yields, and that
        // slot would be returned.
        if (string.IsNullOrEmpty(groupId))
            return null;
        foreach (var slot in (ReadOnlySpan<string>)[Configure.SLOT_TECHNIQUE_1, Configure.SLOT_TECHNIQUE_2, Configure.SLOT_ULTIMATE])
            if (GetEquippedItem(slot)?.Reference?.SetId == groupId)
                return slot;
        return null;
    }

    public Item? FindWithImplement(string? implement) =>
        string.IsNullOrEmpty(implement) ? null : FindWorn(item => item.Implement == implement);

    /// <summary>
    /// Compares RefId, not Id, so another item with the same RefId also counts as the set's piece.
    /// </summary>
    public bool IsSetItem(string? slot) =>
        !string.IsNullOrEmpty(slot) && GetEquippedItem(slot) is { } item && item.RefId == Reference?.SetInfo?.GetElement(slot);

    /// <summary>Whether core, weapon and backpack are those of the unit's set.</summary>
    public bool IsSetFill => Reference?.SetInfo?.IsFill(this) ?? false;

    public void RegisterActiveTech(Item? item)
    {
        // A technique that is already registered keeps its object and with it its state. Invaders
        // and units without a table row register none.
        if (item?.Reference?.Technique is not { Length: > 0 } id || (Reference?.IsInvader ?? true) || m_activeTechTable.ContainsKey(id))
            return;
        // Takes the technique's row for the item's upgrade, or the row for upgrade 0 if there is
        // none.
        var reference = TechniqueTable.Instance.Find(id, item.Upgrade) ?? TechniqueTable.Instance.Find(id, 0);
        if (reference is not null)
            m_activeTechTable.Add(id, new Technique(reference, CalculateCoolTime(reference)));
    }

    public void UnregisterActiveTech(Item? item)
    {
        if (item?.Reference?.Technique is { Length: > 0 } id)
            m_activeTechTable.Remove(id);
    }

    /// <summary>
    /// Null also when the item is worn but its technique has not been registered.
    /// </summary>
    public Technique? GetEquippedTech(string slot) =>
        GetEquippedItem(slot)?.Reference?.Technique is { } id ? m_activeTechTable.GetValueOrDefault(id) : null;

    public Technique? GetEquippedTech(int index) => index switch
    {
        0 => GetEquippedTech(Configure.SLOT_TECHNIQUE_1),
        1 => GetEquippedTech(Configure.SLOT_TECHNIQUE_2),
        _ => null,
    };

    /// <summary>The techniques that the unit brings into a battle.</summary>
    public List<Technique> GetActiveTechList()
    {
        var list = new List<Technique>();
        foreach (var slot in s_activeTechSlots)
            if (GetEquippedTech(slot) is { } technique)
                list.Add(technique);
        return list;
    }

    /// <summary>
    /// Grade 2 opens the second technique slot but not the ultimate one, which needs 3. Without a
    /// table row both comparisons with null are false, so both stay closed.
    /// </summary>
    public bool IsValidTechSlot(string slot) => slot switch
    {
        Configure.SLOT_TECHNIQUE_2 => Reference?.Grade >= 2,
        Configure.SLOT_ULTIMATE => Reference?.Grade >= 3,
        _ => true,
    };

    private void RegisterWornTechniques()
    {
        m_activeTechTable.Clear();
        // The id in the weapon slot is skipped for a unit with a private weapon; that weapon is
        // registered separately below, as FindWorn does not know it.
        foreach (var slot in m_equipItemTable.Keys)
            if (!IsPrivateWeaponSlot(slot))
                RegisterActiveTech(FindWorn(slot));
        RegisterActiveTech(PrivateWeapon);
    }

    /// <summary>The seconds after which this unit can use a technique again.</summary>
    public float CalculateCoolTime(Data.Technique reference)
    {
        var decrease = StatController.GetStatValue(Stats.Type.SCD, Stats.ClampType.RAWFLOAT);
        // SCD is a share of the cool time: 0.2 turns 10 seconds into 8. The lower limit keeps a
        // share above 1 from giving a negative time.
        return Math.Max(0, reference.CoolTime - decrease * reference.CoolTime);
    }

    /// <summary>
    /// Both tables must be final before this call, because BuildBaseStats reads the worn items and
    /// the registered techniques anew.
    /// </summary>
    private void EquipmentChanged()
    {
        foreach (var entity in m_entityList)
            entity.UpdateEquipments();
        BuildBaseStats();
    }

    private bool IsPrivateWeaponSlot(string slot) => slot == Configure.SLOT_WEAPON && IsPrivateWeapon;

    /// <summary>
    /// Looks only in the owner's inventory: null without an owner, and a private weapon is not
    /// considered. GetEquippedItem covers that case.
    /// </summary>
    private Item? FindWorn(string slot) => m_owner?.Inventory.Find(GetEquipment(slot));

    /// <summary>
    /// Returns the first match in the order of the slot table; items without a table row are passed
    /// over.
    /// </summary>
    private Item? FindWorn(Predicate<Data.Item> match)
    {
        foreach (var slot in m_equipItemTable.Keys)
            if (FindWorn(slot) is { Reference: { } reference } item && match(reference))
                return item;
        return null;
    }
}
