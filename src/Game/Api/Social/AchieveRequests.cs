/*
 * Loads, reports, resets and rewards achievements, and keeps AchievementManager.Counters in line
 * with the answers. List, report and reward share one path and differ by verb, while the daily
 * reset has its own. A report marks its achievements as soon as Ask has accepted it; the later
 * answer then updates the manager. If there is no manager, its updates are skipped, but points and
 * rewards are still applied to the player.
 */
using HttpRecvData;
using OVMod.Ach;
using OVMod.UI;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const string Cmd_Achieve = "achieve";
    public const string Cmd_AchieveReset = "achievereset";

    public bool ReqAchieveList(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Achieve,
        (idx, token) => new REQ_ACHIEVELIST { UserIdx = idx, szToken = token }, AnsAchieveList, ReceiveCall);

    /// <summary>Requests new daily achievements; <paramref name="bCash"/> says whether the player pays for them.</summary>
    public bool ReqAchieveReset(byte bCash, ReceiveCallback? ReceiveCall)
    {
        // The test looks at the path alone, so a pending report or reward holds the reset back
        // just as a pending list does.
        if (IsPending(Cmd_Achieve)) // a list, which often follows a report, would bring back the old ones
        {
            // Keeps the path of the request that is in the way. Ask is not reached, so ReceiveCall
            // is not called for this attempt; the caller has just the false to go by.
            m_busyPath = Cmd_Achieve;
            return false;
        }
        return Ask(EHttpVer.POST, Cmd_AchieveReset,
            (idx, token) => new REQ_ACHIEVERESET { UserIdx = idx, szToken = token, Type = (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, bCash = bCash },
            AnsAchieveReset, ReceiveCall);
    }

    /// <summary>Reports the progress of achievements.</summary>
    public bool ReqAchieveUpdate(List<Achievement> AchieveList, ReceiveCallback? ReceiveCall, bool Quiet = false)
    {
        // Copies the values now, so the count and the written records describe the same moment
        // even if the player makes progress before the answer.
        var reports = AchieveList.ConvertAll(each => new ACHIEVE_INFO
        {
            RefId = each.Id,
            Point = each.Point,
            Status = (byte)each.Status,
            Type = (byte)each.Type,
        });
        var isSent = Ask(EHttpVer.PUT, Cmd_Achieve,
            (idx, token) => new REQ_ACHIEVEUPDATE { UserIdx = idx, szToken = token, AchieveInfoNum = (ushort)reports.Count },
            writer => writer.WriteList(reports), AnsAchieveUpdate, ReceiveCall, Quiet);
        // Marking hangs on acceptance by Ask and not on the answer. If Ask returns false the
        // achievements stay unmarked, so that their progress still counts as unreported.
        if (isSent)
            AchieveList.ForEach(static each => each.MarkReported());
        return isSent;
    }

    public bool ReqAchieveReward(Achievement achievement, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_Achieve,
        (idx, token) => new REQ_ACHIEVEREWARD { UserIdx = idx, szToken = token, RefId = achievement.Id }, AnsAchieveReward, ReceiveCall);

    /// <summary>
    /// Splits the one list into normal, daily and weekly achievements, as the manager wants them
    /// apart. An entry of another type is dropped.
    /// </summary>
    private static IRecv AnsAchieveList(byte[] data) => Decode(data, (ANS_ACHIEVELIST ans, List<ACHIEVE_INFO> list) =>
    {
        if (AchievementManager.Counters is not { } manager)
            return;
        manager.DailyReward = ans.DailyReward;
        manager.InitAchievementsList(
            OfType(list, EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL),
            OfType(list, EACHIEVEMENT_TYPE.ACH_TYPE_DAILY),
            OfType(list, EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY));
    });

    /// <summary>
    /// Keeps the order of the answer and returns an empty list, not null, if nothing matches: types
    /// daily, weekly, daily give 2 entries for daily.
    /// </summary>
    private static List<ACHIEVE_INFO> OfType(List<ACHIEVE_INFO> list, EACHIEVEMENT_TYPE type) =>
        list.FindAll(info => info.Type == (byte)type);

    /// <summary>
    /// Replaces the daily achievements alone, then applies the points, since a reset may have been
    /// paid for.
    /// </summary>
    private static IRecv AnsAchieveReset(byte[] data) => Decode(data, (ANS_ACHIEVERESET _, List<POINT_INFO> points, List<ACHIEVE_INFO> list) =>
    {
        AchievementManager.Counters?.UpdateAchievementsDailyList(OfType(list, EACHIEVEMENT_TYPE.ACH_TYPE_DAILY));
        Apply(points);
    });

    private static IRecv AnsAchieveUpdate(byte[] data) => Decode(data, (ANS_ACHIEVEUPDATE _, List<ACHIEVE_INFO> list) =>
        AchievementManager.Counters?.UpdateAchievements(list));

    private static IRecv AnsAchieveReward(byte[] data) => DecodeAny(data, (ANS_ACHIEVEREWARD ans, SAsset reward) =>
    {
        // A refusal has the right count too, and that count may be the reason for it.
        if (AchievementManager.Counters is { } manager)
            manager.DailyReward = ans.DailyReward;
        // A refusal ends here with a null reward: nothing is applied, and the achievement is not
        // set as rewarded.
        if (!IsSuccess(ans.Rtn))
            return SAssetRecv.Create(ans.Rtn, null);
        Apply(reward);
        // The id comes from the answer because the handler does not know the achievement that was
        // asked for.
        AchievementManager.Counters?.ReceivedReward(ans.RefId);
        return SAssetRecv.Create(ans.Rtn, reward);
    });
}
