/*
 * Reads the statements of a folder's text files and works out Rows and Texts, all within the
 * constructor. Split cuts the files into statements, Define stores definitions and written-out
 * lists, and later passes make the computed lists, the texts and the tables, each from what came
 * before. Each and ReadTexts hand their loops to Run, which makes a scope for each round and calls
 * back for the innermost ones. All passes share m_scope as the root scope. Try turns the expected
 * exceptions into reports, so one bad line does not stop the rest.
 */
using System.Text.RegularExpressions;
using OVMod.ContentBuilder.Stages;

namespace OVMod.ContentBuilder.Tables;

/// <summary>A row for the database, and the place in the content from which it comes.</summary>
public sealed record TableRow(string Table, Dictionary<string, object> Cells, string File, int Line);

/// <summary>
/// Reads content/tables and works out all rows. The files know these statements; what belongs to one is indented:
/// <code>
/// let price(grade) = 100 * 2 ^ grade
/// list unit                              a sheet: column names, then lines; two blanks or more between cells
/// list step for u in unit for s in 0..9  a list worked out from others: "column  value" lines
/// table tb_item                          rows written out as a sheet
/// table tb_upgrade for s in step where s.grade > 1
/// texts for u in unit                    "ID  English || Korean", with formulas in &lt; &gt;
/// </code>
/// A value that begins with = is a formula, any other a text that may have formulas in braces. In a table's
/// rows, index counts the rows of that table.
/// </summary>
public sealed partial class TableFiles
{
    /// <summary>
    /// Head is the whole first line with its keyword. Body holds the indented lines, trimmed, each
    /// with its own line number.
    /// </summary>
    private sealed record Statement(string File, int Line, string Head, List<(int Line, string Text)> Body);

    /// <summary>
    /// Either List is set, or From and To are. Where is null for a loop without a condition.
    /// </summary>
    private sealed record Loop(string Name, string? List, Expression? From, Expression? To, Expression? Where);

    private readonly Scope m_scope = new();
    /// <summary>
    /// The rows made so far by loops, by table. It outlives a statement, so a second loop statement
    /// for the same table goes on counting.
    /// </summary>
    private readonly Dictionary<string, int> m_counts = new(StringComparer.Ordinal);
    private readonly Action<string, int, string> m_report;

    public TableFiles(Sources sources, string folder, Action<string, int, string> report)
    {
        m_report = report;
        // This has to come before any formula runs, because bossed looks into this set.
        m_scope.BossScenes.UnionWith(StageBuilder.BossScenes(sources));
        // The list is kept because the passes below go over the statements several times, and a
        // lazy query would read and split the files each time.
        var statements = sources.Files(folder, "*.txt").SelectMany(file => Split(file, sources.ReadText(file))).ToList();
        // Definitions are stored here without being worked out, so a formula may use one that
        // stands further down or in another file.
        foreach (var statement in statements)
            Try(statement.File, statement.Line, () => Define(statement));
        // Computed lists are filled in the order of the statements. A list that loops over a
        // computed one further down would find it still empty.
        foreach (var statement in statements.Where(s => s.Head.StartsWith("list ") && s.Head.Contains(" for ")))
            Each(statement, "list ", AddLine);
        foreach (var statement in statements.Where(s => s.Head.StartsWith("texts")))
            ReadTexts(statement);
        // The ids go in after all texts statements and before the tables, so texted finds them in
        // a table's formulas but not yet in those of lists or texts.
        m_scope.Texts.UnionWith(Texts.Select(text => text.Id));
        foreach (var statement in statements.Where(s => s.Head.StartsWith("table ")))
            ReadTable(statement);
    }

    /// <summary>The rows in the order of the files. The game depends on this order.</summary>
    public List<TableRow> Rows { get; } = [];

    public List<TextLine> Texts { get; } = [];

    /// <summary>
    /// Cells are separated by tabs or by two blanks or more, so "a b  c" has the cells "a b" and
    /// "c".
    /// </summary>
    [GeneratedRegex(@"\t+| {2,}")]
    private static partial Regex Gap();

    [GeneratedRegex(@" for (\w+) in ")]
    private static partial Regex For();

    private static IEnumerable<Statement> Split(string file, string text)
    {
        Statement? statement = null;
        var number = 0;
        foreach (var line in text.Split('\n').Select(line => line.TrimEnd()))
        {
            number++;
            if (line.Length == 0 || line.TrimStart()[0] == '#')
                continue;
            // An indented line before any statement has nothing to belong to. It becomes a head
            // itself, which Define then rejects.
            if (char.IsWhiteSpace(line[0]) && statement != null)
            {
                statement.Body.Add((number, line.Trim()));
                continue;
            }
            // A statement is handed out only when the next one begins, as its body is complete
            // only then. The last one follows after the loop.
            if (statement != null)
                yield return statement;
            statement = new Statement(file, number, line, []);
        }
        if (statement != null)
            yield return statement;
    }

