/*
 * Loads a built database through the game's own classes, so that a value they cannot read is
 * reported with its file and line. Run first loads all tables at once, then lets ReadTable load
 * the rows of each table again, one by one. If the full load succeeded, it also looks for
 * achievements that nothing can count. The table manager and the open database are static state,
 * so a run holds a lock throughout and clears both at its end.
 */
using OVMod.Ach;
using OVMod.Data;

namespace OVMod.ContentBuilder.Tables;

/// <summary>Loads every row with the game's own classes, to find values that they cannot read.</summary>
public static class LoadingCheck
{
    private static readonly Lock s_tables = new();

    public static void Run(byte[] database, string key, IEnumerable<TableRow> rows, Action<string, int, string> report)
    {
        var sources = rows.GroupBy(row => row.Table).ToDictionary(table => table.Key, table => table.ToList());
        lock (s_tables)
        {
            try
            {
                var fault = LoadAll(database, key);
                var hasFound = false;
                // After a failed load, the walk stops behind the first table with a reported row,
                // though that table is still read to its end.
                foreach (var reg in DataTableDef.s_tables.TakeWhile(_ => fault == null || !hasFound))
                    if (sources.TryGetValue(reg.Name, out var source))
                        ReadTable(reg, source, (file, line, message) =>
                        {
                            hasFound = true;
                            report(file, line, message);
                        });
                if (fault != null)
                {
                    if (!hasFound)
                        report("content/tables", 0, fault);
                    return;
                }
                foreach (var row in sources.GetValueOrDefault("tb_achievements") ?? [])
                    if (AchievementTable.Instance.Find(Values.Text(row.Cells["_ID"])) is { Category: not "PLATFORM" } mission && !CountedActs.CanCount(mission))
                        report(row.File, row.Line, $"Nothing can count for {mission.Id}: {mission.Condition} never comes with {string.Join('/', mission.Parameter).TrimEnd('/')}");
            }
            catch (Exception e) when (e is InvalidDataException or TypeInitializationException)
            {
                // A TypeInitializationException only names the class that failed; its inner
                // exception tells the cause.
                report("content/tables", 0, (e.InnerException ?? e).Message);
            }
            finally
            {
                TableManager.Clear();
                DBMS.Release();
            }
        }
    }

    /// <summary>Loads the tables. Returns what stopped it, if anything: it names the first bad table, but not the row's file and line.</summary>
    private static string? LoadAll(byte[] database, string key)
    {
        try
        {
            TableManager.LoadAll(database, key);
            return null;
        }
        catch (InvalidDataException e) when (DBMS.IsOpen)
        {
            return e.Message;
        }
    }

    private static void ReadTable(TableManager.Reg reg, List<TableRow> source, Action<string, int, string> report)
    {
        // The row class is the second type argument of GenericTable, which may be several levels
        // up from the registered class.
        var type = reg.Type;
        while (!type.IsGenericType || type.GetGenericTypeDefinition() != typeof(GenericTable<,>))
            type = type.BaseType!;
        using var query = DBMS.Query($"SELECT * FROM {reg.Name} ORDER BY rowid")!;
        // Rows are paired by position: the third source row is checked against the third row by
        // rowid, so the database must be filled in the source's order. The shorter side ends the
        // loop.
        foreach (var row in source.TakeWhile(_ => query.Step()))
        {
            try
            {
                if (!((Row)Activator.CreateInstance(type.GetGenericArguments()[1])!).Load(query))
                    report(row.File, row.Line, $"The game does not accept this row of {reg.Name}");
            }
            catch (Exception e) when (e is InvalidDataException or FormatException or OverflowException)
            {
                report(row.File, row.Line, $"{reg.Name}: {e.Message}");
            }
        }
    }
}
