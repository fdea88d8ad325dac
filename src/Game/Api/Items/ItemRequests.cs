/*
 * Sells, disassembles, opens and uses items, and spends points. Requests about a list go through
 * AskFor, whose builder also gets the count for the record; those about one item or one kind of
 * point go through Ask. Selling differs in that it waits for the player's consent. Answers that
 * bring a reward or sale proceeds end in Granted with the return code, while plain use ends in
 * Apply, or in UnitItemsUsed when a unit was changed as well.
 */
using HttpRecvData;
using OVMod.UI;

namespace OVMod.Network;

// Selling, disassembling, opening and using items, and spending points.
public partial class HttpNetworkManager
{
    public const string Cmd_DisassembleItem = "disassembleitem";
    public const string Cmd_SellItem = "sellitem";
    public const string Cmd_Packageitem = "packageitem";
    public const string Cmd_UseExpItem = "useexpitem";
    public const string Cmd_UseRepairItem = "userepairitem";
    public const string Cmd_UseItem = "useitem";
    public const string Cmd_UsePoint = "usepoint";

    public bool ReqItemDisassemble(List<USEITEM_INFO>? ItemList, ReceiveCallback? ReceiveCall) => AskFor(EHttpVer.POST, Cmd_DisassembleItem, ItemList,
        (idx, token, count) => new REQ_ITEMDISASSEMBLE { UserIdx = idx, szToken = token, UseItemInfoNum = count }, AnsItemDisassemble, ReceiveCall);

    /// <summary>Asks the player first, and sends the request after a yes. Returns false when the player was not asked.</summary>
    public bool ReqItemSell(List<USEITEM_INFO>? ItemList, ReceiveCallback? ReceiveCall)
    {
        // Null and an empty list both fail this pattern, so the player is never asked about
        // nothing.
        if (ItemList is not { Count: > 0 })
            return false;
        // A single equipped entry refuses the whole list. An entry that is not in the inventory
        // passes here and adds 0 to the price.
        foreach (var entry in ItemList)
        {
            if (Local?.Inventory.Find(entry.Idx) is { IsEquipped: true })
            {
                DialogManager.Message("CAN_NOT_SELL_EQUIPPED_ITEM");
                return false;
            }
        }
        // The price is worked out now, but the request is built only after the yes. The lambda
        // holds the caller's list itself, not a copy, so the list must stay unchanged while the
        // question is open. What AskFor returns then does not reach the caller.
        DialogManager.OptionalMessageIndirect(LossQuestion.ToSell(ItemList, CalculateItemSellingCost(ItemList)), () => AskFor(EHttpVer.POST, Cmd_SellItem, ItemList,
            (idx, token, count) => new REQ_ITEMSELL { UserIdx = idx, szToken = token, UseItemInfoNum = count }, AnsItemSell, ReceiveCall));
        return true;
    }

    /// <summary>What the items sell for, in 64 bits because large stacks overflow 32.</summary>
    public static long CalculateItemSellingCost(List<USEITEM_INFO> ItemList) =>
        ItemList.Sum(static entry => (long)(Local?.Inventory.Find(entry.Idx)?.Reference?.SellPrice ?? 0) * entry.Amount);

    /// <summary>
    /// Shares command, record and handler with the selecting variant, so a change there reaches
    /// both.
    /// </summary>
    public bool ReqItemPackage(Instance.Item item, ReceiveCallback? ReceiveCall) => ReqItemPackage_Select(item, "", ReceiveCall);

    /// <summary>Opens a package from which the player has chosen one article.</summary>
    public bool ReqItemPackage_Select(Instance.Item item, string SelectRefId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Packageitem,
        (idx, token) => new REQ_ITEMPACKAGE { UserIdx = idx, szToken = token, ItemId = item.Id, SelectRefId = SelectRefId },
        AnsItemPackage, ReceiveCall);

    /// <summary>Uses experience items on a unit.</summary>
    public bool ReqItemUseEXP(Instance.Character unit, List<USEITEM_INFO>? ItemList, ReceiveCallback? ReceiveCall) => AskFor(EHttpVer.POST, Cmd_UseExpItem, ItemList,
        (idx, token, count) => new REQ_ITEMUSEEXP { UserIdx = idx, szToken = token, UnitId = unit.Id, UseItemInfoNum = count }, AnsItemUseEXP, ReceiveCall);

