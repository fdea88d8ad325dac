using System.Globalization;
using OVMod.Data;
using OVMod.Server.Api.Stages;

namespace OVMod.Server.Api.Social;

/// <summary>How far a player's achievements have got; those of the day and of the week are handed out anew.</summary>
[Stored("AchievementState")]
public sealed class AchievementState
{
    private const int OrdersADay = 6;

    public List<ACHIEVE_INFO> All = [];

    /// <summary>Daily rewards claimed today.</summary>
    public uint DailyReward;

    public string Day = "";
    public int Week;

    public static EACHIEVEMENT_TYPE TypeOf(Achievement row) => row.Category switch
    {
        "DAILY" => EACHIEVEMENT_TYPE.ACH_TYPE_DAILY,
        "WEEKLY" => EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY,
        _ => EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL,
    };

    public int IndexOf(string id) => All.FindIndex(a => a.RefId == id);

    public bool IsRewarded(string id) => All.Exists(a => a.RefId == id && a.Status == (byte)EACHIEVEMENT_STATUS.Rewarded);

    /// <summary>Hands out the orders of a new day or week, and adds those that have opened since, as far as there is room.</summary>
    public void Renew(DateTime now, uint level, Predicate<Achievement> isOpen)
    {
        var week = ISOWeek.GetYear(now) * 100 + ISOWeek.GetWeekOfYear(now);
        if (week > Week)
            All.RemoveAll(a => a.Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY);
        if (now.Date > ServerClock.Parse(Day))
        {
            Day = ServerClock.Text(now.Date);
            DropOrders();
            DailyReward = 0;
        }

        HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY, "WEEKLY", int.MaxValue, level, isOpen);
        HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, "DAILY", OrdersADay, level, isOpen);
        Week = Math.Max(Week, week);
    }

    /// <summary>For an account that begins in the middle of the story: its diary has been read, its badges have been counted.</summary>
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

    /// <summary>The badges of the episode and difficulty that a row names.</summary>
    public static uint Badges(StageState stages, Achievement row) => (uint)stages.Records
        .Where(r => StageTable.Instance.Find(r.RefId) is { } stage && stage.Episode == row.Parameter[0] && $"{stage.Diff}" == row.Parameter[1])
        .Sum(r => r.Grade);

    /// <summary>The next renewal hands out other orders of the day. What was paid today still counts.</summary>
    public void DropOrders() => All.RemoveAll(a => a.Type == (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY);

    private void HandOut(EACHIEVEMENT_TYPE type, string category, int count, uint level, Predicate<Achievement> isOpen)
    {
        var room = count - All.Count(a => a.Type == (byte)type);
        var rows = AchievementTable.Instance.GetListByCategory(category, level).Where(row => IndexOf(row.Id) < 0 && isOpen(row)).ToArray();
        Random.Shared.Shuffle(rows);
        All.AddRange(rows.Take(room).OrderBy(r => r.Align).Select(r => new ACHIEVE_INFO { RefId = r.Id, Type = (byte)type }));
    }
}
