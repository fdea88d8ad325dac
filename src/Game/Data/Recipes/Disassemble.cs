/*
 * Merges the rows that share a disassembly id into one record of possible items and their amounts.
 * DisassembleTable.Find checks the kept records first, then queries the id, passes the first row
 * to Load and every further row to AddResult. ReadResults works on another kind of row, that of a
 * unit or item, and collects ids from it.
 */
namespace OVMod.Data;

/// <summary>What a disassembled unit or item can give.</summary>
public sealed class Disassemble : Row
{
    public sealed record Element(string ItemId, uint Min, uint Max);

    private const int MaxResults = 10;

    private readonly List<Element> m_resultList = [];

    public override string? Key => Id;

    public string Id { get; private set; } = "";
    public IReadOnlyList<Element> ResultList => m_resultList;

    public override bool Load(Query row)
    {
        Id = row.String("_id");
        if (Id.Length == 0)
            return false;
        AddResult(row);
        return true;
    }

    /// <summary>
    /// A row with an empty _reference adds nothing, so a record can exist with an empty ResultList.
    /// </summary>
    internal void AddResult(Query row)
    {
        if (row.String("_reference") is { Length: > 0 } itemId)
            m_resultList.Add(new Element(itemId, row.UInt("_min"), row.UInt("_max")));
    }

    /// <summary>The disassembly ids of a unit or item row; null when it cannot be disassembled.</summary>
    internal static List<string>? ReadResults(Query row)
    {
        List<string>? results = null;
        // An empty column is skipped and does not end the scan: with only _DR1 and _DR3 filled,
        // both ids are returned.
        for (var i = 1; i <= MaxResults; i++)
            if (row.String($"_DR{i}") is { Length: > 0 } result)
                (results ??= []).Add(result);
        return results;
    }
}

public sealed class DisassembleTable : GenericTable<DisassembleTable, Disassemble>
{
    public override string KeyField => "_id";

    /// <summary>All rows with the id, as one record.</summary>
    public override Disassemble? Find(string? key)
    {
        if (string.IsNullOrEmpty(key) || TableName.Length == 0)
            return null;
        if (TryGetKept(key, out var kept))
            return kept;
        using var query = DBMS.Query($"SELECT * FROM {TableName} WHERE _id = ?1")?.Bind(1, key);
        if (query is null || !query.Step())
            return null;
        var record = new Disassemble();
        record.Load(query);
        while (query.Step())
            record.AddResult(query);
        // Comes after the last row, so that the record is complete when it is handed to the table.
        AddData(record);
        return record;
    }
}
