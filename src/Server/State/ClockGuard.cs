using System.Text.RegularExpressions;
using OVMod.Engine;

namespace OVMod.Server.State;

/// <summary>
/// Handles a clock that is set back. The server uses the device's clock, which a player can change. When it goes back, all
/// times in the players' states are moved back by the same amount, so that refills, waiting times and timers continue from
/// where they were. Dates without a time stay, so that a day's reward is not paid twice.
/// </summary>
public sealed partial class ClockGuard(Store store, ServerClock clock)
{
    /// <summary>How often the clock is stored. Smaller steps back are ignored.</summary>
    private static readonly TimeSpan s_tolerance = TimeSpan.FromSeconds(30);

    private DateTime? m_seen;

    /// <summary>Called before each request, outside its transaction.</summary>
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
                    MoveMomentsBack(back + s_tolerance); // the stored times can be up to this much later than the stored clock
                store.Run("INSERT OR REPLACE INTO clock VALUES (0, $1)", ServerClock.Text(now));
                return now;
            });
        }
    }

    /// <summary>Matches a time as <see cref="ServerClock.Text"/> writes it. Midnight marks a date, which is not matched.</summary>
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
