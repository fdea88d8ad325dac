using System.Globalization;
using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Stages;

namespace OVMod.Server.Api.Social;

/// <summary>A player's progress in achievements. Daily and weekly ones are assigned anew each day and week.</summary>
[Stored("AchievementState")]
public sealed class AchievementState
{
    public List<ACHIEVE_INFO> All = [];

    /// <summary>
    /// The daily and weekly achievements of the time before that were not completed. The game goes on reporting them until it
    /// has fetched the new ones, and the same achievement may have been assigned again.
    /// </summary>
    public List<ACHIEVE_INFO> Ended = [];

    /// <summary>The number of daily rewards that were claimed today.</summary>
    public uint DailyReward;

    public DateOnly Day;
    public int Week;

    public static EACHIEVEMENT_TYPE TypeOf(Achievement row) => row.Category switch
    {
        "DAILY" => EACHIEVEMENT_TYPE.ACH_TYPE_DAILY,
        "WEEKLY" => EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY,
        _ => EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL,
    };

    public int IndexOf(string id) => All.FindIndex(a => a.RefId == id);

    public bool IsRewarded(string id) => All.Exists(a => a.RefId == id && a.Status == (byte)EACHIEVEMENT_STATUS.Rewarded);

    /// <summary>
    /// Assigns the achievements of a new day or week. It also adds those that the player has unlocked since, up to the limit.
    /// Rewards of the time before that were not collected come by mail.
    /// </summary>
    public void Renew(Call call, Predicate<Achievement> isOpen)
    {
        var (level, week) = (call.My<Profile>().Lev, ISOWeek.GetYear(call.Now) * 100 + ISOWeek.GetWeekOfYear(call.Now));
        if (week > Week)
            End(call, EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY);
        if (call.Today > Day)
        {
            Day = call.Today;
            End(call, EACHIEVEMENT_TYPE.ACH_TYPE_DAILY);
            DailyReward = 0;
        }

        HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY, "WEEKLY", int.MaxValue, level, isOpen);
        HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, "DAILY", OrdersLeft, level, isOpen);
        Week = Math.Max(Week, week);
    }

    /// <summary>
    /// For an account that starts in the middle of the campaign: completes the story entries, and counts the badges of the
    /// stages that are won.
    /// </summary>
    public void Recall(StageState stages)
    {
        foreach (var row in AchievementTable.Instance.GetListByCategory("DIARY", 0).Where(row => stages.IsCleared(row.Parameter[0])))
            All.Add(Record(row, row.Point, EACHIEVEMENT_STATUS.Rewarded));
        foreach (var row in AchievementTable.Instance.GetList(Ach.ConditionType.BADGE_COLLECT) ?? [])
            if (Math.Min(Badges(stages, row), row.Point) is > 0 and var badges)
                All.Add(Record(row, badges, badges < row.Point ? EACHIEVEMENT_STATUS.OnGoing : EACHIEVEMENT_STATUS.Completion));
    }

    /// <summary>
    /// Sets what a series has counted in all, from its first step on. The rewards of the steps that are complete have been
    /// collected.
    /// </summary>
    public void Recall(string first, uint count)
    {
        var table = AchievementTable.Instance;
        for (var row = table.Find(first); row is not null && count > 0; row = table.GetList(row.Condition)!.Find(next => next.RequiredAchievements.Contains(row)))
        {
            var isComplete = count >= row.Point;
            All.RemoveAll(a => a.RefId == row.Id);
            All.Add(Record(row, Math.Min(count, row.Point), isComplete ? EACHIEVEMENT_STATUS.Rewarded : EACHIEVEMENT_STATUS.OnGoing));
            if (!isComplete)
                return;
            if (!Ach.AchievementManager.IsCumulativeType(row))
                count -= row.Point;
        }
    }

    /// <summary>The player's badges in the episode and difficulty of an achievement.</summary>
    public static uint Badges(StageState stages, Achievement row) => (uint)stages.Records
        .Where(r => StageTable.Instance.Find(r.RefId) is { } stage && stage.Episode == row.Parameter[0] && $"{stage.Diff}" == row.Parameter[1])
        .Sum(r => r.Grade);

    /// <summary>
    /// Replaces the daily achievements whose reward does not wait to be collected. Others are drawn before those that the
    /// player has had today, and an unfinished one for which there is no other stays as it is. Refuses the request when no
    /// reward is left for new ones.
    /// </summary>
    public void ReplaceOrders(uint level, Predicate<Achievement> isOpen)
    {
        var old = All.FindAll(a => IsDaily(a) && a.Status != (byte)EACHIEVEMENT_STATUS.Completion);
        Refusal.Unless(old.Count > 0);
        All.RemoveAll(old.Contains);
        Refusal.Unless(OrdersLeft > 0, DEF.OVERFLOW_ACHIEVE_REWARD);
        HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, "DAILY", OrdersLeft, level, row => isOpen(row) && !old.Exists(a => a.RefId == row.Id));
        HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, "DAILY", OrdersLeft, level, row => isOpen(row) && old.Exists(a => a.RefId == row.Id && a.Status == (byte)EACHIEVEMENT_STATUS.Rewarded));
        All.AddRange(old.Where(a => a.Status == (byte)EACHIEVEMENT_STATUS.OnGoing && IndexOf(a.RefId) < 0).Take(OrdersLeft));
        Ended.RemoveAll(IsDaily); // the game gets the new ones at once
    }

    private int OrdersLeft => Ach.Orders.Room(DailyReward, All.FindAll(IsDaily).ConvertAll(static a => (EACHIEVEMENT_STATUS)a.Status));

    private static bool IsDaily(ACHIEVE_INFO info) => info.Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY;

    /// <summary>
    /// Returns the part of a reported progress that belongs to the present day or week. What was fulfilled while it ended, as
    /// in a battle at midnight, is paid by mail.
    /// </summary>
    public uint Since(Call call, in ACHIEVE_INFO report)
    {
        var id = report.RefId;
        var at = Ended.FindIndex(a => a.RefId == id);
        if (at < 0)
            return report.Point;
        var before = Ended[at];
        Ended.RemoveAt(at); // the answer tells the game the new count
        if (AchievementTable.Instance.Find(id) is not { } row || report.Point < row.Point)
            return report.Point - Math.Min(report.Point, before.Point);
        PayByMail(call, [row]);
        return report.Point - row.Point;
    }

    private void End(Call call, EACHIEVEMENT_TYPE type)
    {
        Ended.RemoveAll(a => a.Type == (byte)type);
        Ended.AddRange(All.Where(a => a.Type == (byte)type && a.Status == (byte)EACHIEVEMENT_STATUS.OnGoing));
        var left = type == EACHIEVEMENT_TYPE.ACH_TYPE_DAILY ? (int)Ach.Orders.MostRewards - (int)DailyReward : int.MaxValue;
        PayByMail(call, [.. All.Where(a => a.Type == (byte)type && a.Status == (byte)EACHIEVEMENT_STATUS.Completion)
            .Select(a => AchievementTable.Instance.Find(a.RefId)).OfType<Achievement>().Take(left)]);
        All.RemoveAll(a => a.Type == (byte)type);
    }

    /// <summary>The experience waits in the mail, too, because only the answer to its taking tells the game of a new level.</summary>
    private static void PayByMail(Call call, List<Achievement> rows)
    {
        foreach (var some in rows.Chunk(Mailbox.MostArticles))
            foreach (var mail in Mailbox.Write(call, Mailbox.MissionText, some.Select(row => (row.RewardType, (uint)row.RewardValue))))
                Mailbox.Post(call, mail with { Param = $"{some.Sum(row => row.Exp)}" });
    }

    private static ACHIEVE_INFO Record(Achievement row, uint point, EACHIEVEMENT_STATUS status) =>
        new() { RefId = row.Id, Type = (byte)TypeOf(row), Point = point, Status = (byte)status };

    private void HandOut(EACHIEVEMENT_TYPE type, string category, int count, uint level, Predicate<Achievement> isOpen)
    {
        var rows = AchievementTable.Instance.GetListByCategory(category, level).Where(row => IndexOf(row.Id) < 0 && isOpen(row)).ToArray();
        Dice.Now.Shuffle(rows);
        All.AddRange(rows.Take(count).OrderBy(r => r.Align).Select(r => new ACHIEVE_INFO { RefId = r.Id, Type = (byte)type }));
    }
}
