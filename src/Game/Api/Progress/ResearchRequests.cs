/*
 * Lists, starts and ends research. The request methods give Ask a record builder and a handler;
 * the list handler updates the techs in ResearchSystem, while the start and end handlers apply the
 * changed points and return a result. Those two do not update the tech themselves, so the level
 * and time reach the game through the result given to the receiver.
 */
using HttpRecvData;
using OVMod.SubSystem;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const string Cmd_Research = "research";
    public const string Cmd_StartResearch = "startresearch";
    public const string Cmd_EndResearch = "endresearch";

    public bool ReqResearchList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Research,
        (idx, token) => new REQ_RESEARCHLIST { UserIdx = idx, szToken = token }, AnsResearchList, ReceiveCall);

    public bool ReqResearchStart(string refId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_StartResearch,
        (idx, token) => new REQ_RESEARCHSTART { UserIdx = idx, szToken = token, ResearchRefId = refId }, AnsResearchStart, ReceiveCall);

    public bool ReqResearchEnd(string refId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_EndResearch,
        (idx, token) => new REQ_RESEARCHEND { UserIdx = idx, szToken = token, ResearchRefId = refId }, AnsResearchEnd, ReceiveCall);

    private static IRecv AnsResearchList(byte[] data) => DecodeAny(data, (ANS_RESEARCHLIST _, List<RESEARCH_INFO> list) =>
    {
        // The list is the server's own state even if the request was refused, so it always counts.
        foreach (var info in list)
            Manager.GetSystem<ResearchSystem>()?.FindTech(info.RefId)?.Update(info);
    });

    private static IRecv AnsResearchStart(byte[] data) => Decode(data, (ANS_RESEARCHSTART ans, List<POINT_INFO> points) =>
    {
        // The points are applied first, so they are up to date by the time the result is returned.
        Apply(points);
        return SResearchStartRecv.Create(ans.Rtn, ans.ResearchRefId, ans.TargetLevel, ans.LeftTime);
    });

    private static IRecv AnsResearchEnd(byte[] data) => Decode(data, (ANS_RESEARCHEND ans, List<POINT_INFO> points) =>
    {
        Apply(points);
        // Reported on the answer, not on the request, so research the server has not ended is not
        // counted.
        IgawrksManager.FirstTimeExperience("tech_enhance_complete");
        IgawrksManager.Retention("tech_enhance_complete");
        return SResearchEndRecv.Create(ans.Rtn, ans.ResearchRefId, ans.Level);
    });
}