    private void Define(Statement statement)
    {
        var head = statement.Head;
        // The first = ends the name, so the formula may contain more of them. "let price(grade) =
        // 100 * 2 ^ grade" gives the name price and the parameter grade. A let without = falls
        // through to the error at the end.
        if (head.StartsWith("let ") && head.IndexOf('=') is var equals and > 0)
        {
            var name = head[4..equals].Trim();
            var open = name.IndexOf('(');
            var parameters = open < 0 ? [] : name[(open + 1)..^1].Split(',', StringSplitOptions.TrimEntries);
            name = open < 0 ? name : name[..open];
            if (!m_scope.Functions.TryAdd(name, (parameters, ExpressionReader.Read(head[(equals + 1)..]))))
                throw new FormatException($"{name} is defined twice");
        }
        else if (head.StartsWith("list "))
        {
            var name = head.Split(' ')[1];
            // The name is entered even for a computed list, because AddLine needs the entry.
            // TryAdd keeps an existing list, so several statements can add to the same one.
            m_scope.Lists.TryAdd(name, []);
            if (head.Contains(" for "))
                return;
            // These cells are plain values and not formulas, so they do not depend on definitions
            // that may not have been read yet.
            foreach (var (line, cells) in Sheet(statement))
                AddLine(name, new Line(statement.File, line, name, cells.ToDictionary(cell => cell.Column, cell => Values.Cell(cell.Value))));
        }
        else if (!head.StartsWith("table ") && !head.StartsWith("texts"))
        {
            throw new FormatException("This is no statement: let, list, table and texts are");
        }
    }

    private void AddLine(string list, Line line) => m_scope.Lists[list].Add(line);

    private void ReadTable(Statement statement)
    {
        if (statement.Head.Contains(" for "))
        {
            Each(statement, "table ", (table, line) =>
            {
                Rows.Add(new TableRow(table, line.Cells, line.File, line.Number));
                // The count goes up after the row is added, so the next round's index is one
                // higher.
                m_counts[table] = m_counts.GetValueOrDefault(table) + 1;
            });
            return;
        }
        var name = statement.Head["table ".Length..].Trim();
        Try(statement.File, statement.Line, () =>
        {
            // Each row has its own Try, so a failing formula costs that row alone. The formulas
            // run in the root scope, without loop variables.
            foreach (var (line, cells) in Sheet(statement))
                Try(statement.File, line, () => Rows.Add(new TableRow(name,
                    cells.ToDictionary(cell => cell.Column, cell => Cell(cell.Value)(m_scope)), statement.File, line)));
        });
    }

    private void ReadTexts(Statement statement)
    {
        if (!statement.Head.Contains(" for "))
        {
            foreach (var (line, text) in statement.Body)
                Try(statement.File, line, () => Texts.Add(TextLine.Read(text, statement.File, line)));
            return;
        }
        Try(statement.File, statement.Line, () =>
        {
            // The lines are parsed once and then worked out for each round. Formulas stand in < >
            // here, so braces are not their marks.
            var lines = statement.Body.ConvertAll(line => ExpressionReader.ReadText(line.Text, "<>"));
            Run(ReadLoops(statement.Head), 0, m_scope, (statement.File, statement.Line), (scope, at) =>
            {
                foreach (var line in lines)
                    Texts.Add(TextLine.Read((string)line(scope), at.File, at.Line));
            });
        });
    }

    /// <summary>Runs the loops of a statement, and creates a line from its "column  value" lines each time.</summary>
    private void Each(Statement statement, string keyword, Action<string, Line> add) => Try(statement.File, statement.Line, () =>
    {
        var name = statement.Head[keyword.Length..].Split(' ')[0];
        var columns = new List<(Expression Column, Expression Value)>();
        // A line that can't be parsed is reported and left out, and the other columns are still
        // used.
        foreach (var (line, text) in statement.Body)
            Try(statement.File, line, () =>
            {
                // Only the first gap separates, so the value may have gaps of its own: "name  a
                // b" gives name and "a  b".
                var parts = Gap().Split(text, 2);
                columns.Add((Cell(parts[0]), Cell(parts.Length > 1 ? parts[1] : "")));
            });
        Run(ReadLoops(statement.Head), 0, m_scope, (statement.File, statement.Line), (scope, at) =>
        {
            // The index is set before the cells are worked out, as their formulas may use it. It
            // starts at 1, and it stays 1 in computed lists, because AddLine does not count.
            // Adding 1.0 makes it a double, like the numbers of a range.
            scope.Set("index", m_counts.GetValueOrDefault(name) + 1.0);
            var cells = new Dictionary<string, object>(StringComparer.Ordinal);
            // Column names may be formulas too. A later line with the same column replaces the
            // earlier value, and a formula can't read the other cells, as they are not put into
            // the scope.
            foreach (var (column, value) in columns)
                cells[Values.Text(column(scope))] = value(scope);
            add(name, new Line(at.File, at.Line, name, cells));
        });
    });

