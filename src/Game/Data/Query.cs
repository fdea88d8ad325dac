using System.Globalization;
using SQLitePCL;

namespace OVMod.Data;

/// <summary>
/// A prepared query over the reference database. Values are read by column name, whatever its
/// case; a missing column or NULL reads as empty text or 0. A value is only read in the class it
/// is stored in: anything else is a fault of the data and raises an <see cref="InvalidDataException"/>.
/// Dispose it to let the next lookup of the same kind reuse it.
/// </summary>
public sealed class Query : IDisposable
{
    private readonly Database m_database;
    private readonly sqlite3_stmt m_statement;
    private readonly Dictionary<string, int> m_columns = new(StringComparer.OrdinalIgnoreCase);
    private readonly string[] m_names;
    private bool m_isIdle;

    internal Query(Database database, string text, sqlite3_stmt statement)
    {
        m_database = database;
        Sql = text;
        m_statement = statement;
        m_names = new string[raw.sqlite3_column_count(statement)];
        for (var i = 0; i < m_names.Length; i++)
        {
            m_names[i] = raw.sqlite3_column_name(statement, i).utf8_to_string();
            m_columns.TryAdd(m_names[i], i);
        }
    }

    /// <summary>The SQL text.</summary>
    public string Sql { get; }

    public int ColumnCount => m_names.Length;

    public string ColumnName(int column) => m_names[column];

    public Query Bind(int position, string value)
    {
        raw.sqlite3_bind_text(m_statement, position, value);
        return this;
    }

    public Query Bind(int position, long value)
    {
        raw.sqlite3_bind_int64(m_statement, position, value);
        return this;
    }

    /// <summary>Goes to the next row; false when there is none.</summary>
    public bool Step()
    {
        var result = raw.sqlite3_step(m_statement);
        if (result == raw.SQLITE_ROW)
            return true;
        if (result == raw.SQLITE_DONE)
            return false;
        throw new InvalidDataException($"{m_database.Error()} in: {Sql}");
    }

    public bool Has(string column) => m_columns.ContainsKey(column);

    public bool IsNull(string column) => !m_columns.TryGetValue(column, out var i) || IsNull(i);

    public bool IsNull(int column) => raw.sqlite3_column_type(m_statement, column) == raw.SQLITE_NULL;

    public string String(string column)
    {
        if (!Find(column, raw.SQLITE_TEXT, out var i))
            return "";
        return raw.sqlite3_column_text(m_statement, i).utf8_to_string();
    }

    public int Int(string column) =>
        Find(column, raw.SQLITE_INTEGER, out var i) ? unchecked((int)raw.sqlite3_column_int64(m_statement, i)) : 0;

    public uint UInt(string column) =>
        Find(column, raw.SQLITE_INTEGER, out var i) ? unchecked((uint)raw.sqlite3_column_int64(m_statement, i)) : 0;

    public double Double(string column) =>
        Find(column, raw.SQLITE_FLOAT, out var i) ? raw.sqlite3_column_double(m_statement, i) : 0;

    public float Float(string column) => (float)Double(column);

    /// <summary>Reads the double at a column's position, for code that goes through all columns.</summary>
    public double Double(int column)
    {
        if (IsNull(column))
            return 0;
        Require(column, raw.SQLITE_FLOAT);
        return raw.sqlite3_column_double(m_statement, column);
    }

    /// <summary>Whether the column has exactly the text TRUE.</summary>
    public bool IsTrue(string column) => String(column) == "TRUE";

    /// <summary>The member named by the column's text; the default for a missing, NULL, non-text or empty value.</summary>
    public T Enum<T>(string column, T defaultValue) where T : struct, Enum
    {
        if (!m_columns.TryGetValue(column, out var i) || raw.sqlite3_column_type(m_statement, i) != raw.SQLITE_TEXT)
            return defaultValue;
        var text = raw.sqlite3_column_text(m_statement, i).utf8_to_string();
        return text.Length == 0 ? defaultValue : EnumText<T>.Parse(text, column);
    }

    /// <summary>Gives the prepared statement back to the database.</summary>
    public void Dispose()
    {
        if (m_isIdle)
            return;
        m_isIdle = true;
        raw.sqlite3_reset(m_statement);
        raw.sqlite3_clear_bindings(m_statement);
        m_database.Return(this);
    }

    internal void Reuse() => m_isIdle = false;

    internal void Close() => m_statement.Dispose();

    private bool Find(string column, int storage, out int index)
    {
        if (!m_columns.TryGetValue(column, out index) || IsNull(index))
            return false;
        Require(index, storage);
        return true;
    }

    private void Require(int column, int storage)
    {
        if (raw.sqlite3_column_type(m_statement, column) != storage)
            throw new InvalidDataException(string.Create(CultureInfo.InvariantCulture,
                $"Column {m_names[column]} holds another kind of value than is read from it, in: {Sql}"));
    }

    private static class EnumText<T> where T : struct, Enum
    {
        private static readonly Dictionary<string, T> s_members = System.Enum.GetNames<T>().ToDictionary(n => n, System.Enum.Parse<T>);

        public static T Parse(string text, string column) => s_members.TryGetValue(text, out var value)
            ? value
            : throw new InvalidDataException($"Column {column}: {text} is no {typeof(T).Name}");
    }
}
