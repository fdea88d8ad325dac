/*
 * Puts items on units and takes them off, by changing the EquipInfo list of a unit in the
 * Barracks. Equip builds a new list, checks the item against it, and stores it only when all
 * checks have passed. IsFitting lets a technique into SKILL0 or SKILL1 if that slot is valid for
 * the unit, and other items only into the slot named by their Parts.
 */
using OVMod.Data;
using OVMod.Instance;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Units;

namespace OVMod.Server.Api.Items;

public static class EquipRequests
{
    [Request<ANS_UPDATEEQUIP>(EHttpVer.PUT, HttpNetworkManager.Cmd_Equip)]
    public static byte[] Equip(Call call)
    {
        var request = call.Read<REQ_UPDATEEQUIP>();
        var barracks = call.My<Barracks>();
        var bag = call.My<Bag>();
        var at = barracks.At(request.UnitIdx);
        var unit = barracks.Units[at];
        var item = ItemTable.Instance.Find(bag.Items[bag.At(request.ItemIdx)].ItemRefId);
        // An item that is already worn has to be taken off first, even to change its slot.
        Refusal.Unless(item is not null && !barracks.IsWorn(request.ItemIdx));

        // FindAll makes a new list, so a refusal below leaves the unit unchanged. It also leaves
        // out what is in the requested slot, so the new item replaces that one and its set no
        // longer counts.
        var worn = (unit.EquipInfo ?? []).FindAll(e => e.Slot != request.Slot);
        var groups = worn.Select(e => ItemTable.Instance.Find(bag.Items.Find(i => i.Idx == e.EquipId).ItemRefId)?.SetId);
        // A unit cannot wear two items of the same set; items with an empty SetId are free of this
        // rule.
        Refusal.Unless(IsFitting(item!, Instance.Character.Create(unit), request.Slot) && (item!.SetId.Length == 0 || !groups.Contains(item.SetId)));
        worn.Add(new EQUIP_INFO { Slot = request.Slot, EquipId = request.ItemIdx });
        barracks.Units[at] = unit with { EquipInfo = worn };
        return Answer.Of(new ANS_UPDATEEQUIP { UnitIdx = request.UnitIdx, ItemIdx = request.ItemIdx, Slot = request.Slot });
    }

    [Request<ANS_UPDATEEQUIP>(EHttpVer.DELETE, HttpNetworkManager.Cmd_Equip)]
    public static byte[] Unequip(Call call)
    {
        var request = call.Read<REQ_UPDATEEQUIP>();
        var barracks = call.My<Barracks>();
        var worn = barracks.Units[barracks.At(request.UnitIdx)].EquipInfo ?? [];
        // Removes from the unit's own list, so nothing has to be stored back. Slot and item must
        // both match; a unit without a list removes nothing and is refused.
        Refusal.Unless(worn.RemoveAll(e => e.Slot == request.Slot && e.EquipId == request.ItemIdx) > 0);
        return Answer.Of(new ANS_UPDATEEQUIP { UnitIdx = request.UnitIdx, ItemIdx = request.ItemIdx, Slot = request.Slot });
    }

    /// <summary>True when the unit can wear the item, and in this slot.</summary>
    public static bool IsFitting(Data.Item item, Instance.Character unit, string slot) => unit.WhyNotWearable(item) is null
        && (item.Parts == "TECHNIQUE" ? slot is "SKILL0" or "SKILL1" && unit.IsValidTechSlot(slot) : slot == item.Parts);
}
