/*
 * Takes items out of the player's Bag and gives something for them. Sell and Disassemble share
 * TakeAll, which takes the full amounts in the request; UseExp, UseRepair and Use share UseUp,
 * which stops when the needed effect is reached. A Delivery gathers what is taken and given, for
 * the answer. Use and UsePoint only pay for a revival and require a sortie with a stage.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Stages;
using OVMod.Server.Api.Units;

namespace OVMod.Server.Api.Items;

/// <summary>Requests that sell, disassemble, open or use items.</summary>
public static class ItemRequests
{
    [Request<ANS_ITEMSELL>(EHttpVer.POST, HttpNetworkManager.Cmd_SellItem)]
    public static byte[] Sell(Call call)
    {
        var delivery = new Delivery(call);
        // Wider than the prices, because a sale can pass the range of uint: 1,000 pieces at
        // 5,000,000 make 5,000,000,000.
        var price = 0ul;
        foreach (var (item, amount) in TakeAll(call, delivery, call.Read<REQ_ITEMSELL>().UseItemInfoNum))
            price += (ulong)item.SellPrice * amount;
        // A sale worth more than uint.MaxValue pays just that much.
        delivery.Give(Configure.GAME_POINTS, (uint)Math.Min(price, uint.MaxValue));
        return Answer.Of(default(ANS_ITEMSELL), delivery.Points, delivery.Items);
    }

    [Request<ANS_ITEMDISASSEMBLE>(EHttpVer.POST, HttpNetworkManager.Cmd_DisassembleItem)]
    public static byte[] Disassemble(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_DISASSEMBLE");
        var delivery = new Delivery(call);
        // Each entry is paid for and drawn separately. The cost is multiplied as ulong, so that
        // TakeApart sees the true sum and can refuse it.
        foreach (var (item, amount) in TakeAll(call, delivery, call.Read<REQ_ITEMDISASSEMBLE>().UseItemInfoNum))
            TakeApart(delivery, item.DisassembleResults, (ulong)item.DisassembleCost * amount, amount);
        return Answer.Of(default(ANS_ITEMDISASSEMBLE), delivery.Lists);
    }

    /// <summary>Takes the price of disassembling and draws the materials for each piece.</summary>
    public static void TakeApart(Delivery delivery, IReadOnlyList<string>? results, ulong cost, uint amount)
    {
        // The cost has to fit the cast to uint in the next line, and the limit on the amount
        // bounds the number of draws below.
        Refusal.Unless(results is { Count: > 0 } && cost <= uint.MaxValue && amount <= 10_000);
        delivery.Pay(EPOINT_TYPE.GAME_POINTS, (uint)cost);
        // Ids without a row in the table add no materials.
        var elements = results!.SelectMany(id => DisassembleTable.Instance.Find(id)?.ResultList ?? []).ToList();
        foreach (var element in elements)
        {
            var sum = 0u;
            // Draws for each piece instead of multiplying one draw: with Min 1, Max 3 and 4 pieces
            // the sum lies between 4 and 12. Next excludes its upper bound, hence the + 1.
            for (var i = 0; i < amount; i++)
                sum += (uint)Dice.Now.Next((int)element.Min, (int)element.Max + 1);
            delivery.Give(element.ItemId, sum);
        }
    }

    private static List<(Item Item, uint Amount)> TakeAll(Call call, Delivery delivery, int count)
    {
        var taken = new List<(Item, uint)>();
        foreach (var entry in call.ReadList<USEITEM_INFO>(count))
        {
            var bag = call.My<Bag>();
            // Read before the item is taken, since its entry may then be gone from the bag.
            var item = ItemTable.Instance.Find(bag.Items[bag.At(entry.Idx)].ItemRefId);
            Refusal.Unless(item is not null);
            delivery.Take(entry.Idx, entry.Amount);
            taken.Add((item!, entry.Amount));
        }

        // An empty request is refused instead of answered with nothing.
        Refusal.Unless(taken.Count > 0);
        return taken;
    }

    /// <summary>Opens one package. The player chooses the content of some packages; that of the others is in "packages.json".</summary>
    [Request<ANS_ITEMPACKAGE>(EHttpVer.POST, HttpNetworkManager.Cmd_Packageitem)]
    public static byte[] Open(Call call)
    {
        var request = call.Read<REQ_ITEMPACKAGE>();
        var bag = call.My<Bag>();
        // Kept before Take, because the content is looked up by this id after the package has been
        // used.
        var package = bag.Items[bag.At(request.ItemId)].ItemRefId;
        var delivery = new Delivery(call);
        delivery.Take(request.ItemId, 1);
        if (PackageSelectionTable.Instance.FindPack(package) is { } selection)
        {
            // The request only names the article; the count comes from the table. An article that
            // is not in the selection is refused.
            var choice = selection.ResultList.FirstOrDefault(e => e.Article == request.SelectRefId);
            Refusal.Unless(choice is not null);
            delivery.GiveChosen(choice!.Article, choice.Count);
        }
        else
        {
            var contents = Package.Find(package);
            Refusal.Unless(contents is not null);
            foreach (var (article, amount) in contents!.Open())
                delivery.Give(article, amount);
        }

        return Answer.Of(new ANS_ITEMPACKAGE { Lev = delivery.Lev, Exp = delivery.Exp }, delivery.Lists);
    }

    [Request<ANS_ITEMUSEEXP>(EHttpVer.POST, HttpNetworkManager.Cmd_UseExpItem)]
    public static byte[] UseExp(Call call)
    {
        var request = call.Read<REQ_ITEMUSEEXP>();
        var barracks = call.My<Barracks>();
        var at = barracks.At(request.UnitId);
        var unit = barracks.Units[at].UnitInfo;
        var row = UnitRules.Row(unit);
        // Refuses units that cannot gain anything, so no kit is used up for them, and what is
        // missing in the next line is above zero.
        Refusal.Unless(!row.IsNoLevel && unit.Exp < row.MaxExp);
        var (value, used) = UseUp(call, request.UseItemInfoNum, "EXPKIT", row.MaxExp - unit.Exp);
        // The assignment inside the call keeps the new values in unit as well, for the answer.
        barracks.Set(at, unit = UnitRules.Learn(unit, value, call.Now));
        return Answer.Of(new ANS_ITEMUSEEXP { UnitIdx = unit.Idx, Level = unit.Lev, Exp = unit.Exp }, used);
    }

    [Request<ANS_ITEMUSEREPAIR>(EHttpVer.POST, HttpNetworkManager.Cmd_UseRepairItem)]
    public static byte[] UseRepair(Call call)
    {
        var request = call.Read<REQ_ITEMUSEREPAIR>();
        var barracks = call.My<Barracks>();
        var at = barracks.At(request.UnitId);
        var unit = barracks.Units[at].UnitInfo;
        var most = UnitRules.MostDurability(unit);
        // The durability as it is at the time of the call, which can differ from the stored
        // DurValue.
        var current = UnitRules.Durability(call, barracks.Units[at]);
        Refusal.Unless(current < most);
        var (value, used) = UseUp(call, request.UseItemInfoNum, "REPKIT", most - current);
        // The last kit may give more than is missing, so the sum is capped: 70 of 100 and kits
        // worth 50 give 100.
        barracks.Set(at, unit = UnitRules.Rest(unit, (uint)Math.Min(most, current + value), call.Now));
        return Answer.Of(new ANS_ITEMUSEREPAIR { UnitIdx = unit.Idx, DurValue = unit.DurValue, DurUpdatedTime = unit.DurUpdatedTime }, used);
    }

    /// <summary>Uses up an item for a revival, which the game itself carries out. Refuses other items.</summary>
    [Request<ANS_ITEMUSE>(EHttpVer.POST, HttpNetworkManager.Cmd_UseItem)]
    public static byte[] Use(Call call)
    {
        RequireBattle(call);
        // Gives no needed effect, so the whole amount in the request is used up.
        return Answer.Of(default(ANS_ITEMUSE), UseUp(call, call.Read<REQ_ITEMUSE>().UseItemInfoNum, "REVIVAL").Used);
    }

    /// <summary>Takes the price of a revival, which the game itself carries out. Refuses any other payment.</summary>
    [Request<ANS_POINTUSE>(EHttpVer.POST, HttpNetworkManager.Cmd_UsePoint)]
    public static byte[] UsePoint(Call call)
    {
        var request = call.Read<REQ_POINTUSE>();
        RequireBattle(call);
        // The server works out the price itself, and the request has to name exactly the same
        // value.
        var price = Prices.Revival;
        Refusal.Unless(request.szPointId == Configure.CASH_POINTS && request.Value == price);
        return Answer.Of(default(ANS_POINTUSE), call.My<Wallet>().Pay(EPOINT_TYPE.CASH_POINTS, price));
    }

    private static void RequireBattle(Call call) => Refusal.Unless(call.My<Sortie>().Stage.Length > 0);

    /// <summary>Uses up consumables of one type, as many as are needed for an effect, and returns the sum of their effects.</summary>
    private static (double Value, List<USEITEM_INFO> Used) UseUp(Call call, int count, string type, double needed = double.PositiveInfinity)
    {
        var bag = call.My<Bag>();
        var value = 0.0;
        var used = new Dictionary<string, USEITEM_INFO>();
        foreach (var entry in call.ReadList<USEITEM_INFO>(count))
        {
            var item = ItemTable.Instance.Find(bag.Items[bag.At(entry.Idx)].ItemRefId);
            Refusal.Unless(item?.Type == type);
            // Rounds up to whole pieces: with 250 needed and 100 for each, an entry of 5 gives 3
            // and keeps 2. The value is then 300, and Math.Max turns the -50 still needed into 0
            // for later entries. Without a limit the division stays infinite and the entry's
            // amount decides.
            var amount = (uint)Math.Min(entry.Amount, Math.Ceiling(Math.Max(0, needed - value) / item!.OptionalValue1));
            // Later entries that are not needed stay in the bag. The first entry is not skipped,
            // even with an amount of 0, and goes on to Take.
            if (amount == 0 && used.Count > 0)
                continue;
            value += item.OptionalValue1 * amount;
            // Stored by Idx, so the answer has one record for each stack: that of the last Take.
            used[entry.Idx] = bag.Take(entry.Idx, amount);
        }

        // Stops a request without entries, which would otherwise count as a use that cost nothing.
        Refusal.Unless(used.Count > 0);
        return (value, [.. used.Values]);
    }
}
