using OVMod.Data;
using OVMod.Server.Api.Social;

namespace OVMod.Server.Api.Player;

/// <summary>A player's check-ins. The days of the welcome gifts and the daily ones are counted separately.</summary>
[Stored("CheckInState")]
public sealed class CheckInState
{
    public uint RookieDays, Days;
    public DateOnly LastRookie, Last;
}

public static class CheckInRequests
{
    private const byte Rookie = 0;
    private const byte Daily = 1;

    /// <summary>The first request of a day checks the player in: the answer is 1, and the reward comes by mail.</summary>
    [Request<ANS_ATTEND>(EHttpVer.POST, HttpNetworkManager.Cmd_Attend)]
    public static byte[] Attend(Call call)
    {
        var type = call.Read<REQ_ATTEND>().Type;
        Refusal.Unless(type is Rookie or Daily);
        var state = call.My<CheckInState>();
        var rookieDays = RookieRewardTable.Instance.GetList().Count;
        var isNew = type == Rookie ? state.LastRookie < call.Today && state.RookieDays < rookieDays : state.Last < call.Today;
        if (isNew && type == Rookie)
        {
            (state.LastRookie, state.RookieDays) = (call.Today, state.RookieDays + 1);
            Send(call, "MAIL_ROOKIE", RookieRewardTable.Instance.Find(state.RookieDays));
        }
        else if (isNew)
        {
            (state.Last, state.Days) = (call.Today, state.Days + 1);
            var days = (uint)Math.Max(1, DailyRewardTable.Instance.GetList().Count);
            Send(call, "MAIL_DAILY", DailyRewardTable.Instance.Find(((state.Days - 1) % days) + 1));
        }

        // The game shows the daily count modulo the length of the cycle. It hides the button for welcome gifts when their
        // count is beyond the last gift.
        var cycle = (uint)Math.Max(1, DailyRewardTable.Instance.GetList().Count);
        var count = type == Rookie
            ? state.RookieDays + (state.RookieDays >= rookieDays && state.LastRookie != call.Today ? 1u : 0)
            : ((state.Days - 1) % (byte.MaxValue / cycle * cycle)) + 1;
        return Answer.Of(new ANS_ATTEND
        {
            Type = type,
            Days = (byte)count,
            Rtn = isNew ? DEF.SUCCESS_WITHINFO : DEF.SUCCESS,
        });
    }

    private static void Send(Call call, string textId, DailyReward? reward)
    {
        if (reward is not null)
            call.My<Mailbox>().Mails.Add(Mailbox.Write(call, textId, reward.Type, reward.Value));
    }
}
