using OVMod.Ach;
using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Stages;
using OVMod.Server.Api.Stores;

namespace OVMod.Server.Api.Social;

/// <summary>Requests for achievements. The game counts the progress; the server checks it and pays each reward once.</summary>
public static class AchievementRequests
{
    [Request<ANS_ACHIEVELIST>(EHttpVer.POST, HttpNetworkManager.Cmd_Achieve)]
    public static byte[] List(Call call)
    {
        var state = Current(call);
        state.Ended.Clear();
        return Answer.Of(new ANS_ACHIEVELIST { DailyReward = state.DailyReward }, state.All);
    }

    /// <summary>Stores the progress that the game reports if it has risen, and answers with the stored values.</summary>
    [Request<ANS_ACHIEVEUPDATE>(EHttpVer.PUT, HttpNetworkManager.Cmd_Achieve)]
    public static byte[] Report(Call call)
    {
        var reports = call.ReadList<ACHIEVE_INFO>(call.Read<REQ_ACHIEVEUPDATE>().AchieveInfoNum);
        var state = Current(call);
        var judged = new List<ACHIEVE_INFO>();
        foreach (var report in reports)
        {
            if (AchievementTable.Instance.Find(report.RefId) is not { } row)
                continue;
            var points = state.Since(call, report);
            var at = state.IndexOf(row.Id);
            if (at < 0)
            {
                // Daily and weekly achievements count only if they were assigned to the player. Others start with their
                // first report, if the player can do them.
                if (AchievementState.TypeOf(row) != EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL || !IsOpen(call, state, row) || !CanBeDone(call, row))
                    continue;
                at = state.All.Count;
                state.All.Add(new ACHIEVE_INFO { RefId = row.Id, Type = (byte)EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL });
            }

            var known = state.All[at];
            if (known.Status == (byte)EACHIEVEMENT_STATUS.OnGoing)
            {
                known.Point = Math.Max(known.Point, Math.Min(row.Point, Math.Min(points, Most(call, row))));
                if (known.Point >= row.Point)
                    known.Status = (byte)EACHIEVEMENT_STATUS.Completion;
                state.All[at] = known;
            }

            judged.Add(known);
        }

        return Answer.Of(default(ANS_ACHIEVEUPDATE), judged);
    }

    /// <summary>
    /// Pays an achievement's reward. A refusal also contains the number of today's rewards, because their limit may be the
    /// reason.
    /// </summary>
    [Request<ANS_ACHIEVEREWARD>(EHttpVer.DELETE, HttpNetworkManager.Cmd_Achieve)]
    public static byte[] Claim(Call call)
    {
        var id = call.Read<REQ_ACHIEVEREWARD>().RefId;
        var state = Current(call);
        var at = state.IndexOf(id);
        var row = AchievementTable.Instance.Find(id);
        if (at < 0 || row is null || state.All[at].Status != (byte)EACHIEVEMENT_STATUS.Completion)
            return Answer.Of(new ANS_ACHIEVEREWARD { RefId = id, DailyReward = state.DailyReward, Rtn = DEF.DB_ERROR });

        if (state.All[at].Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY)
        {
            if (state.DailyReward >= Orders.MostRewards)
                return Answer.Of(new ANS_ACHIEVEREWARD { RefId = id, DailyReward = state.DailyReward, Rtn = DEF.OVERFLOW_ACHIEVE_REWARD });
            state.DailyReward++;
        }

        var delivery = new Delivery(call);
        delivery.Give(row.RewardType, (uint)row.RewardValue);
        if (row.Exp > 0)
            delivery.GiveExp((uint)row.Exp);
        state.All[at] = state.All[at] with { Status = (byte)EACHIEVEMENT_STATUS.Rewarded };
        return Answer.Of(
            new ANS_ACHIEVEREWARD { RefId = id, DailyReward = state.DailyReward, Lev = delivery.Lev, Exp = delivery.Exp },
            delivery.Lists);
    }

    /// <summary>Assigns other daily achievements, for crystals or for a watched video.</summary>
    [Request<ANS_ACHIEVERESET>(EHttpVer.POST, HttpNetworkManager.Cmd_AchieveReset)]
    public static byte[] Reset(Call call)
    {
        var request = call.Read<REQ_ACHIEVERESET>();
        Refusal.Unless(request.Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY);
        var state = Current(call);
        state.ReplaceOrders(call.My<Profile>().Lev, row => CanBeDone(call, row));
        List<POINT_INFO> points = [];
        if (request.bCash != 0)
            points = call.My<Wallet>().Pay(EPOINT_TYPE.CASH_POINTS, Prices.NewMissions);
        else
            AdState.Current(call).Watch(EWATCHAD_TYPE.WATCHAD_TYPE_RESETACHIEVE, call.Now);
        return Answer.Of(
            new ANS_ACHIEVERESET { Type = request.Type },
            points,
            state.All.FindAll(a => a.Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY));
    }

    /// <summary>The sender's missions, brought up to the present day and week.</summary>
    public static AchievementState Current(Call call)
    {
        var state = call.My<AchievementState>();
        state.Renew(call, row => CanBeDone(call, row));
        return state;
    }

    /// <summary>True when the player has unlocked the screen, mode or difficulty that the achievement needs.</summary>
    private static bool CanBeDone(Call call, Data.Achievement row)
    {
        if (row.UnlockConstant is { } constant)
            return Unlocks.IsOpen(call, constant);
        if (row.Condition != ConditionType.STAGE_END || !int.TryParse(row.Parameter[3], out var difficulty) || difficulty == 0)
            return true;
        return StageTable.Instance.GetFirstStage(EpisodeTable.Instance.GetFirstEpisode()!, difficulty) is { } first
            && call.My<StageState>().IsCleared(first.RequireStage);
    }

    private static bool IsOpen(Call call, AchievementState state, Data.Achievement row)
    {
        var level = call.My<Profile>().Lev;
        return (row.LevelMin == 0 || (row.LevelMin <= level && level <= row.LevelMax))
            && (row.RequiredStage.Length == 0 || call.My<StageState>().IsCleared(row.RequiredStage))
            && row.RequiredAchievements.All(r => state.IsRewarded(r.Id));
    }

    /// <summary>The highest progress that is possible for an achievement, if the server knows it.</summary>
    private static uint Most(Call call, Data.Achievement row) => row.Condition switch
    {
        ConditionType.PLAYER_LEVEL => call.My<Profile>().Lev,
        ConditionType.CHARACTER_LEVEL => call.My<Barracks>().Units.Max(u => u.UnitInfo.Lev),
        ConditionType.BADGE_COLLECT => AchievementState.Badges(call.My<StageState>(), row),
        _ => uint.MaxValue,
    };
}
