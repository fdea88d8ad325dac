/*
 * Creates units from recipes, raises them, and turns them into coins or materials. Combine,
 * Upgrade and Promote check the request against the tables and pay a Bill before they change
 * anything, and their answers carry the points and items that Pay returns. Sell and Disassemble
 * work the other way round: DismissAll removes the units and hands back their table rows, from
 * which the proceeds are worked out and put into the same Delivery.
 */
using OVMod.Data;
using OVMod.Server.Api.Items;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Units;

/// <summary>Requests that build, improve, sell or disassemble units.</summary>
public static class UnitRequests
{
    [Request<ANS_UNITCOMBINE>(EHttpVer.POST, HttpNetworkManager.Cmd_UnitCombine)]
    public static byte[] Combine(Call call)
    {
        var recipe = CombinationTable.Instance.Find(call.Read<REQ_UNITCOMBINE>().CombinRefId);
        // A recipe has the same Id as the unit that it makes, so the character row is looked up
        // with it. Both are checked before Pay, so that nothing is spent on a unit that cannot be
        // given.
        Refusal.Unless(recipe is not null && CharacterTable.Instance.Find(recipe.Id) is not null);
        var (points, used) = new Bill().Add(recipe!).Pay(call);
        var delivery = new Delivery(call);
        delivery.GiveChosen(recipe!.Id, 1);
        return Answer.Of(default(ANS_UNITCOMBINE), points, used, delivery.Units);
    }

    [Request<ANS_UNITUPGRADE>(EHttpVer.POST, HttpNetworkManager.Cmd_UpgradeUnit)]
    public static byte[] Upgrade(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_UPGRADE");
        var request = call.Read<REQ_UNITUPGRADE>();
        var barracks = call.My<Barracks>();
        var at = barracks.At(request.UnitId);
        var unit = barracks.Units[at].UnitInfo;
        // Steps gets the present and the requested upgrade, and returns the bill together with the
        // reference that is stored beside the new value.
        var (bill, reference) = ItemGrowthRequests.Steps(UnitRules.Row(unit).UpgradeRef, unit.Upgrade, request.Upgrade);
        var (points, used) = bill.Pay(call);
        barracks.Set(at, unit with { Upgrade = request.Upgrade, UpgradeRefId = reference });
        return Answer.Of(new ANS_UNITUPGRADE { UnitId = unit.Idx, Upgrade = request.Upgrade, UpgradeRef = reference }, points, used);
    }

    [Request<ANS_UNITPROMOTE>(EHttpVer.POST, HttpNetworkManager.Cmd_PromoteUnit)]
    public static byte[] Promote(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_PROMOTE");
        var barracks = call.My<Barracks>();
        var at = barracks.At(call.Read<REQ_UNITPROMOTE>().UnitId);
        var unit = barracks.Units[at].UnitInfo;
        var recipe = PromotionTable.Instance.Find(UnitRules.Row(unit).PromotionRef);
        // Both limits are inclusive: with RequireLevel 30 and RequireUpgrade 5, a unit at level 30
        // with upgrade 5 passes, and one at level 29 does not.
        Refusal.Unless(recipe is not null && unit.Lev >= recipe.RequireLevel && unit.Upgrade >= recipe.RequireUpgrade);
        Refusal.Unless(CharacterTable.Instance.Find(recipe!.Result) is not null);
        var (points, used) = new Bill().Add(recipe).Pay(call);
        // The unit keeps its Idx, level and other fields, and only its table row changes. The
        // upgrade starts again at 0, with no reference.
        barracks.Set(at, unit with { UnitRefId = recipe.Result, Upgrade = 0, UpgradeRefId = "" });
        return Answer.Of(new ANS_UNITPROMOTE { UnitId = unit.Idx, UnitRefId = recipe.Result }, points, used);
    }

    [Request<ANS_UNITSELL>(EHttpVer.POST, HttpNetworkManager.Cmd_SellUnit)]
    public static byte[] Sell(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_UNIT_SELL");
        var delivery = new Delivery(call);
        var price = DismissAll(call, delivery, call.Read<REQ_UNITSELL>().UseUnitInfoNum).Sum(row => (long)row.SellPrice);
        // The prices are added as long values and then limited to what a uint holds. Three units
        // at 1,500,000,000 make 4,500,000,000, which becomes 4,294,967,295 instead of wrapping
        // round to a small sum.
        delivery.Give(Configure.GAME_POINTS, (uint)Math.Clamp(price, 0, uint.MaxValue));
        return Answer.Of(default(ANS_UNITSELL), delivery.Points, delivery.Units);
    }

    [Request<ANS_UNITDISASSEMBLE>(EHttpVer.POST, HttpNetworkManager.Cmd_DisassembleUnit)]
    public static byte[] Disassemble(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_DISASSEMBLE");
        var delivery = new Delivery(call);
        // The list is complete before the loop begins, so all the units are dismissed before the
        // first one yields its results.
        foreach (var row in DismissAll(call, delivery, call.Read<REQ_UNITDISASSEMBLE>().UseUnitInfoNum))
            ItemRequests.TakeApart(delivery, row.DisassembleResults, (ulong)row.DisassembleCost, 1);
        return Answer.Of(default(ANS_UNITDISASSEMBLE), delivery.Lists);
    }

    /// <summary>
    /// Removes the listed units and returns their rows in the order of the request. Each row is
    /// read before Dismiss, while the unit can still be found, and the position is looked up anew
    /// for each entry, so none is kept across a dismissal. A request without entries is refused.
    /// </summary>
    private static List<Character> DismissAll(Call call, Delivery delivery, int count)
    {
        var rows = new List<Character>();
        foreach (var entry in call.ReadList<USEUNIT_INFO>(count))
        {
            var barracks = call.My<Barracks>();
            rows.Add(UnitRules.Row(barracks.Units[barracks.At(entry.UnitIdx)].UnitInfo));
            delivery.Dismiss(entry.UnitIdx);
        }

        Refusal.Unless(rows.Count > 0);
        return rows;
    }
}
