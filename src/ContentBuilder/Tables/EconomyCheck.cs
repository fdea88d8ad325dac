using static OVMod.ContentBuilder.Tables.Economy;

namespace OVMod.ContentBuilder.Tables;

/// <summary>
/// Checks that players can get every currency, unit and decal, that every currency can be spent, and that no series of deals
/// turns a currency into more of itself.
/// </summary>
public sealed class EconomyCheck(Economy economy, Action<string, int, string> report)
{
    /// <summary>The highest number of victories that a unit's blueprints may need on average, on the best stage for them.</summary>
    private const int MostWinsForUnit = 60;

    /// <summary>The longest series of deals that is checked.</summary>
    private const int MostDeals = 4;

    /// <summary>Gift crystals can be spent like crystals.</summary>
    private const string Crystals = "CASH_POINTS", GiftCrystals = "EVENT_POINTS", Coins = "GAME_POINTS";

    private readonly Dictionary<string, double> m_sellPrices = economy.Rows("tb_item").Concat(economy.Rows("tb_character"))
        .ToDictionary(row => Text(row, "_ID"), row => Number(row, "_SELL_PRICE"));

    public void Check()
    {
        foreach (var article in economy.Rows("tb_article").Where(row => Text(row, "_TYPE") is "ASST" or "DECAL"))
        {
            var id = Text(article, "_ID");
            if (!economy.Given.Contains(id))
                report(article.File, article.Line, $"Nothing gives {id}");
            if (Text(article, "_TYPE") != "ASST")
                continue;
            if (!economy.Taken.Contains(id == GiftCrystals ? Crystals : id))
                report(article.File, article.Line, $"Nothing costs {id}");
            CheckExchanges(id);
        }

        var promoted = economy.Rows("tb_promotion").Select(row => Text(row, "_P_RESULT")).ToHashSet();
        foreach (var unit in economy.Rows("tb_character").Where(row => !promoted.Contains(Text(row, "_ID")) && !IsWithinReach(Text(row, "_ID"))))
            report(unit.File, unit.Line, $"No store sells {Text(unit, "_ID")}, and its blueprints take more than {MostWinsForUnit} victories");
    }

    private bool IsWithinReach(string unit)
    {
        if (economy.Deals.Exists(deal => deal.Yields is [var only] && only.Article == unit))
            return true;
        if (economy.Rows("tb_combination").FirstOrDefault(row => Text(row, "_ID") == unit) is not { } plan)
            return false;
        return economy.Rows("tb_pve_reward").GroupBy(row => Text(row, "_id")).SelectMany(Draw)
            .Any(yield => yield.Article == Text(plan, "_MID1") && yield.Amount * MostWinsForUnit >= Number(plan, "_MA1"));
    }

    /// <summary>Computes how much of each other currency this one can buy, and compares every deal with its price.</summary>
    private void CheckExchanges(string currency)
    {
        var rates = new Dictionary<string, double> { [currency] = 1 };
        var paid = economy.Deals.FindAll(deal => deal.Price > 0);
        for (var round = 1; round < MostDeals; round++)
            foreach (var deal in paid.Where(deal => deal.Currency != currency))
                rates[deal.Currency] = Math.Max(rates.GetValueOrDefault(deal.Currency), Worth(deal.Yields, rates) / deal.Price);
        foreach (var deal in paid.Where(deal => deal.Currency == currency && Worth(deal.Yields, rates) >= deal.Price))
            report(deal.Row.File, deal.Row.Line, $"{deal.Name} takes {deal.Price:0.#} {currency} and brings back {Worth(deal.Yields, rates):0.#}");
    }

    /// <summary>The value of articles in a currency, if packages are opened, and units and items are sold.</summary>
    private double Worth(List<Yield> yields, Dictionary<string, double> rates) => yields.Sum(yield => yield.Amount * (
        economy.Packages.TryGetValue(yield.Article, out var contents) ? Worth(contents, rates)
        : m_sellPrices.TryGetValue(yield.Article, out var price) ? price * rates.GetValueOrDefault(Coins)
        : rates.GetValueOrDefault(yield.Article == GiftCrystals ? Crystals : yield.Article)));
}
