/*
 * Tests rows against the schema and collects the icons and assets that they name. Check takes the
 * rows table by table: CheckCells looks at column names, numbers and repeated keys, then
 * CheckRules works out the schema's rules for each row. References to other rows go through
 * HasRow, which builds a set of keys on first use. Findings go to report and checking goes on.
 * Icons and Assets are filled by Check, so they are complete only after it.
 */
using System.Collections.Concurrent;

namespace OVMod.ContentBuilder.Tables;

/// <summary>Checks the rows against the schema: unknown columns, repeated keys, and references to what does not exist.</summary>
public sealed class TableChecker(IReadOnlyList<TableRow> rows, IReadOnlySet<string> texts, Sources sources, Action<string, int, string> report)
{
    /// <summary>
    /// The sets of keys by reference, such as a table's name or "tb_technique.ID". A set is not
    /// renewed once it is made, so the rows must not change after the first HasRow.
    /// </summary>
    private readonly ConcurrentDictionary<string, HashSet<string>> m_keys = new(StringComparer.Ordinal);

    /// <summary>The icons that the rows name, each with the first row that names it.</summary>
    public Dictionary<(string Category, string Name), TableRow> Icons { get; } = [];

    /// <summary>The assets that the rows name, as "bundle:name", each with the first row that names it.</summary>
    public Dictionary<string, TableRow> Assets { get; } = [];

    public void Check()
    {
        foreach (var table in rows.GroupBy(row => row.Table))
        {
            if (Schema.Find(table.Key) is not { } schema)
            {
                // An unknown table is reported once, at its first row, and its other rows are not
                // checked.
                report(table.First().File, table.First().Line, $"The game reads no table {table.Key}");
                continue;
            }
            CheckCells(schema, table);
            foreach (var row in table)
                CheckRules(schema, row);
        }
    }

    private void CheckCells(TableSchema schema, IEnumerable<TableRow> rows)
    {
        // Columns with a Source are left out, so a row that fills one itself is reported as having
        // an unknown column.
        var columns = schema.Columns.Where(column => column.Source == null).ToDictionary(column => column.Name);
        var key = schema.Columns.Find(column => column.IsUnique);
        var known = new HashSet<string>(StringComparer.Ordinal);
        foreach (var row in rows)
        {
            foreach (var (name, value) in row.Cells)
            {
                if (!columns.TryGetValue(name, out var column))
                    report(row.File, row.Line, $"{schema.Name} has no column {name}");
                else if (column.Type != "TEXT" && value is string text && text.Length > 0 && !double.TryParse(text, out _))
                    report(row.File, row.Line, $"{schema.Name}.{name} takes a number, not \"{text}\"");
            }
            // Keys are compared as text. A missing key counts as an empty one, so the second row
            // without a key is reported too.
            if (key != null && !known.Add(Cell(row, key.Name)))
                report(row.File, row.Line, $"{schema.Name} has a second row {Cell(row, key.Name)}");
        }
    }

    private void CheckRules(TableSchema schema, TableRow row)
    {
        // This scope has no outer one, so rules can use the row's columns and the built-in
        // functions, but no definitions or lists of the files.
        var scope = new Scope();
        // Every column of the schema gets a value, since Get throws for an unknown name. Missing
        // or empty cells become "" for TEXT and 0 for other types.
        foreach (var column in schema.Columns)
            scope.Set(column.Name, row.Cells.TryGetValue(column.Name, out var value) && value is not "" ? value : column.Type == "TEXT" ? "" : 0.0);
        foreach (var rule in schema.Rules)
        {
            if (rule.When != null && !Values.IsTrue(rule.When(scope)))
                continue;
            var wanted = Values.Text(rule.Value(scope));
            // An empty result means that the row refers to nothing, which is allowed.
            if (wanted.Length == 0)
                continue;
            // The first four kinds test the value at once, while asset and icon only note it with
            // the first row that names it. Assets are stored in lower case, so "Ui:Sword" and
            // "ui:sword" are one entry, but icons keep their case.
            if (rule.Kind == "text" && !texts.Contains(wanted))
                report(row.File, row.Line, $"{schema.Name}: there is no text {wanted}");
            else if (rule.Kind == "row" && !HasRow(rule.Subject, wanted))
                report(row.File, row.Line, $"{schema.Name}: there is no {wanted} in {rule.Subject}");
            else if (rule.Kind == "one" && !rule.Subject.Split('|').Contains(wanted))
                report(row.File, row.Line, $"{schema.Name}: {wanted} is none of {rule.Subject.Replace("|", ", ", StringComparison.Ordinal)}");
            else if (rule.Kind == "file" && !sources.Exists(wanted))
                report(row.File, row.Line, $"{schema.Name}: there is no {wanted}");
            else if (rule.Kind == "asset")
                Assets.TryAdd($"{Values.Text(ExpressionReader.ReadText(rule.Subject)(scope))}:{wanted}".ToLowerInvariant(), row);
            else if (rule.Kind == "icon")
                Icons.TryAdd((Values.Text(ExpressionReader.ReadText(rule.Subject)(scope)), wanted), row);
        }
    }

    /// <summary>Whether a table has a row with this key. "tb_technique.ID" looks into another column than the key's.</summary>
    public bool HasRow(string table, string key) => Keys(table).Contains(key);

    private HashSet<string> Keys(string table) => m_keys.GetOrAdd(table, _ =>
    {
        // A table of the schema is searched by its IsKey column. Any other name is cut at its last
        // dot: "tb_technique.ID" means the column ID of tb_technique.
        var (name, column) = Schema.Find(table) is { } schema
            ? (table, schema.Columns.Find(c => c.IsKey)!.Name)
            : (table[..table.LastIndexOf('.')], table[(table.LastIndexOf('.') + 1)..]);
        return [.. rows.Where(row => row.Table == name).Select(row => Cell(row, column))];
    });

    private static string Cell(TableRow row, string column) => row.Cells.TryGetValue(column, out var value) ? Values.Text(value) : "";
}
