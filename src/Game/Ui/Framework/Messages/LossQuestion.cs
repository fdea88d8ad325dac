/*
 * Builds the text of a confirmation from up to four paragraphs: the question, the names of what
 * goes, the grown ones among them, and what the salvage would sell for. ToSell and ToScrap choose
 * the text ids and prices and hand them to OfUnits or OfItems. These turn the entries into Loss
 * records, let Names sort and shorten the lists, and let Join drop empty paragraphs. The code only
 * reads the tables and the local player's inventory.
 */
using OVMod.Data;

namespace OVMod.UI;

/// <summary>The questions before units and items are sold or disassembled: what is lost, the dearest first, the price, and what has been put into it.</summary>
public static class LossQuestion
{
    private const int MostNames = 6;

    /// <summary>Something that is lost. Grade, then growth (levels and upgrades), then price tell how dear it is.</summary>
    private readonly record struct Loss(string Name, uint Grade, uint Growth, long Price, long Count = 1)
    {
        /// <summary>
        /// Names groups by this text, so growth splits a kind only once it is written into Name.
        /// </summary>
        public string Title => Grade > 0 ? $"★{Grade} {Name}" : Name;
    }

    /// <summary>
    /// Mentions salvage only if scrapping brings more than selling: with worth 900, scrap cost 200
    /// and price 600, 700 beats 600 and the paragraph appears. Otherwise the 0 makes OfUnits leave
    /// it out.
    /// </summary>
    public static string ToSell(List<Instance.Character> units, long price)
    {
        var worth = SalvageWorth(units);
        return OfUnits(units, units.Count == 1 ? TextTable.Format("SELL_ONE", LossOf(units[0]).Title, price) : TextTable.Format("SELL_UNITS_MESSAGE", units.Count, price),
            worth - ScrapCost(units) > price ? worth : 0, price);
    }

    /// <summary>
    /// The price argument goes into the question only; the salvage is set against the sum of the
    /// units' SellPrice.
    /// </summary>
    public static string ToScrap(List<Instance.Character> units, long price) => OfUnits(units,
        units.Count == 1 ? TextTable.Format("SCRAP_ONE", LossOf(units[0]).Title, price) : TextTable.Format("DISASSEMBLE_UNITS_MESSAGE", units.Count, price),
        SalvageWorth(units), units.Sum(static unit => (long)(unit.Reference?.SellPrice ?? 0)));

    /// <summary>
    /// The lambda's price is the table value of all pieces, worked out in OfItems, and not the
    /// outer argument.
    /// </summary>
    public static string ToSell(List<USEITEM_INFO> items, long price) =>
        OfItems(items, price, "SELL_ONE", "SELL_SOME", "SELL_EQUIPMENTS_MESSAGE", static (worth, cost, price) => worth - cost > price);

    public static string ToScrap(List<USEITEM_INFO> items, long price) =>
        OfItems(items, price, "SCRAP_ONE", "SCRAP_SOME", "DISASSEMBLE_EQUIPMENTS_MESSAGE", static (_, _, _) => true);

    /// <summary>What the materials from a disassembly sell for on average, in coins.</summary>
    public static long SalvageWorth(IEnumerable<string>? results) => (long)(results ?? []).SelectMany(id => DisassembleTable.Instance.Find(id)?.ResultList ?? [])
        .Sum(static part => (part.Min + part.Max) / 2.0 * (ItemTable.Instance.Find(part.ItemId)?.SellPrice ?? 0));

    public static string WorthText(long salvage, long price) => TextTable.Format("SCRAP_WORTH", salvage, price);

    private static long SalvageWorth(List<Instance.Character> units) => units.Sum(static unit => SalvageWorth(unit.Reference?.DisassembleResults));

    private static long ScrapCost(List<Instance.Character> units) => units.Sum(static unit => (long)(unit.Reference?.DisassembleCost ?? 0));

