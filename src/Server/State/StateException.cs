using System.Text.Json;
using Microsoft.Data.Sqlite;

namespace OVMod.Server.State;

/// <summary>The database file cannot be used, for a reason that the player can remove.</summary>
/// <param name="textId">The id of the text that explains the reason, in content/texts/start.txt</param>
public sealed class StateException(string textId, Exception? cause = null) : Exception(cause?.Message ?? textId, cause)
{
    public const string Damaged = "SERVER_STATE_DAMAGED", Doubtful = "SERVER_STATE_DOUBTFUL", NotWritable = "SERVER_STATE_NOT_WRITABLE", InUse = "SERVER_STATE_IN_USE", Newer = "SERVER_STATE_NEWER";

    // Error codes of SQLite.
    private const int WrongTables = 1, Busy = 5, Locked = 6, ReadOnly = 8, IoError = 10, Corrupt = 11, Full = 13, CannotOpen = 14, NotADatabase = 26;

    /// <summary>What an <see cref="IOException"/> has as its code on a full disk: on Linux and macOS, and on Windows.</summary>
    private const int NoSpace = 28, DiskFull = unchecked((int)0x80070070);

    public string TextId { get; } = textId;

    /// <summary>The text id for an exception that the database file has caused; null for any other exception.</summary>
    public static string? ReasonOf(Exception e) => e switch
    {
        StateException known => known.TextId,
        SqliteException { SqliteErrorCode: Busy or Locked } => InUse,
        SqliteException { SqliteErrorCode: ReadOnly or IoError or Full or CannotOpen } or UnauthorizedAccessException or IOException { HResult: NoSpace or DiskFull } => NotWritable,
        SqliteException { SqliteErrorCode: WrongTables or Corrupt or NotADatabase } or JsonException => Damaged,
        _ => null,
    };
}
