using System.Globalization;

namespace OVMod.Server.State;

/// <summary>The server's time, which a test may shift.</summary>
public sealed class ServerClock
{
    private const string Form = "yyyy-MM-dd HH:mm:ss";

    public TimeSpan Shift { get; set; }

    public DateTime Now => DateTime.UtcNow + Shift;

    public static string Text(DateTime time) => time.ToString(Form, CultureInfo.InvariantCulture);

    /// <summary>Reads a time that <see cref="Text"/> has written. An empty text gives the year 1970.</summary>
    public static DateTime Parse(string? text) =>
        DateTime.TryParseExact(text, Form, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) ? time : DateTime.UnixEpoch;
}
