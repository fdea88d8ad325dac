using OVMod.Data;

namespace OVMod.Server.Api.Progress;

/// <summary>The levels of a player's research by id. Only one research can run at a time.</summary>
[Stored("ResearchState")]
public sealed class ResearchState
{
    public Dictionary<string, uint> Levels = [];

    /// <summary>The running research and the time at which it ends.</summary>
    public string Running = "";
    public DateTime Ends;

    public void Update(DateTime now)
    {
        if (Running.Length > 0 && Ends <= now)
            Complete();
    }

    public uint Complete()
    {
        var level = Levels.GetValueOrDefault(Running) + 1;
        Levels[Running] = level;
        (Running, Ends) = ("", default);
        return level;
    }

    /// <summary>The sum of the bonuses that the player's research gives to a stat. Also finishes the running research if its time is over.</summary>
    public static double Bonus(Call call, string stat)
    {
        var state = call.My<ResearchState>();
        state.Update(call.Now);
        return state.Levels.Sum(l => ResearchTable.Instance.Find(l.Key) is { } row && row.Stats == stat ? row.IncreasePerLevel * l.Value : 0);
    }

    /// <summary>A battle's reward with the bonus from the player's research.</summary>
    public static uint Earned(Call call, string article, uint amount) =>
        WeightedDraw.Round(amount * (1 + Bonus(call, article == Configure.GAME_POINTS ? "GPI" : article)));

    public List<RESEARCH_INFO> Records(DateTime now) => [.. Levels.Keys.Append(Running).Where(id => id.Length > 0).Distinct().Select(id => new RESEARCH_INFO
    {
        RefId = id,
        Level = Levels.GetValueOrDefault(id),
        TargetLevel = id == Running ? Levels.GetValueOrDefault(id) + 1 : 0,
        LeftTime = id == Running ? SecondsLeft(now) : 0,
    })];

    public uint SecondsLeft(DateTime now) => (uint)Math.Ceiling(Math.Max(0, (Ends - now).TotalSeconds));
}
