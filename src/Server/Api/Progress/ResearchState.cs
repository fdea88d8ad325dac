using OVMod.Data;

namespace OVMod.Server.Api.Progress;

/// <summary>Researches by id; one at a time can be on its way to the next level.</summary>
[Stored("ResearchState")]
public sealed class ResearchState
{
    public Dictionary<string, uint> Levels = [];

    /// <summary>The running research and the time at which it ends.</summary>
    public string Running = "", Ends = "";

    public void Update(DateTime now)
    {
        if (Running.Length > 0 && ServerClock.Parse(Ends) <= now)
            Complete();
    }

    public uint Complete()
    {
        var level = Levels.GetValueOrDefault(Running) + 1;
        Levels[Running] = level;
        Running = Ends = "";
        return level;
    }

    /// <summary>The share that the player's researches add to a stat, with the one that has ended by the clock meanwhile.</summary>
    public static double Bonus(Call call, string stat)
    {
        var state = call.My<ResearchState>();
        state.Update(call.Now);
        return state.Levels.Sum(l => ResearchTable.Instance.Find(l.Key) is { } row && row.Stats == stat ? row.IncreasePerLevel * l.Value : 0);
    }

    public List<RESEARCH_INFO> Records(DateTime now) => [.. Levels.Keys.Append(Running).Where(id => id.Length > 0).Distinct().Select(id => new RESEARCH_INFO
    {
        RefId = id,
        Level = Levels.GetValueOrDefault(id),
        TargetLevel = id == Running ? Levels.GetValueOrDefault(id) + 1 : 0,
        LeftTime = id == Running ? SecondsLeft(now) : 0,
    })];

    public uint SecondsLeft(DateTime now) => (uint)Math.Ceiling(Math.Max(0, (ServerClock.Parse(Ends) - now).TotalSeconds));
}
