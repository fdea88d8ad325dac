using System.Collections;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text;

namespace OVMod.Data;

/// <summary>
/// The base of every reference table. Rows and lists are read when they are first needed, and then kept; some tables read
/// all their rows at the start. To be used on the main thread only.
/// </summary>
public abstract class GenericTable<T, D> : Table, IEnumerable<KeyValuePair<string, D>>
    where T : GenericTable<T, D>, new()
    where D : Row, new()
{
    protected const string LoadFailed = "Failed to load data from SQL";

    private static T? s_instance;
    private static T? s_absent;

    private readonly Dictionary<string, D> m_dataTable = new(StringComparer.Ordinal);
    private readonly Dictionary<string, List<D>> m_lists = new(StringComparer.Ordinal);
    private string? m_findQuery;

    /// <summary>The registered table. Before the tables are loaded this is an empty one, which finds nothing.</summary>
    public static T Instance => s_instance ?? (s_absent ??= new T());

    public static bool IsRegistered => s_instance is not null;

    /// <summary>The column that look-ups by key compare.</summary>
    public abstract string KeyField { get; }

    /// <summary>The rows that have been read so far.</summary>
    protected Dictionary<string, D>.ValueCollection Values => m_dataTable.Values;

    internal override void Attach() => s_instance ??= (T)this;

    public override void Clear()
    {
        foreach (var row in m_dataTable.Values)
            row.Clear();
        m_dataTable.Clear();
        m_lists.Clear();
        if (s_instance == this)
            s_instance = null;
    }

    /// <summary>Keeps a row under its key. If the key exists already, the first row stays.</summary>
    public virtual bool AddData(D data)
    {
        if (!m_dataTable.TryAdd(data.Key ?? "", data))
            Logger.Warning("Key already exist in table - key: " + data.Key);
        return true;
    }

    public virtual bool LoadData(Query query)
    {
        var data = new D();
        if (data.Load(query))
            return AddData(data);
        Logger.Error($"{LoadFailed} - table: {TableName}, key: {data.Key}");
        return false;
    }

    public virtual D? Find(string? key)
    {
        if (string.IsNullOrEmpty(key) || TableName.Length == 0)
            return null;
        if (m_dataTable.TryGetValue(key, out var row))
            return row;
        m_findQuery ??= $"SELECT * FROM {TableName} WHERE {KeyField} = ?1 LIMIT 1";
        row = ReadFirst(DBMS.Query(m_findQuery)?.Bind(1, key));
        if (row is not null)
            m_dataTable.Add(key, row);
        return row;
    }

    public D? Find(uint key) => Find(KeyInt2Str(key));

    public virtual string KeyInt2Str(uint key) => key.ToString(CultureInfo.InvariantCulture);

    public virtual string? MakeQuery(string? where) =>
        string.IsNullOrEmpty(where) ? "SELECT * FROM " + TableName : $"SELECT * FROM {TableName} WHERE {where}";

    /// <summary>The rows that meet a condition (all without one), in the order of <see cref="Row.Compare"/>.</summary>
    public virtual List<D> GetList(string? where = null) => GetList(where, []);

    /// <summary>Does the same with values for the condition's ?1, ?2 and so on: texts and whole numbers.</summary>
    protected List<D> GetList(string? where, params ReadOnlySpan<object> values) => Select(MakeQuery(where), true, values);

    /// <summary>Finds a row by its key, without creating a string if the row has been read before.</summary>
    protected D? Find(ReadOnlySpan<char> key) =>
        m_dataTable.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(key, out var row) ? row : Find(key.ToString());

    protected bool TryGetKept(string key, [MaybeNullWhen(false)] out D row) => m_dataTable.TryGetValue(key, out row);

    /// <summary>The first row that meets a condition, in the database's order.</summary>
    protected D? First(string where, params ReadOnlySpan<object> values) =>
        Select($"SELECT * FROM {TableName} WHERE {where} LIMIT 1", false, values) is [var row, ..] ? row : null;

    /// <summary>All rows that meet a condition, in the database's order.</summary>
    protected List<D> All(string? where, params ReadOnlySpan<object> values) =>
        Select(string.IsNullOrEmpty(where) ? "SELECT * FROM " + TableName : $"SELECT * FROM {TableName} WHERE {where}", false, values);

    /// <summary>Reads all rows at once, for tables that need them from the start.</summary>
    protected bool LoadAll(string? order = null)
    {
        using var query = DBMS.Query($"SELECT * FROM {TableName}{order}");
        while (query?.Step() ?? false)
            if (!LoadData(query))
                return false;
        return true;
    }

    /// <summary>All rows of an SQL query, in its order or in that of <see cref="Row.Compare"/>.</summary>
    protected List<D> Select(string? sql, bool sort, ReadOnlySpan<object> values)
    {
        if (sql is null || TableName.Length == 0 || !DBMS.IsOpen)
            return [];
        var key = MakeListKey(sql, sort, values);
        if (!m_lists.TryGetValue(key, out var rows))
        {
            rows = Read(sql, values);
            if (sort)
                rows = [.. rows.Order(Comparer<D>.Create(static (a, b) => a.Compare(b)))];
            m_lists.Add(key, rows);
        }
        return [.. rows];
    }

    private static List<D> Read(string sql, ReadOnlySpan<object> values)
    {
        var rows = new List<D>();
        using var query = DBMS.Query(sql)!;
        for (var i = 0; i < values.Length; i++)
        {
            if (values[i] is string text)
                query.Bind(i + 1, text);
            else
                query.Bind(i + 1, Convert.ToInt64(values[i], CultureInfo.InvariantCulture));
        }
        while (query.Step())
            rows.Add(ReadRow(query));
        return rows;
    }

    private static D? ReadFirst(Query? query)
    {
        using (query)
            return query?.Step() ?? false ? ReadRow(query) : null;
    }

    private static D ReadRow(Query query)
    {
        var row = new D();
        if (!row.Load(query))
            Logger.Error(LoadFailed);
        return row;
    }

    private static string MakeListKey(string sql, bool sort, ReadOnlySpan<object> values)
    {
        if (values.Length == 0 && !sort)
            return sql;
        var key = new StringBuilder(sql).Append(sort ? '\n' : '\t');
        foreach (var value in values)
            key.Append(CultureInfo.InvariantCulture, $"{value}\n");
        return key.ToString();
    }

    public IEnumerator<KeyValuePair<string, D>> GetEnumerator() => m_dataTable.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
