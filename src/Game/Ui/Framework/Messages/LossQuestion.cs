using OVMod.Data;

namespace OVMod.UI;

/// <summary>The questions before units and items are sold or disassembled: what is lost and how many, the price, and what has been put into it.</summary>
public static class LossQuestion
{
    private const int MostNames = 3;

    public static string ToSell(List<Instance.Character> units, long price)
    {
        var worth = SalvageWorth(units);
        return OfUnits(units, units.Count == 1 ? TextTable.Format("SELL_ONE", units[0].Name, price) : TextTable.Format("SELL_UNITS_MESSAGE", units.Count, price),
            worth - ScrapCost(units) > price ? worth : 0, price);
    }

    public static string ToScrap(List<Instance.Character> units, long price) => OfUnits(units,
        units.Count == 1 ? TextTable.Format("SCRAP_ONE", units[0].Name, price) : TextTable.Format("DISASSEMBLE_UNITS_MESSAGE", units.Count, price),
        SalvageWorth(units), units.Sum(static unit => (long)(unit.Reference?.SellPrice ?? 0)));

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
        var grown = units.FindAll(static unit => unit.Level > 1 || unit.Upgrade > 0);
        return Join(question,
            units.Count > 1 ? Names(units.Select(static unit => (unit.Name, 1L))) : "",
            grown.Count > 0 ? TextTable.Format("INCLUDED_ERROR1", Names(grown.Select(static unit => (Grown(unit), 1L)))) : "",
            salvage > 0 ? WorthText(salvage, price) : "");
    }

    private static string OfItems(List<USEITEM_INFO> items, long price, string oneId, string someId, string manyId, Func<long, long, long, bool> showsWorth)
    {
        var rows = items.ConvertAll(static entry => (Row: ItemTable.Instance.Find(entry.ItemRefId), entry.Amount));
        var pieces = items.Sum(static entry => (long)entry.Amount);
        var names = rows.Select(static entry => (entry.Row?.Name ?? "", (long)entry.Amount)).ToList();
        var isOneKind = names.Select(static entry => entry.Item1).Distinct().Count() == 1;
        var upgraded = items.Select(static entry => PlayerManager.LocalPlayer?.Inventory.Find(entry.Idx)).OfType<Instance.Item>().Where(static item => item.Upgrade > 0).ToList();
        var salvage = rows.Sum(static entry => SalvageWorth(entry.Row?.DisassembleResults) * entry.Amount);
        var (cost, whole) = (rows.Sum(static entry => (long)(entry.Row?.DisassembleCost ?? 0) * entry.Amount), rows.Sum(static entry => (long)(entry.Row?.SellPrice ?? 0) * entry.Amount));
        return Join(
            !isOneKind ? TextTable.Format(manyId, pieces, price) : pieces == 1 ? TextTable.Format(oneId, names[0].Item1, price) : TextTable.Format(someId, names[0].Item1, pieces, price),
            isOneKind ? "" : Names(names),
            upgraded.Count > 0 ? TextTable.Format("INCLUDED_ERROR2", Names(upgraded.Select(static item => ($"{item.Name} +{item.Upgrade}", 1L)))) : "",
            salvage > 0 && showsWorth(salvage, cost, whole) ? WorthText(salvage, whole) : "");
    }

    private static string Grown(Instance.Character unit)
    {
        var name = unit.Level > 1 ? TextTable.Format("NAME_AND_LEVEL", unit.Name, unit.Level) : unit.Name;
        return unit.Upgrade > 0 ? $"{name} +{unit.Upgrade}" : name;
    }

    /// <summary>The first few names, each with its number, and how many things the others are.</summary>
    private static string Names(IEnumerable<(string Name, long Count)> things)
    {
        var kinds = things.GroupBy(static thing => thing.Name, static thing => thing.Count).Select(static kind => (Name: kind.Key, Count: kind.Sum())).OrderByDescending(static kind => kind.Count).ToList();
        var text = string.Join(", ", kinds.Take(MostNames).Select(static kind => kind.Count == 1 ? kind.Name : TextTable.Format("NAME_AND_COUNT", kind.Name, kind.Count)));
        var rest = kinds.Skip(MostNames).Sum(static kind => kind.Count);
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
