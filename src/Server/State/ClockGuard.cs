using System.Text.RegularExpressions;
using OVMod.Engine;

namespace OVMod.Server.State;

/// <summary>
/// The server runs on the device's clock, which a player may set back. Then every moment in the players' states moves back
/// by as much, so that refills, pauses and running timers go on from where they stood. Dates stay: a day that has been
/// paid is not paid again.
/// </summary>
public sealed partial class ClockGuard(Store store, ServerClock clock)
{
    /// <summary>The clock is written down this often, and smaller steps back are ignored.</summary>
    private static readonly TimeSpan s_tolerance = TimeSpan.FromSeconds(30);

    private DateTime? m_seen;

    /// <summary>Call before each request, outside its transaction.</summary>
    public void Check()
    {
        lock (store.Gate)
        {
            var now = clock.Now;
            if (m_seen is { } seen && (now - seen).Duration() < s_tolerance)
                return;
            m_seen = store.Work(() =>
            {
                var back = ServerClock.Parse(store.Ask("SELECT seen FROM clock") as string) - now;
                if (back >= s_tolerance)
                    MoveMomentsBack(back + s_tolerance); // a moment may be that much later than the time written down
                store.Run("INSERT OR REPLACE INTO clock VALUES (0, $1)", ServerClock.Text(now));
                return now;
            });
        }
    }

    /// <summary>A time as <see cref="ServerClock.Text"/> writes it, of this century. Midnight stands for a date.</summary>
    [GeneratedRegex(@"(?<="")2\d{3}-\d\d-\d\d (?!00:00:00)\d\d:\d\d:\d\d(?="")")]
    private static partial Regex Moment();

    private void MoveMomentsBack(TimeSpan back)
    {
        Log.Warning($"The clock has gone back by {back:c}");
        foreach (var owner in store.AskAll("SELECT DISTINCT owner FROM state WHERE owner != 0"))
        {
            foreach (var area in store.AskAll("SELECT area FROM state WHERE owner = $1", owner))
            {
                var json = (string)store.Ask("SELECT json FROM state WHERE owner = $1 AND area = $2", owner, area)!;
                var moved = Moment().Replace(json, moment => ServerClock.Text(ServerClock.Parse(moment.Value) - back));
                store.Run("UPDATE state SET json = $3 WHERE owner = $1 AND area = $2", owner, area, moved);
            }
        }
    }
}
