/*
 * Answers the request for the achievement list with the entries of the calling player as they are
 * stored, and the number of daily rewards claimed.
 */
namespace OVMod.Server.Api.Achievements;

public sealed class AchievementState
{
    public List<ACHIEVE_INFO> All = [];

    /// <summary>Daily rewards claimed today.</summary>
    public uint DailyReward;
}

public static class AchievementRequests
{
    [Request<ANS_ACHIEVELIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Achieve)]
    public static byte[] List(Call call)
    {
        var state = call.My<AchievementState>();
        return Answer.Of(new ANS_ACHIEVELIST { DailyReward = state.DailyReward }, state.All);
    }
}
