/*
 * Buys everything a rich account can, and checks each balance against the price that the client's
 * own tables and formulas give. Each shop method prepares one purchase and returns it as a Deal,
 * or null when nothing suits; the main test reads the balances, sends the request and compares.
 * The shops share one account and run in turns, so what one spends or gains changes what the next
 * finds. Two further tests cover the rising price of room and the free end of a finished ship.
 */
using Common;
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.Network;
using OVMod.SubSystem;
using PacketDataDef;

namespace OVMod.Tests.Server;

/// <summary>Compares the prices that the game shows with those that the server takes.</summary>
public sealed class PriceTests : IDisposable
{
    /// <summary>A purchase: its name, its price by currency or kind of item, and its request.</summary>
    private sealed record Deal(string What, Dictionary<string, long> Price, Func<ReceiveCallback, bool> Request);

    private readonly GameClient m_game = new();
    /// <summary>
    /// Levels finished so far by research id. Study raises the count when it prepares the early
    /// finish, not when it starts a research.
    /// </summary>
    private readonly Dictionary<string, uint> m_studied = [];
    /// <summary>
    /// The research that the last call of Study started, or null when the next call is to start
    /// one.
    /// </summary>
    private OVMod.Data.Research? m_study;
    /// <summary>
    /// Counts the calls of Bargain, which restocks the market on every fifth.
    /// </summary>
    private int m_visits;

    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    private HttpNetworkManager Http => m_game.Http;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void The_price_shown_is_the_price_taken()
    {
        m_game.Control("seed?key=rich");
        m_game.Login("spender");
        GameClient.Succeed(Http.ReqPlayerInfo);
        // The fixed seed repeats the same sequence of draws in each run.
        var random = new Random(7);
        Func<Random, Deal?>[] shops =
        [
            UpgradeItem, UpgradeUnit, PromoteItem, PromoteUnit, TakeApart, Sell, Paint, Study, Buy, Bargain, NewOpponent, UpgradeShip,
            UpgradeModule, Decorate, NewMakes, NewMissions, Revive,
        ];
        var done = new SortedSet<string>();
        // Ten rounds over 17 shops make 170 turns. Shops with two stages, such as Study, need
        // several rounds to show both.
        for (var i = 0; i < 10 * shops.Length; i++)
        {
            if (shops[i % shops.Length](random) is not { } deal)
                continue;
            // The balances are read only after the shop method has returned, because some methods
            // spend while they prepare, as PromoteItem does with its upgrade. Only the ids in the
            // price are watched.
            var before = deal.Price.Keys.ToDictionary(id => id, Balance);
            var answer = GameClient.Ask(deal.Request);
            // The black market's offers are random and may fill the inventory. A refusal for that reason must cost nothing.
            if (answer.Code == HttpNetworkManager.OVERFLOW_INVEN)
            {
                Assert.All(before, held => Assert.Equal(held.Value, Balance(held.Key)));
                continue;
            }
            Assert.True(answer.isSuccess, $"{deal.What}: {answer.Code}");
            // A negative price is a gain: with 500 coins before and a price of -80, the balance
            // must be 580.
            Assert.All(deal.Price, cost => Assert.Equal((deal.What, cost.Key, before[cost.Key] - cost.Value), (deal.What, cost.Key, Balance(cost.Key))));
            done.Add(deal.What.Split(' ')[0]);
        }

        AccountAudit.MustAgree(Http, "a day of shopping");
        // Deals are counted by the first word of their name. Four shops have two such words (study
        // and impatience, bargain and restocking, refit and rush, module and hurry), so 17 shops
        // give 21 words.
        Assert.True(done.Count == shops.Length + 4, "Sold were only: " + string.Join(", ", done));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void More_room_costs_what_is_shown_and_each_time_more(bool isInventory)
    {
        m_game.Control("seed?key=middle");
        m_game.Login("hoarder");
        GameClient.Succeed(Http.ReqPlayerInfo);
        // The loop has no end condition of its own: it stops when the next price exceeds the
        // crystals left, which the demand for a higher price each time makes certain.
        for (long last = 0, paid; ; last = paid)
        {
            var (before, crystals) = (Capacity(), Player.CashPoints);
            var (after, price) = Prices.MoreRoom(isInventory, before);
            if (price > crystals)
                break;
            GameClient.Succeed(done => Http.ReqExpansionInven(isInventory, done));
            paid = crystals - Player.CashPoints;
            Assert.Equal((after, price), (Capacity(), (uint)paid));
            Assert.True(paid > last);
        }
        // The loop left without asking for the room that is too dear, so this request is the one
        // that must be refused.
        Assert.False(GameClient.Ask(done => Http.ReqExpansionInven(isInventory, done)).isSuccess);
        AccountAudit.MustAgree(Http, "buying room");

        // Reads the live player at each call, so the same expression gives the room before and
        // after the purchase.
        uint Capacity() => isInventory ? Player.ItemInvenSize : Player.CharInvenSize;
    }

    /// <summary>The game's clock may be up to 3 seconds ahead of the server's.</summary>
    [Fact]
    public void A_finished_ship_is_free_as_soon_as_the_game_shows_its_end()
    {
        const string ship = "SHIP_KITTIWAKE_REFIT";
        m_game.Control("seed?key=middle");
        m_game.Login("shipwright");
        GameClient.Succeed(Http.ReqPlayerInfo);
        GameClient.Succeed(done => Http.ReqShipBuildStart(ship, done));
        // Stops two seconds short of the end, within the tolerance: for a BuildTime of 10 the
        // clock moves by 598 seconds.
        m_game.Control($"clock?code={(60 * ShipTable.Instance.Find(ship)!.BuildTime) - 2}");
        var crystals = Player.CashPoints;
        GameClient.Succeed(done => Http.ReqShipBuildEnd(ship, done));
        Assert.Equal(crystals, Player.CashPoints);
    }

    /// <summary>
    /// An id that names an EPOINT_TYPE is a currency, of which CASH_POINTS has its own property.
    /// Any other id is a kind of item, counted over all its stacks; a kind that the player lacks
    /// gives 0.
    /// </summary>
    private static long Balance(string id) => Enum.TryParse<EPOINT_TYPE>(id, out var type)
        ? type == EPOINT_TYPE.CASH_POINTS ? Player.CashPoints : Player.GetAsset(type)
        : Player.Inventory.GetList().Where(item => item.RefId == id).Sum(item => item.Count);

    /// <summary>
    /// Returns null for an empty sequence, which the shops use to skip their turn. The list is
    /// built once, so the count and the pick agree.
    /// </summary>
    private static T? Any<T>(IEnumerable<T> all, Random random)
        where T : class => all.ToList() is { Count: > 0 } list ? list[random.Next(list.Count)] : null;

    /// <summary>
    /// Adds up materials and costs by id, with the cost filed under the name of its currency. Two
    /// recipes with 2 and 3 of one part and costs of 100 and 200 coins give 5 parts and 300 coins.
    /// </summary>
    private static Dictionary<string, long> Sum(IEnumerable<Reproduce> recipes)
    {
        var sum = new Dictionary<string, long>();
        foreach (var recipe in recipes)
            foreach (var (id, count) in recipe.MaterialList.Select(part => (part.id, part.count)).Append((recipe.Currency.ToString(), recipe.Cost)))
                sum[id] = sum.GetValueOrDefault(id) + count;
        return sum;
    }

    /// <summary>
    /// A recipe is found under the step that it starts from. From step 2 to step 5 the range is 2,
    /// 3, 4, and the recipe of step 5 is not paid.
    /// </summary>
    private static Dictionary<string, long> Steps(Refered thing, uint to) =>
        Sum(Enumerable.Range((int)thing.Upgrade, (int)(to - thing.Upgrade)).Select(step => UpgradeTable.Instance.Find(thing, (uint)step)!));

    private Deal? UpgradeItem(Random random)
    {
        if (Any(Player.Inventory.GetList().Where(item => item.IsUpgradable), random) is not { } item)
            return null;
        // The upper bound of Next is exclusive, hence the second + 1: an item at step 3 of 10 gets
        // a target from 4 to 10.
        var to = (uint)random.Next((int)item.Upgrade + 1, (int)item.MaxUpgradeStep + 1);
        return new($"upgrade of {item.RefId} to {to}", Steps(item, to), done => Http.ReqItemUpgrade(item, to, done));
    }

    private Deal? UpgradeUnit(Random random)
    {
        if (Any(Player.CharacterInventory.GetList().Where(unit => unit.IsUpgradable), random) is not { } unit)
            return null;
        var to = (uint)random.Next((int)unit.Upgrade + 1, (int)unit.MaxUpgradeStep + 1);
        return new($"training of {unit.RefId} to {to}", Steps(unit, to), done => Http.ReqUnitUpgrade(unit, to, done));
    }

    private Deal? PromoteItem(Random random)
    {
        if (Any(Player.Inventory.GetList().Where(item => item.IsGear && item.Reference!.PromotionRef.Length > 0), random) is not { } item)
            return null;
        // Promotion needs step 10. This upgrade is paid here, before the main test reads the
        // balances, so it does not count towards the promotion's price.
        if (item.Upgrade < 10)
            GameClient.Succeed(done => Http.ReqItemUpgrade(item, 10, done));
        return new($"promotion of {item.RefId}", Sum([PromotionTable.Instance.Find(item.Reference!.PromotionRef)!]), done => Http.ReqItemPromote(item, done));
    }

    private Deal? PromoteUnit(Random random)
    {
        // Takes only units that have no upgrade step left but can still be promoted.
        if (Any(Player.CharacterInventory.GetList().Where(unit => unit.IsUpgradable is false && unit.Reference!.IsPromotable), random) is not { } unit)
            return null;
        // The unit's experience is free here, because only the later price matters.
        var book = Player.Inventory.GetList().Find(item => item.RefId == "EXP_LARGE")!;
        // Uses one book per request until the unit stands at its highest level. The level is read
        // anew each time, so the loop relies on each answer updating the unit.
        while (unit.Level < unit.Reference!.MaxLevel)
            GameClient.Succeed(done => Http.ReqItemUseEXP(unit, [new USEITEM_INFO { Idx = book.Id, ItemRefId = book.RefId, Amount = 1 }], done));
        var recipe = PromotionTable.Instance.Find(unit.Reference.PromotionRef)!;
        // The materials are checked after the training, so a unit passed over here keeps its new
        // level and can be drawn again in a later round.
        if (recipe.MaterialList.Any(part => Balance(part.id) < part.count))
            return null;
        return new($"graduation of {unit.RefId}", Sum([recipe]), done => Http.ReqUnitPromote(unit, done));
    }

    private Deal? TakeApart(Random random)
    {
        if (Any(Player.Inventory.GetList().Where(item => item is { IsEquipped: false, Reference.IsDisassembleType: true }), random) is not { } item)
            return null;
        // The item itself is part of the price, so its count must fall by one. The materials
        // gained are not compared.
        return new($"scrapping {item.RefId}", new() { ["GAME_POINTS"] = item.Reference!.DisassembleCost, [item.RefId] = 1 },
            done => Http.ReqItemDisassemble([new USEITEM_INFO { Idx = item.Id, ItemRefId = item.RefId, Amount = 1 }], done));
    }

    private Deal? Sell(Random random)
    {
        // Takes one to four units, and none that the server would refuse for being in a team or
        // away.
        var units = Player.CharacterInventory.GetList().Where(unit => unit is { IsAssignedTeam: false, IsExploring: false, isShip: false }).Take(random.Next(1, 5)).ToList();
        // The minus turns the proceeds into a negative price, which the main test reads as a gain.
        return new($"sale of {units.Count} units", new() { ["GAME_POINTS"] = -OVMod.Instance.Character.CalculateSellPrice(units) }, done => Http.ReqUnitSell(units, done));
    }

    private Deal? Paint(Random random)
    {
        var unit = Any(Player.CharacterInventory.GetList(), random)!;
        // The unit's present paint is left out, so a unit whose model has no other gives no deal.
        if (Any(CharacterSkinTable.Instance.FindList(unit.Reference!.Implement).Where(paint => paint != unit.Skin), random) is not { } skin)
            return null;
        return new($"paint {skin.Id}", new() { [skin.PaymentType.ToString()] = skin.PaymentValue }, done => Http.ReqSkinChange(unit, skin, done));
    }

    /// <summary>Starts a research. The next call finishes it at once, for a price.</summary>
    private Deal? Study(Random random)
    {
        if (m_study is { } running)
        {
            // Cleared before the request is sent, so the next call starts a new research.
            m_study = null;
            // The time grows with the level being finished: for the second level and a
            // TimePerLevel of 5 it is 2 * 5 * 60 = 600, and the price is taken for 599.
            var left = ++m_studied[running.Id] * running.TimePerLevel * 60;
            return new($"impatience with {running.Id}", new() { ["CASH_POINTS"] = running.CalculateImmLevelUpCost(left - 1, out _) }, done => Http.ReqResearchEnd(running.Id, done));
        }

        var study = m_study = Any(ResearchTable.Instance.GetList(), random)!;
        // TryAdd succeeds only for a research not studied before, which then has level 0.
        // Otherwise the stored count is the level from which the cost is calculated.
        var price = study.CalculateLevelUpCost(m_studied.TryAdd(study.Id, 0) ? 0 : m_studied[study.Id], out var currency);
        return new($"study of {study.Id}", new() { [currency.ToString()] = price }, done => Http.ReqResearchStart(study.Id, done));
    }

    private Deal? Buy(Random random)
    {
        var products = ((SProductListRecv)GameClient.Succeed(Http.ReqProductList)).Info!.ConvertAll(info => new SProduct(info));
        // Leaves out products with a limit that were bought before, and those with a pause between
        // purchases. The list is fetched anew each time, so the counts include earlier turns.
        var product = Any(products.Where(each => each.purchaseMax == 0 || each.purchasedCount == 0).Where(each => each.purchaseInterval == 0), random)!;
        return new($"purchase of {product.productRefId}", new() { [product.paymentType.ToString()] = (long)product.paymentValue }, done => Http.ReqProductPurchase(product, done));
    }

    private Deal? Bargain(Random random)
    {
        var store = Manager.GetSystem<GeneralStore>()!;
        // The list is fetched before an offer is picked. With ten rounds, at least the fifth and
        // tenth visits restock, even while offers remain.
        GameClient.Succeed(Http.ReqGeneralProductList);
        // A full inventory can keep offers from being sold, so the market is also restocked before it is empty.
        if (++m_visits % 5 == 0 || Any(store.ProductList.Where(each => !each.purchased), random) is not { } offer)
            return new("restocking", new() { ["CASH_POINTS"] = (long)store.RefreshCost }, done => Http.ReqGeneralProductReset(1, done));
        return new($"bargain {offer.article}", new() { [offer.paymentType.ToString()] = (long)offer.paymentValue }, done => Http.ReqGeneralProductPurchase(offer, done));
    }

    private Deal? NewOpponent(Random random)
    {
        // This request, with 0 as its second argument, comes before the priced one with 1, and the
        // price is read after it. With a base of 100, 50 per count and a count of 2, the price is
        // 200.
        GameClient.Succeed(done => Http.ReqPvpMaching(0, 0, done));
        var price = Configure.Instance.GetInteger("SEARCH_NEW_OPPONENT_BASE_COST", 0)
            + (Configure.Instance.GetInteger("SEARTH_NEW_OPPONENT_COST_PER_COUNT", 0) * PlayerManager.PvPTeamMatchingCount);
        return new("opponent", new() { ["GAME_POINTS"] = price }, done => Http.ReqPvpMaching(0, 1, done));
    }

    private Deal? UpgradeShip(Random random)
    {
        // A ship under refit is finished first, for crystals, so refits and rushes take turns.
        if (Player.ShipInventory.GetList().Find(ship => ship.IsProgressInUpgrade()) is { } begun)
            return new($"rush for {begun.Id}", new() { ["CASH_POINTS"] = begun.CalculateImmediatelyUpgradeCost() }, done => Http.ReqShipUpgradeEnd(begun, done));
        if (Any(Player.ShipInventory.GetList().Where(ship => !ship.IsProgressInUpgrade() && ship.IsUpgradable), random) is not { } ship)
            return null;
        return new($"refit of {ship.Id}", Sum([ShipUpgradeTable.Instance.Find(ship, 0)!]), done => Http.ReqShipUpgrade(ship, done));
    }

    private Deal? UpgradeModule(Random random)
    {
        // Stays with the first ship and its first weapon slot, so a started upgrade is found again
        // on the next turn.
        var (ship, category) = (Player.ShipInventory.GetList()[0], ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON);
        if (ship.IsProgressInModuleUpgrade(category, 0))
            return new($"hurry for {ship.Id}", new() { ["CASH_POINTS"] = ship.CalculateImmModuleUpgradeBuildCost() }, done => Http.ReqShipModuleUpgradeEnd(ship, category, 0, done));
        // Unlike the recipes in Steps, this one is found under the step that it leads to. An empty
        // slot or a module at its last step gives no deal.
        return ship.WeaponModules?[0] is { } module && ShipModuleUpgradeTable.Instance.Find(module.Reference, module.Upgrade + 1) is { } step
            ? new($"module of {ship.Id}", Sum([step]), done => Http.ReqShipModuleUpgrade(ship, category, 0, done))
            : null;
    }

    private Deal? Decorate(Random random)
    {
        var decal = DecalTable.Instance.Find("DECAL_STAR")!;
        // The unit is drawn when the request is sent, which is possible because the price does not
        // depend on it.
        return new("decal", new() { [decal.CostType.ToString()] = decal.Cost }, done => Http.ReqDecalAttach(Any(Player.CharacterInventory.GetList(), random)!, decal, done));
    }

    private Deal? NewMakes(Random random)
    {
        var (body, arms) = (random.Next(2) == 0, random.Next(2) == 0);
        // The number of true flags, 0 to 2, sets the price in crystals, while the coins are the
        // same in each case.
        return new("makes", new() { ["GAME_POINTS"] = Prices.NewMakesCoins, ["CASH_POINTS"] = Prices.NewMakes((body ? 1 : 0) + (arms ? 1 : 0)) },
            done => Http.ReqGearSlotChange(Any(Player.CharacterInventory.GetList(), random)!, body, arms, false, done));
    }

    private Deal? NewMissions(Random random)
    {
        GameClient.Succeed(Http.ReqAchieveList);
        return new("missions", new() { ["CASH_POINTS"] = Prices.NewMissions }, done => Http.ReqAchieveReset(1, done));
    }

    private Deal? Revive(Random random)
    {
        // The server refuses a revival outside a battle, so one is begun first.
        GameClient.Succeed(done => Http.ReqPveStart(StageTable.Instance.Find("100101")!, Player.ActiveTeam!, [], done));
        return new("revival", new() { ["CASH_POINTS"] = Prices.Revival }, done => Http.ReqPointUse(EPOINT_TYPE.CASH_POINTS, Prices.Revival, done));
    }
}
