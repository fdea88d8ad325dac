/*
 * Finds the values of names and functions while formulas are worked out. Get walks from the
 * innermost scope outwards and then tries definitions without parameters, while Call runs a
 * definition of the files or else a built-in function. Each scope has its own m_values but takes
 * Functions, Lists, Texts and BossScenes from its outer scope, so a whole chain shares one set of
 * them. A Line can be such a value too, and its indexer reads a cell.
 */
using System.Globalization;

namespace OVMod.ContentBuilder.Tables;

/// <summary>A line of a list, with its cells by column name.</summary>
public sealed class Line(string file, int number, string list, Dictionary<string, object> cells)
{
    public string File { get; } = file;
    public int Number { get; } = number;
    public Dictionary<string, object> Cells { get; } = cells;

    public object this[string column] => Cells.TryGetValue(column, out var value)
        ? value
        : throw new FormatException($"The list {list} has no column {column}");
}

/// <summary>The names that a formula can use: loop variables, then definitions of the files, then built-in functions.</summary>
public sealed class Scope(Scope? outer = null)
{
    private readonly Dictionary<string, object> m_values = new(StringComparer.Ordinal);

    public Dictionary<string, (string[] Parameters, Expression Body)> Functions { get; } = outer?.Functions ?? new(StringComparer.Ordinal);

    public Dictionary<string, List<Line>> Lists { get; } = outer?.Lists ?? new(StringComparer.Ordinal);

    /// <summary>The ids of the texts that the tables define themselves.</summary>
    public HashSet<string> Texts { get; } = outer?.Texts ?? new(StringComparer.Ordinal);

    /// <summary>The scenes of the stages that have a boss.</summary>
    public HashSet<string> BossScenes { get; } = outer?.BossScenes ?? new(StringComparer.Ordinal);

    public void Set(string name, object value) => m_values[name] = value;

    public object Get(string name)
    {
        // The innermost scope wins, so a loop variable hides one of the same name further out.
        for (var scope = this; scope != null; scope = scope.Outer)
            if (scope.m_values.TryGetValue(name, out var value))
                return value;
        // The body is worked out anew on each use, in the scope that asks. Such a definition
        // therefore sees the loop variables at the place of use, unlike one with parameters.
        return Functions.TryGetValue(name, out var function) && function.Parameters.Length == 0
            ? function.Body(this)
            : throw new FormatException($"Nothing is called {name}");
    }

    public Scope Root => Outer?.Root ?? this;

    private Scope? Outer { get; } = outer;

    public object Call(string name, object[] values)
    {
        // Definitions come before the built-in names, so one called min takes the place of the
        // built-in min.
        if (Functions.TryGetValue(name, out var function))
        {
            if (function.Parameters.Length != values.Length)
                throw new FormatException($"{name} takes {function.Parameters.Length} values");
            // The new scope hangs under the root and not under the caller, so the body sees the
            // caller's loop variables only if they are passed as values.
            var inner = new Scope(Root);
            for (var i = 0; i < values.Length; i++)
                inner.Set(function.Parameters[i], values[i]);
            return function.Body(inner);
        }
        double N(int i) => i < values.Length ? Values.Number(values[i]) : throw new FormatException($"{name} needs more values");
        string T(int i) => i < values.Length ? Values.Text(values[i]) : throw new FormatException($"{name} needs more values");
        // Positions count from 0: pick(1, a, b) gives b. round(37, 5) rounds 7.4 to 7 and gives
        // 35. param gives an empty text for a missing part or for "-", where part throws. has
        // compares whole entries, so "ab|c" does not have "a".
        return name switch
        {
            "min" => values.Min(Values.Number),
            "max" => values.Max(Values.Number),
            "abs" => Math.Abs(N(0)),
            "floor" => Math.Floor(N(0)),
            "ceil" => Math.Ceiling(N(0)),
            "round" => values.Length > 1 ? Math.Round(N(0) / N(1), MidpointRounding.AwayFromZero) * N(1) : Math.Round(N(0), MidpointRounding.AwayFromZero),
            "nice" => Nice(N(0)),
            "pick" => values[1 + (int)N(0)],
            "pad" => ((int)N(0)).ToString("D" + T(1), CultureInfo.InvariantCulture),
            "upper" => T(0).ToUpperInvariant(),
            "lower" => T(0).ToLowerInvariant(),
            "slug" => T(0).ToLowerInvariant().Replace('_', '-'),
            "cut" => T(0)[..^(int)N(1)],
            "begins" => Values.From(T(0).StartsWith(T(1), StringComparison.Ordinal)),
            "part" => T(0).Split('|')[(int)N(1)],
            "param" => T(0).Split('/').ElementAtOrDefault((int)N(1)) is { } found and not "-" ? found : "",
            "has" => Values.From(('|' + T(0) + '|').Contains('|' + T(1) + '|')),
            "find" => Find(T(0), "id", values[1]) ?? throw new FormatException($"The list {values[0]} has no line {T(1)}"),
            "exists" => Values.From(Find(T(0), "id", values[1]) != null),
            "texted" => Values.From(Texts.Contains(T(0))),
            "bossed" => Values.From(BossScenes.Contains(T(0))),
            "count" => (double)(values.Length == 1 ? List(T(0)).Count : List(T(0)).Count(line => Values.AreEqual(line[T(1)], values[2]))),
            "at" => List(T(0))[(int)N(1)],
            _ => throw new FormatException($"There is no function {name}"),
        };
    }

    public List<Line> List(string name) =>
        Lists.TryGetValue(name, out var list) ? list : throw new FormatException($"There is no list {name}");

    /// <summary>
    /// Returns the first match, or null. Lines are tried in order, and one without the column makes
    /// the indexer throw.
    /// </summary>
    private Line? Find(string list, string column, object key) => List(list).Find(line => Values.AreEqual(line[column], key));

    /// <summary>Rounds a price to two significant digits.</summary>
    private static double Nice(double value)
    {
        // For 1234 the unit is 100, so 12.34 becomes 12 and the result 1200. Below 100 the unit is
        // 1, which also keeps zero and negative values away from the logarithm. Halves go to the
        // even number, so 1250 gives 1200.
        var unit = value < 100 ? 1 : Math.Pow(10, Math.Floor(Math.Log10(value)) - 1);
        return Math.Round(value / unit) * unit;
    }
}
