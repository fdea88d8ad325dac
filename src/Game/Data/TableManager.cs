using OVMod.Engine.Content;
using OVMod.Template;

namespace OVMod.Data;

/// <summary>Creates the reference tables and loads them, either one a frame while a progress bar is shown, or all at once.</summary>
public sealed class TableManager : SystemSingleton<TableManager>
{
    /// <summary>A table class and its SQL table.</summary>
    public readonly record struct Reg(Type Type, string Name);

    private sealed record TableInfo(string TableName, Table Table);

    private static readonly OrderedDictionary<string, TableInfo> s_table = [];

    /// <summary>The bundle that carries the database, and the key that opens it (none when empty).</summary>
    public string m_sqlFileName = "";
    public string m_sqlPassword = "";

    /// <summary>Reads the asset that a bundle is named after: by default from the game's content, patches first.</summary>
    public Func<string, ReadOnlyMemory<byte>?> ReadBundle { get; set; } = ReadContent;

    /// <summary>True after a load in which every table loaded.</summary>
    public bool IsValid { get; private set; }

    /// <summary>
    /// Registers the tables and loads them over the next frames. The progress is reported before each table. At the end
    /// exactly one of the other two callbacks runs; the one for a failure gets a message for developers.
    /// </summary>
    public void Initialize(Reg[] regArray, Action<float>? progressCallback, Action? completedCallback, Action<string>? failedCallback = null)
    {
        Clear();
        foreach (var reg in regArray)
            Register(reg.Type, reg.Name);
        Run(Load(progressCallback, completedCallback, failedCallback));
    }

    protected override void Initialize()
    {
        base.Initialize();
        if (m_sqlFileName.Length == 0 && DatabaseSettings.Read(Content) is { } settings)
            (m_sqlFileName, m_sqlPassword) = settings;
    }

    /// <summary>Creates a table. Returns false when its class is registered already.</summary>
    public static bool Register(Type type, string tableName)
    {
        if (s_table.ContainsKey(type.FullName!))
        {
            Logger.Error("Already registered table - type name: " + type.FullName);
            return false;
        }
        var table = (Table)Activator.CreateInstance(type)!;
        table.TableName = tableName;
        table.Attach();
        s_table.Add(type.FullName!, new TableInfo(tableName, table));
        return true;
    }

    public static bool Register<T>(string tableName) where T : Table => Register(typeof(T), tableName);

    public static void Clear()
    {
        foreach (var info in s_table.Values)
            info.Table.Clear();
        s_table.Clear();
    }

    /// <summary>Loads all tables of a content folder at once, for programs without frames. Throws when anything fails.</summary>
    public static void LoadAll(ContentFolder content)
    {
        if (DatabaseSettings.Read(content) is not { } settings
            || !content.TryRead($"{settings.Bundle}:{DatabaseSettings.AssetOf(settings.Bundle)}", out var database))
            throw new InvalidDataException("There is no reference database in " + content.FullPath);
        LoadAll(database.Span, settings.Key);
    }

    /// <summary>Opens a database and loads all tables at once. Throws when anything fails.</summary>
    public static void LoadAll(ReadOnlySpan<byte> database, string password)
    {
        Clear();
        foreach (var reg in DataTableDef.s_tables)
            Register(reg.Type, reg.Name);
        DBMS.Initialize(database, password);
        foreach (var info in s_table.Values)
            if (LoadTable(info) is { } fault)
                throw new InvalidDataException(fault);
    }

    private IEnumerator<Wait> Load(Action<float>? progressCallback, Action? completedCallback, Action<string>? failedCallback)
    {
        IsValid = false;
        var fault = OpenDatabase();
        var count = 0;
        foreach (var info in s_table.Values.ToArray())
        {
            if (fault is not null)
                break;
            progressCallback?.Invoke((float)++count / s_table.Count);
            fault = LoadTable(info);
            if (fault is null)
                yield return Wait.EndOfFrame;
        }
        IsValid = fault is null;
        if (fault is null)
        {
            completedCallback?.Invoke();
            yield break;
        }
        Logger.Error(fault);
        failedCallback?.Invoke(fault);
    }

    private string? OpenDatabase()
    {
        try
        {
            if (ReadBundle(m_sqlFileName) is not { } database)
                return "There is no reference database " + m_sqlFileName;
            DBMS.Initialize(database.Span, m_sqlPassword);
            return null;
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            return e.Message;
        }
    }

    private static ContentFolder? Content => Boot.Settings?.Content ?? ContentFolder.Locate();

    private static ReadOnlyMemory<byte>? ReadContent(string bundle)
    {
        if (Content is not { } content || !content.TryRead($"{bundle}:{DatabaseSettings.AssetOf(bundle)}", out var bytes))
            return null;
        content.Close(bundle); // the next load may find a newer one
        return bytes;
    }

    private static string? LoadTable(TableInfo info)
    {
        try
        {
            return info.Table.LoadFromSQL() ? null : "Failed to load" + info.TableName;
        }
        catch (Exception e) when (e is InvalidDataException or FormatException or OverflowException)
        {
            return $"Failed to load{info.TableName}: {e.Message}";
        }
    }
}