    private static string OfUnits(List<Instance.Character> units, string question, long salvage, long price)
    {
        // Growth is already 1 for a unit of level 1 without upgrades, so the test looks at both
        // values instead.
        var grown = units.FindAll(static unit => unit.Level > 1 || unit.Upgrade > 0);
        return Join(question,
            units.Count > 1 ? Names(units.Select(LossOf)) : "",
            grown.Count > 0 ? TextTable.Format("INCLUDED_ERROR1", Names(grown.Select(static unit => LossOf(unit) with { Name = Grown(unit) }))) : "",
            salvage > 0 ? WorthText(salvage, price) : "");
    }

    private static string OfItems(List<USEITEM_INFO> items, long price, string oneId, string someId, string manyId, Func<long, long, long, bool> showsWorth)
    {
        var rows = items.ConvertAll(static entry => (Row: ItemTable.Instance.Find(entry.ItemRefId), entry.Amount));
        var losses = items.ConvertAll(LossOf);
        var pieces = losses.Sum(static loss => loss.Count);
        // Entries with equal titles are one kind even if their upgrades differ. An empty list has
        // no title and takes the manyId branch, which does not touch losses[0].
        var isOneKind = losses.Select(static loss => loss.Title).Distinct().Count() == 1;
        var upgraded = losses.FindAll(static loss => loss.Growth > 0);
        // SalvageWorth cuts to whole coins before the multiplication: 2.5 a piece gives 20 for
        // ten.
        var salvage = rows.Sum(static entry => SalvageWorth(entry.Row?.DisassembleResults) * entry.Amount);
        var (cost, whole) = (rows.Sum(static entry => (long)(entry.Row?.DisassembleCost ?? 0) * entry.Amount), losses.Sum(static loss => loss.Price * loss.Count));
        return Join(
            !isOneKind ? TextTable.Format(manyId, pieces, price) : pieces == 1 ? TextTable.Format(oneId, losses[0].Title, price) : TextTable.Format(someId, losses[0].Title, pieces, price),
            isOneKind ? "" : Names(losses),
            upgraded.Count > 0 ? TextTable.Format("INCLUDED_ERROR2", Names(upgraded.Select(static loss => loss with { Name = $"{loss.Name} +{loss.Growth}" }))) : "",
            salvage > 0 && showsWorth(salvage, cost, whole) ? WorthText(salvage, whole) : "");
    }

    private static Loss LossOf(Instance.Character unit) => new(unit.Name, unit.Reference?.Grade ?? 0, unit.Level + unit.Upgrade, unit.Reference?.SellPrice ?? 0);

    private static Loss LossOf(USEITEM_INFO entry)
    {
        var row = ItemTable.Instance.Find(entry.ItemRefId);
        // The upgrade belongs to the single piece, so it is looked up by Idx; a piece that is not
        // found counts as 0.
        return new(row?.Name ?? "", row?.Grade ?? 0, PlayerManager.LocalPlayer?.Inventory.Find(entry.Idx)?.Upgrade ?? 0, row?.SellPrice ?? 0, entry.Amount);
    }

    private static string Grown(Instance.Character unit)
    {
        var name = unit.Level > 1 ? TextTable.Format("NAME_AND_LEVEL", unit.Name, unit.Level) : unit.Name;
        return unit.Upgrade > 0 ? $"{name} +{unit.Upgrade}" : name;
    }

    /// <summary>The dearest few, each kind with its number, and how many things the others are.</summary>
    private static string Names(IEnumerable<Loss> losses)
    {
        // GroupBy keeps the order of first appearance, so each kind stands where its dearest entry
        // was sorted. With eight kinds, six are named and rest adds up the pieces of the other
        // two.
        var kinds = losses.OrderByDescending(static loss => (loss.Grade, loss.Growth, loss.Price)).GroupBy(static loss => loss.Title, static loss => loss.Count).ToList();
        var text = string.Join(", ", kinds.Take(MostNames).Select(static kind => kind.Sum() is var count and > 1 ? TextTable.Format("NAME_AND_COUNT", kind.Key, count) : kind.Key));
        var rest = kinds.Skip(MostNames).Sum(static kind => kind.Sum());
        return rest > 0 ? TextTable.Format("NAMES_AND_MORE", text, rest) : text;
    }

    private static string Join(params ReadOnlySpan<string> parts)
    {
        var text = parts[0];
        foreach (var part in parts[1..])
            if (part.Length > 0)
                text += "\n\n" + part;
        return text;
    }
}
