/*
 * Keeps a player's researches and answers the requests to list them, start one and finish one
 * early for a price. Nothing runs between requests: the end time is stored as text, and every
 * request first lets Update complete a research that is past it. After that, a filled Running
 * means a research with time left. Bonus does the same catch-up for code that needs a stat.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Research;

/// <summary>Researches by id; one at a time can be on its way to the next level.</summary>
public sealed class ResearchState
{
    public Dictionary<string, uint> Levels = [];

    /// <summary>The research on its way, and when it is there.</summary>
    public string Running = "", Ends = "";

    public void Update(DateTime now)
    {
        if (Running.Length > 0 && ServerClock.Parse(Ends) <= now) Complete();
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
        // A row that adds 2 per level gives 6 at level 3; rows for other stats and ids without a
        // row give 0.
        return state.Levels.Sum(l => ResearchTable.Instance.Find(l.Key) is { } row && row.Stats == stat ? row.IncreasePerLevel * l.Value : 0);
    }

    /// <summary>
    /// Running is appended because a first research has no entry in Levels yet. Distinct drops the
    /// double when it has one, and the length check drops the empty id of an idle state.
    /// </summary>
    public List<RESEARCH_INFO> Records(DateTime now) => [.. Levels.Keys.Append(Running).Where(id => id.Length > 0).Distinct().Select(id => new RESEARCH_INFO
    {
        RefId = id,
        Level = Levels.GetValueOrDefault(id),
        TargetLevel = id == Running ? Levels.GetValueOrDefault(id) + 1 : 0,
        LeftTime = id == Running ? SecondsLeft(now) : 0,
    })];

    public uint SecondsLeft(DateTime now) => (uint)Math.Ceiling(Math.Max(0, (ServerClock.Parse(Ends) - now).TotalSeconds));
}

public static class ResearchRequests
{
    [Request<ANS_RESEARCHLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Research)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_RESEARCHLIST), Current(call).Records(call.Now));

    [Request<ANS_RESEARCHSTART>(EHttpVer.POST, HttpNetworkManager.Cmd_StartResearch)]
    public static byte[] Start(Call call)
    {
        var row = Find(call.Read<REQ_RESEARCHSTART>().ResearchRefId);
        var state = Current(call);
        var level = state.Levels.GetValueOrDefault(row.Id);
        var captain = call.My<Profile>().Lev;
        // The last condition keeps a research from passing the captain's level: at captain level
        // 5, level 4 may go to 5, but 5 may not go to 6.
        Refusal.Unless(state.Running.Length == 0 && level < row.MaxLevel && captain >= row.PlayerLevel && level < captain);
        var price = row.CalculateLevelUpCost(level, out var currency);
        var points = call.My<Wallet>().Pay(currency, price);
        state.Running = row.Id;
        // The time grows with the target level: from level 2, at 10 minutes per level, it is 30
        // minutes, which the answer gives as 1800 seconds.
        state.Ends = ServerClock.Text(call.Now.AddMinutes((level + 1) * row.TimePerLevel));
        return Answer.Of(
            new ANS_RESEARCHSTART { ResearchRefId = row.Id, TargetLevel = level + 1, LeftTime = (level + 1) * row.TimePerLevel * 60 },
            points);
    }

    /// <summary>Pays to have it at once. One that has come to its end by itself is not running any more.</summary>
    [Request<ANS_RESEARCHEND>(EHttpVer.POST, HttpNetworkManager.Cmd_EndResearch)]
    public static byte[] End(Call call)
    {
        var row = Find(call.Read<REQ_RESEARCHEND>().ResearchRefId);
        var state = Current(call);
        Refusal.Unless(state.Running == row.Id);
        // Current has already completed a research whose time is over, so the seconds left are
        // above 0 here.
        var price = row.CalculateImmLevelUpCost((ServerClock.Parse(state.Ends) - call.Now).TotalSeconds, out var currency);
        var points = call.My<Wallet>().Pay(currency, price);
        return Answer.Of(new ANS_RESEARCHEND { ResearchRefId = row.Id, Level = state.Complete() }, points);
    }

    private static ResearchState Current(Call call)
    {
        var state = call.My<ResearchState>();
        state.Update(call.Now);
        return state;
    }

    private static Data.Research Find(string id)
    {
        var row = ResearchTable.Instance.Find(id);
        Refusal.Unless(row is not null);
        return row!;
    }
}
