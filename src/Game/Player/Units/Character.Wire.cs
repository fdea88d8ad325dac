/*
 * Builds a Character from a unit record and writes one back into a record. Create sets the plain
 * values first, because the weapon check and the default skin find the table row through RefId.
 * The new unit has no owner until Initialize is called. In the other direction, GetUnitInfo gives
 * two lists that match index by index: the slots inside the record and the worn items beside it.
 */
namespace OVMod.Instance;

// Conversion from and to the records of requests and answers.
public sealed partial class Character
{
    public static Character Create(in SUnitInfo src)
    {
        var info = src.UnitInfo;
        var unit = new Character
        {
            Id = info.Idx,
            RefId = info.UnitRefId,
            Upgrade = info.Upgrade,
            Count = 1,
            UpgradeRefId = info.UpgradeRefId,
            BaseStatKey = info.BaseStatKey,
            Durability = info.DurValue,
            DurUpdatedTime = info.DurUpdatedTime,
            GearBodyType = (GearType)info.GearBody,
            GearArmsType = (GearType)info.GearArms,
            GearLegsType = (GearType)info.GearLegs,
            ShipRef = info.ShipRef,
            ShipPos = info.ShipPos,
            ExpDestination = info.ExploreDestination,
            ExpCompletionTime = info.ExploreCompletionTime,
        };
        unit.Level = info.Lev;
        unit.Exp = info.Exp;
        foreach (var equip in src.EquipInfo ?? [])
        {
            // A built-in weapon is supplied by PrivateWeapon, so a record for the weapon slot is
            // left out of the equipment table.
            if (equip.Slot == Configure.SLOT_WEAPON && unit.IsPrivateWeapon)
                continue;
            // The first entry for a slot wins; a second one is logged and dropped.
            if (!unit.m_equipItemTable.TryAdd(equip.Slot, equip.EquipId))
                Logger.Error("Already equipped slot - " + equip.Slot);
        }
        // An empty SkinRef selects the look named in the table row, so RefId must be set by now.
        unit.SetSkin(info.SkinRef);
        unit.SetDecal(info.DecalRefId);
        return unit;
    }

    /// <summary>The unit as a record, with one item record for each of its filled slots.</summary>
    public static SUnitInfo GetUnitInfo(Character character, out List<ITEM_INFO> items)
    {
        var equips = new List<EQUIP_INFO>();
        items = [];
        foreach (var (slot, id) in character.m_equipItemTable)
        {
            equips.Add(new EQUIP_INFO { Slot = slot, EquipId = id });
            // A slot whose item is not found still adds an empty record, so that items[i] keeps
            // belonging to equips[i].
            items.Add(character.GetEquippedItem(slot) is { } item ? Item.GetItemInfo(item) : default);
        }
        // Texts that are null in the unit go out as empty ones.
        return new SUnitInfo
        {
            UnitInfo = new UNIT_INFO
            {
                Idx = character.Id,
                UnitRefId = character.RefId,
                Lev = character.Level,
                Exp = character.Exp,
                BaseStatKey = character.BaseStatKey,
                Upgrade = character.Upgrade,
                UpgradeRefId = character.UpgradeRefId ?? "",
                DecalRefId = character.Decal?.Id ?? "",
                SkinRef = character.Skin?.Id ?? "",
                ShipRef = character.ShipRef ?? "",
                DurUpdatedTime = character.DurUpdatedTime ?? "",
                ExploreCompletionTime = character.ExpCompletionTime ?? "",
                ShipPos = character.ShipPos,
                DurValue = character.Durability,
                ExploreDestination = character.ExpDestination,
                GearArms = (uint)character.GearArmsType,
                GearBody = (uint)character.GearBodyType,
                GearLegs = (uint)character.GearLegsType,
                EquipInfoNum = (ushort)equips.Count,
            },
            EquipInfo = equips,
        };
    }
}
