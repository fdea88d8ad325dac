/*
 * Lists a player's research, starts one for a price and a waiting time, and ends it early for
 * another price. No timer runs here: each request first calls Update with a time, so that research
 * which is due is settled before the state is used.
 */
using OVMod.Data;
using OVMod.Server.Api.Player;

namespace OVMod.Server.Api.Progress;

public static class ResearchRequests
{
    [Request<ANS_RESEARCHLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Research)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_RESEARCHLIST), Current(call).Records(call.Now));

    [Request<ANS_RESEARCHSTART>(EHttpVer.POST, HttpNetworkManager.Cmd_StartResearch)]
    public static byte[] Start(Call call)
    {
        Unlocks.Require(call, "SYSTEM_UNLOCK_RESEARCH");
        var row = Find(call.Read<REQ_RESEARCHSTART>().ResearchRefId);
        var state = call.My<ResearchState>();
        // Looks ahead by the slack, so research that is just about to end does not block the next
        // one.
        state.Update(call.Now.AddSeconds(ServerClock.Slack));
        var level = state.Levels.GetValueOrDefault(row.Id);
        var captain = call.My<Profile>().Lev;
        // The captain's level caps research: at level 5, research can go from 4 to 5 but no
        // further.
        Refusal.Unless(state.Running.Length == 0 && level < row.MaxLevel && captain >= row.PlayerLevel && level < captain);
        var price = row.CalculateLevelUpCost(level, out var currency);
        // Pay refuses when the player has too little, so it must come before the state changes.
        var points = call.My<Wallet>().Pay(currency, price);
        state.Running = row.Id;
        // Each level takes longer: from level 2 with a TimePerLevel of 10, it is 30 minutes, sent
        // as 1800 seconds.
        state.Ends = call.Now.AddMinutes((level + 1) * row.TimePerLevel);
        return Answer.Of(
            new ANS_RESEARCHSTART { ResearchRefId = row.Id, TargetLevel = level + 1, LeftTime = (level + 1) * row.TimePerLevel * 60 },
            points);
    }

    /// <summary>Finishes the running research at once, for a price. Refuses the request when the research has already ended by itself.</summary>
    [Request<ANS_RESEARCHEND>(EHttpVer.POST, HttpNetworkManager.Cmd_EndResearch)]
    public static byte[] End(Call call)
    {
        var row = Find(call.Read<REQ_RESEARCHEND>().ResearchRefId);
        var state = Current(call);
        Refusal.Unless(state.Running == row.Id);
        var price = row.CalculateImmLevelUpCost((state.Ends - call.Now).TotalSeconds - ServerClock.Slack, out var currency);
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
        Refusal.Unless(row is not null, DEF.DB_NODATA);
        return row!;
    }
}
