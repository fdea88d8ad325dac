using HttpRecvData;
using OVMod.SubSystem;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public bool ReqResearchList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Research,
        (idx, token) => new REQ_RESEARCHLIST { UserIdx = idx, szToken = token }, AnsResearchList, ReceiveCall);

    public bool ReqResearchStart(string refId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_StartResearch,
        (idx, token) => new REQ_RESEARCHSTART { UserIdx = idx, szToken = token, ResearchRefId = refId }, AnsResearchStart, ReceiveCall);

    public bool ReqResearchEnd(string refId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_EndResearch,
        (idx, token) => new REQ_RESEARCHEND { UserIdx = idx, szToken = token, ResearchRefId = refId }, AnsResearchEnd, ReceiveCall);

    private static IRecv AnsResearchList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RESEARCHLIST>();
        var list = reader.ReadList<RESEARCH_INFO>(ans.ResearchInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        // The list is the server's own state even if the request was refused, so it always counts.
        foreach (var info in list)
            Manager.GetSystem<ResearchSystem>()?.FindTech(info.RefId)?.Update(info);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsResearchStart(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RESEARCHSTART>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            Apply(points);
        return SResearchStartRecv.Create(ans.Rtn, ans.ResearchRefId, ans.TargetLevel, ans.LeftTime);
    }

    private static IRecv AnsResearchEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RESEARCHEND>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            Apply(points);
            IgawrksManager.FirstTimeExperience("tech_enhance_complete");
            IgawrksManager.Retention("tech_enhance_complete");
        }
        return SResearchEndRecv.Create(ans.Rtn, ans.ResearchRefId, ans.Level);
    }
}
