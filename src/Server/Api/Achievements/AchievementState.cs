/*
 * Keeps a player's achievements and replaces those of a day or week that has passed. Renew
 * compares the stored Day and Week with the given time, calls HandOut for what is out of date, and
 * then stores the new values. HandOutOrders can also run alone for a fresh set of daily ones,
 * which leaves DailyReward as it is.
 */
using System.Globalization;
using OVMod.Data;

namespace OVMod.Server.Api.Achievements;

/// <summary>How far a player's achievements have got; those of the day and of the week are handed out anew.</summary>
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

    public void Renew(DateTime now, uint level)
    {
        var today = ServerClock.Text(now.Date);
        // Year and week in one number, so week 1 of 2025 is 202501. The ISO year is needed because
        // the last days of December can belong to week 1 of the next year.
        var week = ISOWeek.GetYear(now) * 100 + ISOWeek.GetWeekOfYear(now);
        if (week != Week) HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_WEEKLY, "WEEKLY", int.MaxValue, level);
        if (today != Day)
        {
            HandOutOrders(level);
            DailyReward = 0;
        }

        (Day, Week) = (today, week);
    }

    /// <summary>New orders of the day. What was paid today still counts.</summary>
    public void HandOutOrders(uint level) => HandOut(EACHIEVEMENT_TYPE.ACH_TYPE_DAILY, "DAILY", OrdersADay, level);

    private void HandOut(EACHIEVEMENT_TYPE type, string category, int count, uint level)
    {
        // The old entries of this type go first, along with their progress and status; other types
        // stay.
        All.RemoveAll(a => a.Type == (byte)type);
        var rows = AchievementTable.Instance.GetListByCategory(category, level).ToArray();
        Random.Shared.Shuffle(rows);
        // The shuffle decides which rows are taken, and Align only their order afterwards. With
        // fewer rows than the count, as with int.MaxValue for the week, all of them are taken.
        All.AddRange(rows.Take(count).OrderBy(r => r.Align).Select(r => new ACHIEVE_INFO { RefId = r.Id, Type = (byte)type }));
    }
}
