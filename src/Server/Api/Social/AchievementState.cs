using System.Globalization;
using OVMod.Data;
using OVMod.Server.Api.Stages;

namespace OVMod.Server.Api.Social;

/// <summary>A player's progress in achievements. Daily and weekly ones are assigned anew each day and week.</summary>
[Stored("AchievementState")]
public sealed class AchievementState
{
    private const int OrdersADay = 6;

    public List<ACHIEVE_INFO> All = [];

    /// <summary>
    /// The daily and weekly achievements of the time before, as they ended. The game goes on reporting them until it has
    /// fetched the new ones, and the same achievement may have been assigned again.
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

    /// <summary>Assigns the achievements of a new day or week. It also adds those that the player has unlocked since, up to the limit.</summary>
    public void Renew(DateTime now, uint level, Predicate<Achievement> isOpen)
    {
        var week = ISOWeek.GetYear(now) * 100 + ISOWeek.GetWeekOfYear(now);
        if (week > Week)
            End(EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY);
        if (DateOnly.FromDateTime(now) is var today && today > Day)
        {
            Day = today;
            End(EACHIEVEMENT_TYPE.ACH_TYPE_DAILY);
            DailyReward = 0;
        }

        HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY, "WEEKLY", int.MaxValue, level, isOpen);
        HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, "DAILY", OrdersADay, level, isOpen);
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

        static ACHIEVE_INFO Record(Achievement row, uint point, EACHIEVEMENT_STATUS status) =>
            new() { RefId = row.Id, Type = (byte)TypeOf(row), Point = point, Status = (byte)status };
    }

    /// <summary>The player's badges in the episode and difficulty of an achievement.</summary>
    public static uint Badges(StageState stages, Achievement row) => (uint)stages.Records
        .Where(r => StageTable.Instance.Find(r.RefId) is { } stage && stage.Episode == row.Parameter[0] && $"{stage.Diff}" == row.Parameter[1])
        .Sum(r => r.Grade);

    /// <summary>Removes the daily achievements, so that the next <see cref="Renew"/> assigns others. Today's claimed rewards still count.</summary>
    public void DropOrders()
    {
        All.RemoveAll(a => a.Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY);
        Ended.RemoveAll(a => a.Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY); // the game gets the new ones at once
    }

    /// <summary>Returns the part of a reported progress that belongs to the present day or week.</summary>
    public uint Since(in ACHIEVE_INFO report)
    {
        var id = report.RefId;
        var before = Ended.Find(a => a.RefId == id).Point;
        Ended.RemoveAll(a => a.RefId == id); // the answer tells the game the new count
        return report.Point - Math.Min(report.Point, before);
    }

    private void End(EACHIEVEMENT_TYPE type)
    {
        Ended.RemoveAll(a => a.Type == (byte)type);
        Ended.AddRange(All.Where(a => a.Type == (byte)type && a.Point > 0));
        All.RemoveAll(a => a.Type == (byte)type);
    }

    private void HandOut(EACHIEVEMENT_TYPE type, string category, int count, uint level, Predicate<Achievement> isOpen)
    {
        var room = count - All.Count(a => a.Type == (byte)type);
        var rows = AchievementTable.Instance.GetListByCategory(category, level).Where(row => IndexOf(row.Id) < 0 && isOpen(row)).ToArray();
        Random.Shared.Shuffle(rows);
        All.AddRange(rows.Take(room).OrderBy(r => r.Align).Select(r => new ACHIEVE_INFO { RefId = r.Id, Type = (byte)type }));
    }
}
