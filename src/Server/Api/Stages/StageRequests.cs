namespace OVMod.Server.Api.Stages;

public sealed class StageState
{
    public List<PVERECORD_INFO> Records = [];
    public string Last = "";
}

public static class StageRequests
{
    [Request<ANS_PVERECORD>(EHttpVer.POST, HttpNetworkManager.Cmd_PveRecode)]
    public static byte[] Records(Call call)
    {
        var state = call.My<StageState>();
        return Answer.Of(new ANS_PVERECORD { LastStageRefID = state.Last }, state.Records);
    }
}
