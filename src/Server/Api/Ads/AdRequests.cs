namespace OVMod.Server.Api.Ads;

/// <summary>The rewarded videos watched today, by kind.</summary>
public sealed class AdState
{
    public Dictionary<EWATCHAD_TYPE, uint> Watched = [];
    public string Day = "";

    public void Renew(DateTime now)
    {
        var today = ServerClock.Text(now.Date);
        if (Day == today) return;
        Day = today;
        Watched.Clear();
    }
}

public static class AdRequests
{
    private const uint MostADay = 5;

    [Request<ANS_WATCHADLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_AdList)]
    public static byte[] List(Call call)
    {
        var state = call.My<AdState>();
        state.Renew(call.Now);
        return Answer.Of(default(ANS_WATCHADLIST), Enum.GetValues<EWATCHAD_TYPE>()
            .Where(type => type < EWATCHAD_TYPE.WATCHAD_TYPE_MAX)
            .Select(type => new WATCHAD_INFO { Type = (byte)type, Count = state.Watched.GetValueOrDefault(type), MaxCount = MostADay })
            .ToList());
    }
}
