/*
 * Gathers the game's tables and the server's files into one lookup by table name, and derives from
 * it what EconomyCheck needs. The constructor does all the work: it averages the packages, lists
 * everything that can be bought as deals, and then collects which articles are given and which are
 * taken. Random results are reduced to average amounts, so a deal can be compared with its price.
 * The static helpers read single cells and treat missing ones as empty or 0.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace OVMod.ContentBuilder.Tables;

/// <summary>Collects from the tables and the server's files what players can get and what they pay, for <see cref="EconomyCheck"/>.</summary>
public sealed class Economy
{
    /// <summary>An article and its average amount.</summary>
    public readonly record struct Yield(string Article, double Amount);

    /// <summary>Something that can be bought repeatedly.</summary>
    /// <param name="Row">The row with its price or its results</param>
    public sealed record Deal(string Name, TableRow Row, string Currency, double Price, List<Yield> Yields);

    /// <summary>The black market's lowest price, as a share of the normal one.</summary>
    private const double LowestOffer = 0.7;

    /// <summary>The columns with articles that players get for playing.</summary>
    private static readonly (string Table, string Column)[] s_gifts =
    [
        ("tb_pve_reward", "_article"), ("tb_rvr_battle_reward", "_article"), ("tb_rvr_explore_reward", "_article"), ("tb_selection", "_article"),
        ("tb_rookie_reward", "_TYPE"), ("tb_daily_reward", "_TYPE"), ("tb_achievements", "_REWARD_TYPE"), ("tb_roulette_event_reward", "ARTICLE"),
        ("tb_siegewar_reward", "ARTICLE"), ("tb_siegewar_ranking_reward", "ARTICLE"), ("tb_pvp_teamplay_rank", "WEEKLY_1_TYPE"),
        ("tb_rvr_rank_info", "WEEKLY_1_TYPE"), ("tb_rvr_rank_info", "SEASON_1_TYPE"), ("tb_rvr_rank_info", "SEASON_2_TYPE"),
    ];

    /// <summary>The columns with currencies that players pay.</summary>
    private static readonly (string Table, string Column)[] s_prices =
        [("tb_upgrade", "_PAYMENT_TYPE"), ("tb_promotion", "_PAYMENT_TYPE"), ("tb_research", "_COST_TYPE"), ("tb_decal", "_COST_TYPE")];

    /// <summary>
    /// Currencies that the server gives by rules of its own: for gifts to friends, for crystals spent, and for the player's
    /// levels.
    /// </summary>
    private static readonly string[] s_paidByRule = ["FRIENDSHIP_POINTS", "MILEAGE", "TECH_POINTS"];

    private readonly Sources m_sources;
    /// <summary>
    /// A lookup gives an empty sequence for an unknown table, so a misspelt table name shows up as
    /// missing rows and not as an exception.
    /// </summary>
    private readonly ILookup<string, TableRow> m_tables;

    /// <summary>
    /// The order matters: the tables must be loaded before anything is added, and the packages and
    /// deals must be complete before Given and Taken are collected from them.
    /// </summary>
    public Economy(Sources sources, IEnumerable<TableRow> rows)
    {
        m_sources = sources;
        // The server's files join as tables that are named after the file, such as "products.txt".
        // The empty callback drops whatever the reader passes to it.
        m_tables = rows.Concat(ServerFiles.Read(sources, (_, _, _) => { })).ToLookup(row => row.Table);
        foreach (var (id, package) in Json("packages.json"))
            Packages[id] = Contents(package!);
        AddStores();
        AddWheels();
        AddExplorations();
        AddBattles();

        var start = Json("starter.json")["new"]!;
        Given =
        [
            .. s_gifts.SelectMany(gift => Rows(gift.Table).Select(row => Text(row, gift.Column))), .. s_paidByRule,
            .. Deals.SelectMany(deal => deal.Yields).Concat(Packages.Values.SelectMany(contents => contents)).Select(yield => yield.Article),
            .. start["decals"]!.AsArray().Select(decal => (string)decal!), .. start["points"]!.AsObject().Select(points => points.Key),
        ];
        Taken = [.. s_prices.SelectMany(price => Rows(price.Table).Select(row => Text(row, price.Column))), .. Deals.Select(deal => deal.Currency)];
    }

    /// <summary>
    /// Holds only whether an article can be got at all, not how much of it or how often.
    /// </summary>
    public HashSet<string> Given { get; }

    public HashSet<string> Taken { get; }

    /// <summary>
    /// Deals with a price of 0 are kept: EconomyCheck leaves them out of its exchange rates, but
    /// what they yield still counts as given.
    /// </summary>
    public List<Deal> Deals { get; } = [];

    /// <summary>
    /// The average contents of one package, by the package's article. EconomyCheck opens packages
    /// within packages recursively, so they must not contain each other in a circle.
    /// </summary>
    public Dictionary<string, List<Yield>> Packages { get; } = [];

    public IEnumerable<TableRow> Rows(string table) => m_tables[table];

    public static string Text(TableRow row, string column) => row.Cells.TryGetValue(column, out var value) ? Values.Text(value) : "";

    /// <summary>
    /// A missing column, an empty cell and a text that is no number all count as 0.
    /// </summary>
    public static double Number(TableRow row, string column) => Number(Text(row, column));

    /// <summary>The average result of one draw from a group of rewards.</summary>
    public static List<Yield> Draw(IEnumerable<TableRow> group)
    {
        var rows = group.ToList();
        var weights = rows.Sum(row => Number(row, "_probability"));
        // The weights need not add up to 1 or 100, because each is divided by their sum. With
        // weights 30 and 10, a first row of 2 to 4 pieces yields 30 / 40 * (2 + 4) / 2 = 2.25 on
        // average.
        return rows.ConvertAll(row => new Yield(Text(row, "_article"), Number(row, "_probability") / weights * (Number(row, "_min") + Number(row, "_max")) / 2));
    }

    private static double Number(string text) => double.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : 0;

    private static List<Yield> Contents(JsonNode package)
    {
        var from = package["from"]?.AsArray() ?? [];
        // The average number of times a prize of weight 1 is drawn. With 2 draws from weights 3
        // and 1 it is 2 / 4 = 0.5, so the first prize comes 1.5 times and the second 0.5 times.
        // Without prizes to draw from this divides by zero, which gives infinity for a double, but
        // then nothing uses it.
        var share = ((double?)package["draws"] ?? 1) / from.Sum(Weight);
        return [.. (package["always"]?.AsArray() ?? []).Select(prize => Mean(prize!, 1)), .. from.Select(prize => Mean(prize!, share * Weight(prize)))];

        static double Weight(JsonNode? prize) => (double?)prize!["weight"] ?? 1;

        // Without "min" the least amount is 1, and without "max" the most is the same as the
        // least: only "min" 5 gives 5, only "max" 3 gives 2.
        static Yield Mean(JsonNode prize, double times) =>
            new((string)prize["article"]!, times * (((double?)prize["min"] ?? 1) + ((double?)prize["max"] ?? (double?)prize["min"] ?? 1)) / 2);
    }

    private void AddStores()
    {
        foreach (var row in Rows("products.txt"))
            Deals.Add(new(Text(row, "id"), row, Text(row, "currency"), Number(row, "price"), [new(Text(row, "article"), Number(row, "count"))]));
        // An offer is for a single piece. It is entered at its lowest price, because that is where
        // a loop of deals would pay off first.
        foreach (var row in Rows("offers.txt"))
            Deals.Add(new(Text(row, "article"), row, Text(row, "currency"), Number(row, "price") * LowestOffer, [new(Text(row, "article"), 1)]));
    }

    private void AddWheels()
    {
        var price = Number(Setting("WATCHAD_ROULETTE_CASH_POINTS"), "_VALUE");
        // Each pair of kind and level is a wheel of its own. Its fields are equally likely, so on
        // a wheel of 8 fields one with 100 to 300 pieces adds 200 / 8 = 25.
        foreach (var wheel in Rows("tb_roulette_event_reward").GroupBy(row => (Kind: Text(row, "TYPE"), Level: Text(row, "MIN_LEVEL"))))
            Deals.Add(new($"The wheel of kind {wheel.Key.Kind}", wheel.First(), "CASH_POINTS", price,
                [.. wheel.Select(row => new Yield(Text(row, "ARTICLE"), (Number(row, "MIN") + Number(row, "MAX")) / 2 / wheel.Count()))]));
    }

    private void AddExplorations()
    {
        // Planets without a cost cannot be explored for coins and make no deal. One payment buys
        // one draw from the planet's group of rewards.
        foreach (var planet in Rows("tb_rvr_battlepoints").Where(row => Number(row, "_EXPLORE_COST") > 0))
            Deals.Add(new($"Exploring planet {Text(planet, "_ID")}", planet, "GAME_POINTS", Number(planet, "_EXPLORE_COST"),
                Draw(Rows("tb_rvr_explore_reward").Where(row => Text(row, "_id") == Text(planet, "_EXPLORE_REWARD")))));
    }

    /// <summary>Victories that a ticket or a teleport pays for. Tickets are sold in the stores.</summary>
    private void AddBattles()
    {
        // The ticket itself is the currency, at a price of 1. The setting's row supplies the
        // points and is also the place that a report points to.
        foreach (var (ticket, mode) in (ReadOnlySpan<(string, string)>)[("PVP_TICKET", "team battle"), ("TAG_TICKET", "tag match")])
            Deals.Add(new($"A {mode}", Setting("PVP_POINTS_FOR_WIN"), ticket, 1, [new("PVP_POINTS", Number(Setting("PVP_POINTS_FOR_WIN"), "_VALUE"))]));
        foreach (var spoils in Rows("tb_rvr_battle_reward").GroupBy(row => Text(row, "_id")))
            Deals.Add(new($"A realm battle for {spoils.Key}", spoils.First(), "RVR_TICKET", 1, Draw(spoils)));

        // Each article may stand only once in this file, and every article that a planet's victory
        // gives must be in it, or the constructor throws. The amounts grow with the planet: 10
        // pieces at grade 3 become 30.
        var amounts = Rows("siege-spoils.txt").ToDictionary(row => Text(row, "article"), row => Number(row, "win"));
        foreach (var planet in Rows("tb_siegewar_point").Where(row => Text(row, "REWARD_WIN").Length > 0))
            Deals.Add(new($"A teleport to planet {Text(planet, "ID")}", planet, "CASH_POINTS", Number(Setting("SEG_TELEPORT_PRICE"), "_VALUE"),
                [.. Rows("tb_siegewar_reward").Where(row => Text(row, "ID") == Text(planet, "REWARD_WIN"))
                    .Select(row => new Yield(Text(row, "ARTICLE"), amounts[Text(row, "ARTICLE")] * Number(planet, "GRADE")))]));
    }

    /// <summary>
    /// Throws unless exactly one row has this ID, so a missing or repeated setting stops the
    /// collection.
    /// </summary>
    private TableRow Setting(string id) => Rows("tb_configure").Single(row => Text(row, "_ID") == id);

    private JsonObject Json(string file) => JsonNode.Parse(m_sources.ReadText($"{ServerFiles.Folder}/{file}"),
        documentOptions: new JsonDocumentOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true })!.AsObject();
}
