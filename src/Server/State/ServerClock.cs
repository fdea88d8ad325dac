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

    /// <summary>The seconds by which a game's clock may be behind: it is set by whole seconds, and by an answer that took its time.</summary>
    private const double GameIsBehind = 2;

    private const string Form = "yyyy-MM-dd HH:mm:ss";

    /// <summary>How often the clock is stored. Other stored times can be later than it by this much.</summary>
    private static readonly TimeSpan s_interval = TimeSpan.FromSeconds(10);

    /// <summary>
    /// A new server starts at this time at the earliest. Any time before is wrong: without a battery, a computer's clock starts
    /// at 1970 or so.
    /// </summary>
    private static readonly DateTime s_first = new(2026, 1, 1);

    private readonly Lock m_gate = new();
    private readonly Store m_store;
    private DateTime m_now, m_stored;
    private long m_read = Stopwatch.GetTimestamp();

    /// <summary>
    /// How far the server's time was ahead of the system's when that was last read, and when that was last before
    /// <see cref="s_first"/>. So the step from 1970 to the right time does not count as half a century.
    /// </summary>
    private TimeSpan m_lead, m_leadBefore;

    public ServerClock(Store store)
    {
        m_store = store;
        m_now = Parse(Stored(0));
        if (Stored(1) is { } system)
        {
            (m_lead, m_leadBefore) = (m_now - Parse(system), m_now - Parse(Stored(2) ?? Stored(0)));
        }
        else
        {
            // A new server, or a save from before 28 December 2026, whose clock could go back. Then it has days that are later than the clock.
            var latest = store.Ask("SELECT max(max(ifnull(json_extract(json, '$.Day'), ''), ifnull(json_extract(json, '$.Clock'), ''))) FROM state");
            m_now = new[] { m_now, s_first, Parse(latest as string) }.Max();
        }
        if (SystemClock.UtcNow < m_now)
            m_now += s_interval;
        Store();
    }

    /// <summary>How far a test has set the system's clock ahead.</summary>
    public TimeSpan Shift { get; set; }

    /// <summary>The system's time, for dates that players know from outside the game. It can be wrong, and can go back.</summary>
    public DateTime SystemTime => SystemClock.UtcNow + Shift;

    public DateTime Now
    {
        get
        {
            lock (m_gate)
            {
                var system = SystemTime;
                ref var lead = ref (system < s_first ? ref m_leadBefore : ref m_lead);
                var now = system >= m_now ? system : system + lead;
                if (now < m_now)
                {
                    // The system's clock was set back, which hides how much time has passed since the last call.
                    now = m_now + Stopwatch.GetElapsedTime(m_read);
                    if (now - system - lead > s_interval)
                        Log.Warning($"The system's clock is behind the server's by {now - system:d\\.hh\\:mm\\:ss}");
                }
                (m_now, lead, m_read) = (now, now - system, Stopwatch.GetTimestamp());
                return now;
            }
        }
    }

    /// <summary>Stores the clock, and sees to the daily copy. Called before each request, outside its transaction.</summary>
    public void Keep()
    {
        lock (m_store.Gate)
        {
            if (Now - m_stored < s_interval)
                return;
            m_store.Work(Store);
            m_store.KeepCopy();
        }
    }

    /// <summary>Writes a time as the game reads it; nothing for a time that was never set.</summary>
    public static string Text(DateTime time) => time == default ? "" : time.ToString(Form, CultureInfo.InvariantCulture);

    /// <summary>
    /// Writes the time from which a value refills. It lies a little in the past, because a game's clock is up to a second behind
    /// and would otherwise show one too few.
    /// </summary>
    public static string RefillText(DateTime time) => Text(time.AddSeconds(-GameIsBehind));

    /// <summary>Reads a time that <see cref="Text"/> has written. An empty text gives the year 1970.</summary>
    public static DateTime Parse(string? text) =>
        DateTime.TryParseExact(text, Form, CultureInfo.InvariantCulture, DateTimeStyles.None, out var time) ? time : DateTime.UnixEpoch;

    private string? Stored(int row) => m_store.Ask("SELECT seen FROM clock WHERE id = $1", row) as string;

    private int Store()
    {
        m_stored = Now;
        return m_store.Run("INSERT OR REPLACE INTO clock VALUES (0, $1), (1, $2), (2, $3)",
            Text(m_stored), Text(m_stored - m_lead), Text(m_stored - m_leadBefore));
    }
}
