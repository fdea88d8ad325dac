/*
 * Sends check-ins and play-time reports and applies their answers. The request methods hand Ask a
 * builder, which receives the user index and token, and the handler for the answer. Both check-ins
 * use one command and differ in the type byte, which their handlers test again in the answer. The
 * handlers then update the local player, the mail count or a dialog, and the contact handler also
 * returns a result of its own.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.UI;

namespace OVMod.Network;

// Check-ins, and the rewards for playing time.
public partial class HttpNetworkManager
{
    public const string Cmd_Attend = "attend";
    public const string Cmd_Contact = "contact";

    private const byte RookieCheck = 0;
    private const byte DailyCheck = 1;

    public bool ReqRookieCheck(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Attend,
        (idx, token) => new REQ_ATTEND { UserIdx = idx, Type = RookieCheck, szToken = token }, AnsRookieCheck, ReceiveCall);

    public bool ReqAttend(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Attend,
        (idx, token) => new REQ_ATTEND { UserIdx = idx, Type = DailyCheck, szToken = token }, AnsAttend, ReceiveCall);

    /// <summary>Reports the seconds played; with <paramref name="bReward"/> 1 it also claims the reward for them.</summary>
    public bool ReqContactReward(uint PlayTime, byte bReward, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_Contact,
        (idx, token) => new REQ_CONTACT { UserIdx = idx, szToken = token, PlayTime = PlayTime, bReward = bReward },
        AnsContactReward, ReceiveCall, Quiet: bReward == 0);

    private static IRecv AnsRookieCheck(byte[] data) => Decode(data, (ANS_ATTEND ans) =>
    {
        // The day count is stored before Rtn is tested, so an answer without a new reward still
        // updates it.
        if (Local is { } player)
            player.RookieDays = ans.Days;
        if (ans.Rtn != SUCCESS_WITHINFO || ans.Type != RookieCheck)
            return;
        MailSystem.IncMailCount();
        DialogManager.Open<RookieCheckInRewardListDialog>("ROOKIE_CHECK_IN_REWARD_LIST_DIALOG")?.SetDays(ans.Days);
    });

    private static IRecv AnsAttend(byte[] data) => Decode(data, (ANS_ATTEND ans) =>
    {
        if (ans.Rtn != SUCCESS_WITHINFO || ans.Type != DailyCheck)
            return;
        var day = DayOfRound(ans.Days, DailyRewardTable.Instance.GetList().Count);
        // Stores the day within the round, not the running count: with seven rewards, an answer of
        // 10 stores 3.
        Prefs.SetInt(Prefs.Type.Player, "STORED_CHECK_IN_DAYS", day);
        DialogManager.Open<CheckInRewardListDialog>("CHECK_IN_REWARD_LIST_DIALOG")?.SetDays((uint)day);
    });

    /// <summary>The day within the round of rewards, which starts again after the last one: of seven rewards, day 8 gets the first.</summary>
    private static int DayOfRound(int days, int rewards)
    {
        // With an empty reward table the remainder below would divide by zero, so the count is
        // returned as it came.
        if (rewards == 0)
            return days;
        var day = days % rewards;
        // A remainder of 0 means the last day of a round: day 14 of seven rewards gives 7, not 0.
        return day == 0 ? rewards : day;
    }

    private static IRecv AnsContactReward(byte[] data) => Decode(data, (ANS_CONTACT ans, SAsset reward) =>
    {
        // The message is sent only if the count has changed.
        if (Local is { } player && player.ContactRewardCount != ans.Count)
        {
            player.ContactRewardCount = ans.Count;
            Bus.Send(Message.AD_WATCH_LIST);
        }
        Apply(reward);
        return SContactRecv.Create(ans.Rtn, ans.PlayTime, reward);
    });
}
