using HttpRecvData;
using OVMod.SubSystem;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public bool ReqTutorialList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Tutorial,
        (idx, token) => new REQ_TUTORIALLIST { UserIdx = idx, szToken = token }, AnsTutorialList, ReceiveCall);

    /// <summary>Reports the start of a chapter, and in a second call its end.</summary>
    public bool ReqTutorialChapter(string RefId, ReceiveCallback? ReceiveCall, bool Quiet = false) => Ask(EHttpVer.PUT, Cmd_Tutorial,
        (idx, token) => new REQ_TUTORIALCHAPTER { UserIdx = idx, szToken = token, RefId = RefId }, AnsTutorialChapter, ReceiveCall, Quiet);

    private static IRecv AnsTutorialList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_TUTORIALLIST>();
        if (reader.IsShort || !IsSuccess(ans.Rtn))
            return Cut(ans.Rtn);
        var chapters = reader.ReadList<TUTORIAL_INFO>(ans.TutorialInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (Manager.GetSystem<TutorialManager>() is { } tutorial)
        {
            tutorial.RemoveAllCompleted();
            foreach (var chapter in chapters)
                tutorial.AddCompleted(chapter.RefId);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsTutorialChapter(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_TUTORIALCHAPTER>();
        if (reader.IsShort || !IsSuccess(ans.Rtn))
            return Cut(ans.Rtn);
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Apply(reward);
        return SRecv.Create(ans.Rtn);
    }
}
