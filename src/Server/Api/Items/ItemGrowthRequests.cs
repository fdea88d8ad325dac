/*
 * Improves items for a price: Upgrade raises the step of an item, and Promote turns it into
 * another item. Both check the unlock and the conditions, pay a Bill, and only then write the
 * changed item back to the Bag. Steps adds up the price of several steps and can be called from
 * elsewhere.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Items;

public static class ItemGrowthRequests
{
    /// <summary>Upgrades an item to the requested step. Each step between has its own price.</summary>
    [Request<ANS_ITEMUPGRADE>(EHttpVer.POST, HttpNetworkManager.Cmd_UpgradeItem)]
    public static byte[] Upgrade(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_UPGRADE");
        var request = call.Read<REQ_ITEMUPGRADE>();
        var bag = call.My<Bag>();
        var item = bag.Items[bag.At(request.ItemId)];
        var (bill, reference) = Steps(ItemTable.Instance.Find(item.ItemRefId)?.UpgradeRef, item.Upgrade, request.Upgrade);
        var (points, used) = bill.Pay(call);
        // Looks up the position again, because the payment can use up materials from the same bag.
        bag.Items[bag.At(request.ItemId)] = item with { Upgrade = request.Upgrade, UpgradeRefId = reference };
        return Answer.Of(new ANS_ITEMUPGRADE { ItemId = item.Idx, Upgrade = request.Upgrade, UpgradeRef = reference }, points, used);
    }

    [Request<ANS_ITEMPROMOTE>(EHttpVer.POST, HttpNetworkManager.Cmd_PromoteItem)]
    public static byte[] Promote(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_PROMOTE");
        var id = call.Read<REQ_ITEMPROMOTE>().ItemId;
        var bag = call.My<Bag>();
        var item = bag.Items[bag.At(id)];
        var recipe = PromotionTable.Instance.Find(ItemTable.Instance.Find(item.ItemRefId)?.PromotionRef);
        // The result must exist in the item table too, otherwise the player would pay for an item
        // that no lookup finds.
        Refusal.Unless(recipe is not null && item.Upgrade >= recipe.RequireUpgrade && ItemTable.Instance.Find(recipe.Result) is not null);
        var (points, used) = new Bill().Add(recipe!).Pay(call);
        // The item keeps its Idx but starts again at step 0, without the stats reference of the
        // old upgrade.
        bag.Items[bag.At(id)] = item with { ItemRefId = recipe!.Result, Upgrade = 0, UpgradeRefId = "" };
        return Answer.Of(new ANS_ITEMPROMOTE { ItemId = id, ItemRefId = recipe.Result }, points, used);
    }

    /// <summary>The total price of the steps, and the id of the stats after the last one.</summary>
    public static (Bill Bill, string Reference) Steps(string? upgradeRef, uint from, uint to)
    {
        // As the target is above the present step, the loop runs at least once and the reference
        // is always set.
        Refusal.Unless(!string.IsNullOrEmpty(upgradeRef) && to > from && to <= UpgradeTable.Instance.MaxUpgradeStep(upgradeRef));
        var bill = new Bill();
        var reference = "";
        // The row of a step holds the price of leaving it: from 2 to 5 this bills rows 2, 3 and 4,
        // and the reference is the Result of row 4.
        for (var step = from; step < to; step++)
        {
            var row = UpgradeTable.Instance.Find(upgradeRef!, step)!;
            bill.Add(row);
            reference = row.Result;
        }

        return (bill, reference);
    }
}
