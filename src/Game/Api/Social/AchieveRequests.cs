using HttpRecvData;
using OVMod.Ach;
using OVMod.UI;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public bool ReqAchieveList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Achieve,
        (idx, token) => new REQ_ACHIEVELIST { UserIdx = idx, szToken = token }, AnsAchieveList, ReceiveCall);

    /// <summary>Requests new daily achievements; <paramref name="bCash"/> says whether the player pays for them.</summary>
    public bool ReqAchieveReset(byte bCash, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_AchieveReset,
        (idx, token) => new REQ_ACHIEVERESET { UserIdx = idx, szToken = token, Type = (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, bCash = bCash },
        AnsAchieveReset, ReceiveCall);

    /// <summary>Reports the progress of achievements.</summary>
    public bool ReqAchieveUpdate(List<Achievement> AchieveList, ReceiveCallback? ReceiveCall, bool Quiet = false)
    {
        var reports = AchieveList.ConvertAll(each => new ACHIEVE_INFO
        {
            RefId = each.Id,
            Point = each.Point,
            Status = (byte)each.Status,
            Type = (byte)each.Type,
        });
        return Ask(EHttpVer.PUT, Cmd_Achieve,
            (idx, token) => new REQ_ACHIEVEUPDATE { UserIdx = idx, szToken = token, AchieveInfoNum = (ushort)reports.Count },
            writer => writer.WriteList(reports), AnsAchieveUpdate, ReceiveCall, Quiet);
    }

    public bool ReqAchieveReward(Achievement achievement, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_Achieve,
        (idx, token) => new REQ_ACHIEVEREWARD { UserIdx = idx, szToken = token, RefId = achievement.Id }, AnsAchieveReward, ReceiveCall);

    private static IRecv AnsAchieveList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_ACHIEVELIST>();
        var list = reader.ReadList<ACHIEVE_INFO>(IsSuccess(ans.Rtn) ? ans.AchieveInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn) && AchievementManager.Counters is { } manager)
        {
            manager.InitAchievementsList(
                OfType(list, EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL),
                OfType(list, EACHIEVEMENT_TYPE.ACH_TYPE_DAILY),
                OfType(list, EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY));
            manager.DailyReward = ans.DailyReward;
        }
        return SRecv.Create(ans.Rtn);
    }

    private static List<ACHIEVE_INFO> OfType(List<ACHIEVE_INFO> list, EACHIEVEMENT_TYPE type) =>
        list.FindAll(info => info.Type == (byte)type);

    private static IRecv AnsAchieveReset(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_ACHIEVERESET>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var list = reader.ReadList<ACHIEVE_INFO>(IsSuccess(ans.Rtn) ? ans.AchieveInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            AchievementManager.Counters?.UpdateAchievementsDailyList(OfType(list, EACHIEVEMENT_TYPE.ACH_TYPE_DAILY));
            Apply(points);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsAchieveUpdate(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_ACHIEVEUPDATE>();
        var list = reader.ReadList<ACHIEVE_INFO>(IsSuccess(ans.Rtn) ? ans.AchieveInfoNum : 0);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            AchievementManager.Counters?.UpdateAchievements(list);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsAchieveReward(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_ACHIEVEREWARD>();
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        // A refusal has the right count too, and that count may be the reason for it.
        if (AchievementManager.Counters is { } manager)
            manager.DailyReward = ans.DailyReward;
        var result = Granted(ans.Rtn, reward);
        if (IsSuccess(ans.Rtn))
            AchievementManager.Counters?.ReceivedReward(ans.RefId);
        return result;
    }
}
