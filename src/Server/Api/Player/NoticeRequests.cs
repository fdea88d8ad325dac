using OVMod.Server.Api.SiegeWar;
using OVMod.SubSystem;

namespace OVMod.Server.Api.Player;

public static class NoticeRequests
{
    /// <summary>
    /// Sends the notices, and after each of them what waits for the player. Each line of "content/server/notices.txt" is one, either
    /// as plain text or as a text id, which the game translates. The lobby shows the second line first.
    /// </summary>
    [Request<ANS_NOTICELIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Notice)]
    public static byte[] List(Call call)
    {
        var notices = ServerContent.Read("notices.txt").Split('\n', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        string[] waiting = [.. Waiting(call)];
        var lines = notices.Length == 0 ? waiting : notices.SelectMany(notice => (string[])[notice, .. waiting]);
        return Answer.Of(default(ANS_NOTICELIST), lines.Select(line => new NOTICE_INFO { Notice = line }).ToList());
    }

    /// <summary>Sends an empty list, because this server has no campaigns with bonuses.</summary>
    [Request<ANS_BOOSTING>(EHttpVer.POST, HttpNetworkManager.Cmd_Boosting)]
    public static byte[] Campaigns(Call call) => Answer.Of(default(ANS_BOOSTING), new List<BOOST_INFO>());

    private static IEnumerable<string> Waiting(Call call)
    {
        if (Siege.Open(call).State.Holds.Values.Any(hold => hold.Owner == call.User && Siege.Earned(hold, call.Now) >= SiegeRules.RewardStepSeconds))
            yield return "NOTICE_TRIBUTE";
        if (call.My<Barracks>().Units.Exists(unit => unit.UnitInfo.ExploreDestination != 0 && ServerClock.Parse(unit.UnitInfo.ExploreCompletionTime) <= call.Now))
            yield return "NOTICE_EXPLORER";
        if (call.My<Fleet>() is { Building.Length: > 0 } fleet && fleet.BuildTime <= call.Now)
            yield return "NOTICE_SHIP";
    }
}
