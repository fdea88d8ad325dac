/*
 * Keeps a player's daily mode entries and lists them. List calls Renew before it answers, so that
 * counters from an earlier day are never sent.
 */
namespace OVMod.Server.Api.DailyModes;

/// <summary>The runs of one day; the next day begins with none.</summary>
public sealed class DailyModeState
{
    public List<DAILYMODE_INFO> Modes = [];
    public string Day = "";

    public void Renew(DateTime now)
    {
        var today = ServerClock.Text(now.Date);
        if (Day == today) return;
        Day = today;
        // The entries themselves stay, with their other values; only the two counters go back to
        // zero.
        Modes = [.. Modes.Select(m => m with { Count = 0, DailyBay = 0 })];
    }
}

public static class DailyModeRequests
{
    [Request<ANS_DAILYMODE>(EHttpVer.POST, HttpNetworkManager.Cmd_DailyMode)]
    public static byte[] List(Call call)
    {
        var state = call.My<DailyModeState>();
        state.Renew(call.Now);
        return Answer.Of(new ANS_DAILYMODE { DayOfWeek = (uint)call.Now.DayOfWeek }, state.Modes);
    }
}
