using System.Diagnostics;
using System.Globalization;
using OVMod.Engine;

namespace OVMod.Server.State;

/// <summary>
/// The server's time. It follows the system's clock, which a player or a second system on the computer can set wrong, but it
/// never runs backwards: while the system's clock is behind it, it goes on by the time that passes there. So no stored time
/// ever has to be corrected.
/// </summary>
public sealed class ServerClock
{
    /// <summary>The seconds by which a game's clock may be ahead.</summary>
    public const double Slack = 3;

    private const string Form = "yyyy-MM-dd HH:mm:ss";

    /// <summary>How often the clock is stored. Other stored times can be later than it by this much.</summary>
    private static readonly TimeSpan s_interval = TimeSpan.FromSeconds(10);

    /// <summary>A new server starts at this time at the earliest, because the clock of a computer without a battery starts at 1970.</summary>
    private static readonly DateTime s_first = new(2026, 1, 1);

    private readonly Lock m_gate = new();
    private readonly Store m_store;
    private DateTime m_now, m_system, m_stored;
    private long m_read = Stopwatch.GetTimestamp();

    public ServerClock(Store store)
    {
        m_store = store;
        (m_now, m_system) = (Parse(Stored(0)), Parse(Stored(1)));
        if (Stored(1) is null)
        {
            // A new server, or a save from an older version, whose clock could go back. Then it has days that are later than the clock.
            var latest = store.Ask("SELECT max(max(ifnull(json_extract(json, '$.Day'), ''), ifnull(json_extract(json, '$.Clock'), ''))) FROM state");
            (m_now, m_system) = (new[] { m_now, s_first, Parse(latest as string) }.Max(), DateTime.MaxValue);
        }
        if (DateTime.UtcNow < m_now)
            m_now += s_interval;
        Store();
    }

    /// <summary>How far a test has set the system's clock ahead.</summary>
    public TimeSpan Shift { get; set; }

    /// <summary>The system's time, for dates that players know from outside the game. It can be wrong, and can go back.</summary>
    public DateTime SystemTime => DateTime.UtcNow + Shift;

    public DateTime Now
    {
        get
        {
            lock (m_gate)
            {
                var system = SystemTime;
                // A step back of the system's clock hides how much time has passed since the last call.
                var passed = system < m_system ? Stopwatch.GetElapsedTime(m_read) : system - m_system;
                if (system < m_system && m_now - system > s_interval)
                    Log.Warning($"The system's clock is behind the server's by {m_now - system:d\\.hh\\:mm\\:ss}");
                (m_system, m_read) = (system, Stopwatch.GetTimestamp());
                return m_now = system >= m_now ? system : m_now + passed;
            }
        }
    }

    /// <summary>Stores the clock, and once a day a copy of everything. Called before each request, outside its transaction.</summary>
    public void Keep()
    {
        lock (m_store.Gate)
        {
            var last = m_stored;
            if (Now - last < s_interval)
                return;
            m_store.Work(Store);
            if (m_stored.Date != last.Date)
                m_store.KeepCopy();
        }
    }

    /// <summary>Writes a time as the game reads it; nothing for a time that was never set.</summary>
    public static string Text(DateTime time) => time == default ? "" : time.ToString(Form, CultureInfo.InvariantCulture);

    /// <summary>Reads a time that <see cref="Text"/> has written. An empty text gives the year 1970.</summary>
    public static DateTime Parse(string? text) =>
        DateTime.TryParseExact(text, Form, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) ? time : DateTime.UnixEpoch;

    private string? Stored(int row) => m_store.Ask("SELECT seen FROM clock WHERE id = $1", row) as string;

    private int Store()
    {
        m_stored = Now;
        return m_store.Run("INSERT OR REPLACE INTO clock VALUES (0, $1), (1, $2)", Text(m_stored), Text(m_system));
    }
}