    public bool ReqItemUseRepair(Instance.Character unit, List<USEITEM_INFO>? ItemList, ReceiveCallback? ReceiveCall) => AskFor(EHttpVer.POST, Cmd_UseRepairItem, ItemList,
        (idx, token, count) => new REQ_ITEMUSEREPAIR { UserIdx = idx, szToken = token, UnitId = unit.Id, UseItemInfoNum = count }, AnsItemUseRepair, ReceiveCall);

    public bool ReqItemUse(List<USEITEM_INFO>? ItemList, ReceiveCallback? ReceiveCall) => AskFor(EHttpVer.POST, Cmd_UseItem, ItemList,
        (idx, token, count) => new REQ_ITEMUSE { UserIdx = idx, szToken = token, UseItemInfoNum = count }, AnsItemUse, ReceiveCall);

    public bool ReqPointUse(EPOINT_TYPE type, uint Value, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_UsePoint,
        (idx, token) => new REQ_POINTUSE { UserIdx = idx, szToken = token, szPointId = type.ToString(), Value = Value },
        AnsPointUse, ReceiveCall);

    private static IRecv AnsItemDisassemble(byte[] data) => Decode(data, (ANS_ITEMDISASSEMBLE ans, SAsset reward) =>
    {
        // Info.Amount is what remains of a stack, so only a stack that shrinks was taken apart:
        // with 5 held and 2 in the answer it counts, with 7 it is a gain and does not. This must
        // run before Granted, as it needs the counts from before the reward is booked. One call is
        // made for each stack, whatever the number of pieces.
        foreach (var info in reward.SetItemInfo!)
            if (Local?.Inventory.Find(info.Idx) is { } item && info.Amount < item.Count)
                AchievementManager.Counters?.ITEM_DISASSEMBLE(item);
        return Granted(ans.Rtn, reward);
    });

    /// <summary>
    /// A sale yields only points and changed items. They are wrapped in an SAsset whose other parts
    /// are zero or null, so that sales can end in Granted like the other rewards.
    /// </summary>
    private static IRecv AnsItemSell(byte[] data) => Decode(data, (ANS_ITEMSELL ans, List<POINT_INFO> points, List<ITEM_INFO> items) =>
        Granted(ans.Rtn, SAsset.Create(0, 0, null, points, items, null, null)));

    private static IRecv AnsItemPackage(byte[] data) => Decode(data, (ANS_ITEMPACKAGE ans, SAsset reward) => Granted(ans.Rtn, reward));

    private static IRecv AnsItemUseEXP(byte[] data) => Decode(data, (ANS_ITEMUSEEXP ans, List<USEITEM_INFO> used) =>
    {
        // A unit that is not found is passed over, yet the used items are still booked below.
        Local?.CharacterInventory.Find(ans.UnitIdx)?.SetLevelInfo(ans.Level, ans.Exp);
        UnitItemsUsed(used);
    });

    private static IRecv AnsItemUseRepair(byte[] data) => Decode(data, (ANS_ITEMUSEREPAIR ans, List<USEITEM_INFO> used) =>
    {
        // The repair counts as an achievement only when the unit is found, and after its
        // durability is set.
        if (Local?.CharacterInventory.Find(ans.UnitIdx) is { } unit)
        {
            unit.SetDurability(ans.DurValue, ans.DurUpdatedTime);
            AchievementManager.Counters?.CHARACTER_REPAIR(unit);
        }
        UnitItemsUsed(used);
    });

    /// <summary>
    /// Common end for items used on a unit. Beyond the item update it adds the character status
    /// message to the same group, because level or durability has changed too; callers therefore
    /// change the unit first.
    /// </summary>
    private static void UnitItemsUsed(List<USEITEM_INFO> used) => InGroup((player, group) =>
    {
        player.UpdateItems(used, group);
        group.Add(Message.UPDATE_CHARACTER_STATUS);
    });

    /// <summary>
    /// Nothing in the record itself is needed, only the list beside it. Apply takes points first,
    /// hence the empty list.
    /// </summary>
    private static IRecv AnsItemUse(byte[] data) => Decode(data, (ANS_ITEMUSE _, List<USEITEM_INFO> used) => Apply([], used));

    private static IRecv AnsPointUse(byte[] data) => Decode(data, (ANS_POINTUSE _, List<POINT_INFO> points) => Apply(points));
}
