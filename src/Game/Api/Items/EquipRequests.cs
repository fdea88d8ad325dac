/*
 * Equips items on characters and takes them off by way of the server. Each Req method refuses what
 * it can judge locally, then gives Ask a function that fills the request record and the handler
 * for the answer. Both directions share one command and one record, so the verb tells them apart:
 * PUT equips, DELETE takes off. The local model changes only in the Ans handlers, by the ids in
 * the answer, and TellEquipment then announces it.
 */
using HttpRecvData;
using OVMod.Instance;
using OVMod.UI;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const string Cmd_Equip = "equip";

    public bool ReqItemEquip(Character unit, Item item, string Slot, ReceiveCallback? ReceiveCall)
    {
        // A worn item is refused before the unit is asked at all; otherwise a null from
        // WhyNotWearable means that nothing stands against it.
        if ((item.IsEquipped ? "ALREADY_EQUIPPED" : unit.WhyNotWearable(item.Reference)) is { } refusal)
        {
            DialogManager.Message(refusal);
            return false;
        }
        return Ask(EHttpVer.PUT, Cmd_Equip, (idx, token) => new REQ_UPDATEEQUIP
        {
            UserIdx = idx,
            szToken = token,
            UnitIdx = unit.Id,
            ItemIdx = item.Id,
            Slot = Slot,
        }, AnsItemEquip, ReceiveCall);
    }

    public bool ReqItemUnEquip(Item item, ReceiveCallback? ReceiveCall)
    {
        // Unit and slot come from the item itself. An item that nobody wears gives false without a
        // message to the player.
        if (item.Wearer is not { } wearer || item.EquippedSlot is not { } slot)
            return false;
        return Ask(EHttpVer.DELETE, Cmd_Equip, (idx, token) => new REQ_UPDATEEQUIP
        {
            UserIdx = idx,
            szToken = token,
            UnitIdx = wearer.Id,
            ItemIdx = item.Id,
            Slot = slot,
        }, AnsItemUnEquip, ReceiveCall);
    }

    private static IRecv AnsItemEquip(byte[] data) => Decode(data, (ANS_UPDATEEQUIP ans) =>
    {
        if (Local?.CharacterInventory.Find(ans.UnitIdx) is not { } unit)
            return;
        // Read before the slot changes, because only the step from false to true counts as a
        // completed set; a swap within a filled set does not.
        var wasSetFill = unit.IsSetFill;
        // The slot is emptied before the new item goes in, so the old item is taken off through
        // the unit too.
        if (unit.GetEquippedItem(ans.Slot) is { } old)
            unit.UnequipItem(ans.Slot, old);
        if (Local.Inventory.Find(ans.ItemIdx) is { } item)
        {
            unit.EquipItem(ans.Slot, item);
            AchievementManager.Counters?.ITEM_EQUIP(item);
            AchievementManager.Counters?.ITEM_EQUIP_WITH_ICON(item);
            if (unit.IsSetFill && !wasSetFill)
                AchievementManager.Counters?.CHARACTER_SET_COLLECT(unit);
        }
        TellEquipment();
    });

    private static IRecv AnsItemUnEquip(byte[] data) => Decode(data, (ANS_UPDATEEQUIP ans) =>
    {
        if (Local?.CharacterInventory.Find(ans.UnitIdx) is not { } unit || Local.Inventory.Find(ans.ItemIdx) is not { } item)
            return;
        unit.UnequipItem(ans.Slot, item);
        TellEquipment();
    });

    private static void TellEquipment()
    {
        Bus.Send(Message.UPDATE_ITEM_LIST);
        Bus.Send(Message.UPDATE_CHARACTER_EQUIPMENTS);
    }
}
