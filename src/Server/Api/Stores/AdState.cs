namespace OVMod.Server.Api.Stores;

/// <summary>The videos that a player has watched today, by kind.</summary>
[Stored("AdState")]
public sealed class AdState
{
    /// <summary>The limit for a day and the seconds between two videos, from "content/server/clips.txt".</summary>
    private static readonly Dictionary<EWATCHAD_TYPE, (uint Most, uint Pause)> s_kinds = ServerContent.Sheet("clips.txt")
        .ToDictionary(line => Enum.Parse<EWATCHAD_TYPE>("WATCHAD_TYPE_" + line["kind"]), line => (line.Number("most"), line.Number("pause")));

    public Dictionary<EWATCHAD_TYPE, uint> Watched = [];
    public Dictionary<EWATCHAD_TYPE, DateTime> Last = [];
    public DateOnly Day;

    public static IEnumerable<EWATCHAD_TYPE> Kinds => s_kinds.Keys;

    public static AdState Current(Call call)
    {
        var state = call.My<AdState>();
        if (call.Today <= state.Day)
            return state;
        state.Day = call.Today;
        state.Watched.Clear();
        return state;
    }

    /// <summary>Counts a watched video. Refuses the request when the day's limit is reached or the last video is too recent.</summary>
    public void Watch(EWATCHAD_TYPE kind, DateTime now)
    {
        var info = Record(kind, now);
        Refusal.Unless(info.Count < info.MaxCount && info.Time >= info.RewardTime);
        Watched[kind] = info.Count + 1;
        Last[kind] = now;
    }

    /// <summary>The record for the game, which offers the next video when the reward time is over.</summary>
    public WATCHAD_INFO Record(EWATCHAD_TYPE kind, DateTime now)
    {
        Refusal.Unless(s_kinds.TryGetValue(kind, out var rule));
        var passed = (now - Last.GetValueOrDefault(kind)).TotalSeconds;
        return new WATCHAD_INFO
        {
            Type = (byte)kind,
            Count = Watched.GetValueOrDefault(kind),
            MaxCount = rule.Most,
            Time = (uint)Math.Clamp(passed, 0, rule.Pause),
            RewardTime = rule.Pause,
        };
    }
}
