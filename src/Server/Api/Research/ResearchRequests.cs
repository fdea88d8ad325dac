namespace OVMod.Server.Api.Research;

public sealed class ResearchState
{
    public List<RESEARCH_INFO> All = [];
}

public static class ResearchRequests
{
    [Request<ANS_RESEARCHLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Research)]
    public static byte[] List(Call call) => Answer.Of(default(ANS_RESEARCHLIST), call.My<ResearchState>().All);
}