    private static List<Loop> ReadLoops(string head)
    {
        // Split also returns the captured names: "list step for u in unit for s in 0..9" gives
        // "list step", "u", "unit", "s", "0..9". Names are therefore at odd places, each followed
        // by its source.
        var parts = For().Split(head);
        var loops = new List<Loop>();
        for (var i = 1; i < parts.Length; i += 2)
        {
            // The condition is cut off first, so that a ".." in it does not make the source a
            // range.
            var source = parts[i + 1].Split(" where ", 2);
            var where = source.Length > 1 ? ExpressionReader.Read(source[1]) : null;
            var range = source[0].Split("..");
            loops.Add(range.Length > 1
                ? new Loop(parts[i], null, ExpressionReader.Read(range[0]), ExpressionReader.Read(range[1]), where)
                : new Loop(parts[i], source[0].Trim(), null, null, where));
        }
        return loops;
    }

    /// <summary>Runs nested loops. An error is reported at the list's line for which the loop runs.</summary>
    private void Run(List<Loop> loops, int depth, Scope outer, (string File, int Line) at, Action<Scope, (string File, int Line)> body)
    {
        if (depth == loops.Count)
        {
            // Each round of the body has its own Try, so a failure loses that round and the others
            // still run.
            Try(at.File, at.Line, () => body(outer, at));
            return;
        }
        var loop = loops[depth];
        // The bounds are worked out in the outer scope, so an inner range can depend on an outer
        // loop's variable.
        var values = loop.List != null
            ? m_scope.List(loop.List)
            : Numbers(Values.Number(loop.From!(outer)), Values.Number(loop.To!(outer)));
        foreach (var value in values)
        {
            var scope = new Scope(outer);
            scope.Set(loop.Name, value);
            // A line of a list becomes the place for errors and results. A number has no place in
            // the files, so it keeps that of the loop around it.
            var place = value is Line line ? (line.File, line.Number) : at;
            Try(place.Item1, place.Item2, () =>
            {
                // The condition is tested before the inner loops start, so it can use this loop's
                // variable and outer ones, but not inner ones.
                if (loop.Where == null || Values.IsTrue(loop.Where(scope)))
                    Run(loops, depth + 1, scope, place, body);
            });
        }
    }

    private static IEnumerable<object> Numbers(double from, double to)
    {
        // Both ends count: 0..9 gives ten numbers. A start above the end gives none.
        for (var number = from; number <= to; number++)
            yield return number;
    }

    /// <summary>
    /// "=a + 1" is a formula, "x{a}" a text with a formula in it, and anything else a plain value
    /// that ignores the scope.
    /// </summary>
    private static Expression Cell(string text) => text.StartsWith('=')
        ? ExpressionReader.Read(text[1..])
        : text.Contains('{') ? ExpressionReader.ReadText(text) : _ => Values.Cell(text);

    private IEnumerable<(int Line, List<(string Column, string Value)> Cells)> Sheet(Statement statement)
    {
        if (statement.Body.Count == 0)
            yield break;
        // The first line of the body names the columns. A later line with another number of cells
        // is reported and skipped.
        var columns = Gap().Split(statement.Body[0].Text);
        foreach (var (line, text) in statement.Body.Skip(1))
        {
            var cells = Gap().Split(text);
            if (cells.Length == columns.Length)
                yield return (line, [.. columns.Zip(cells)]);
            else
                m_report(statement.File, line, $"There are {cells.Length} cells for {columns.Length} columns");
        }
    }

    private void Try(string file, int line, Action action)
    {
        try
        {
            // FormatException comes from the formulas and statements themselves, the other two
            // from bad positions, such as part beyond the last piece, or from repeated column
            // names. Other exceptions pass through and end the reading.
            action();
        }
        catch (Exception e) when (e is FormatException or ArgumentException or IndexOutOfRangeException)
        {
            m_report(file, line, e.Message);
        }
    }
}
