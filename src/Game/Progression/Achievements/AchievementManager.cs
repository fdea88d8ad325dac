using OVMod.Data;
using OVMod.Template;
using OVMod.UI;

namespace OVMod.Ach;

/// <summary>
/// The player's achievements: the server's records and the progress counted since. Progress is reported to the server,
/// which decides what is completed.
/// </summary>
public sealed partial class AchievementManager : SystemSingleton<AchievementManager>
{
    private const double SecondsValid = 600;

    private readonly OrderedDictionary<string, Achievement> m_achievementTable = [];
    private readonly List<Achievement> m_notiTargetList = [];
    private DateTime? m_lastUpdateTime;
    private bool m_enabledSystem = true;

    /// <summary>The instance if there is one. Counting must not create it.</summary>
    public static AchievementManager? Counters => IsValidInstance ? Instance : null;

    /// <summary>How many daily achievements were rewarded today.</summary>
    public uint DailyReward { get; set; }

    public bool IsValid => m_achievementTable.Count > 0 && m_lastUpdateTime is { } time && (UCTime.Now - time).TotalSeconds < SecondsValid && UCTime.IsToday(time);

    /// <summary>
    /// Reports counted progress and fetches the list, unless it is recent. Calls <paramref name="failed"/> when the list
    /// could not be fetched.
    /// </summary>
    public bool Initialize(Action? callback, Action? failed = null)
    {
        if (IsValid)
            callback?.Invoke();
        else
            VerifyAchievements(() => ServerCall.Load((http, answer) => http.ReqAchieveList(answer), callback, failed, refusalText: null), false);
        return true;
    }

    /// <summary>Fetches the list again, because a new day has begun or the server no longer knows a mission.</summary>
    public void Renew()
    {
        m_lastUpdateTime = null;
        Initialize(null);
    }

    /// <summary>Stops reporting for the time of a battle.</summary>
    public static void Pause() => Counters?.Enabled = false;

    /// <summary>Reports progress automatically again.</summary>
    public static void Resume() => Counters?.Enabled = true;

    /// <summary>Switches counting and reporting on or off. They are off during the tutorial.</summary>
    public void Enable(bool isEnable)
    {
        m_enabledSystem = isEnable;
        Logger.Trace("Achievement system is - " + (isEnable ? "enabled" : "disabled"));
    }

    // ---------- the server's records ----------

    public void InitAchievementsList(List<ACHIEVE_INFO> normal, List<ACHIEVE_INFO> daily, List<ACHIEVE_INFO> weekly)
    {
        var counted = GetUpdatedAchievementList();
        m_achievementTable.Clear();
        m_lastUpdateTime = UCTime.Now;
        Add(normal, "normal");
        Add(daily, "daily");
        Add(weekly, "weekly");
        // Keeps what the server did not know yet. Of a daily or weekly achievement that is only what was counted since the last
        // report: all before may belong to a day or week that has ended.
        foreach (var old in counted)
        {
            var isLasting = old.Type == EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL;
            if (!(isLasting && m_achievementTable.TryAdd(old.Id, old)) && GetAchievement(old.Id) is { IsOnGoing: true } fresh)
                fresh.SetPoint(isLasting ? Math.Max(fresh.Point, old.Point) : fresh.Point + old.Unreported);
        }
        Bus.Send(Message.ACHIEVEMENTS_UPDATED);
    }

    public void UpdateAchievementsDailyList(List<ACHIEVE_INFO> list)
    {
        foreach (var old in m_achievementTable.Values.Where(each => each.Type == EACHIEVEMENT_TYPE.ACH_TYPE_DAILY).ToList())
            m_achievementTable.Remove(old.Id);
        m_lastUpdateTime = UCTime.Now;
        Add(list, "daily");
        Bus.Send(Message.ACHIEVEMENTS_UPDATED);
    }

    public void UpdateAchievements(List<ACHIEVE_INFO> list)
    {
        foreach (var info in list)
        {
            if (GetAchievement(info.RefId) is not { } achievement)
                continue;
            var wasOnGoing = achievement.IsOnGoing;
            achievement.Update(info);
            if (wasOnGoing && achievement.IsCompletion && !string.IsNullOrEmpty(achievement.Reference?.NotiType))
                m_notiTargetList.Add(achievement);
        }
        Bus.Send(Message.ACHIEVEMENTS_UPDATED);
    }

    public void ReceivedReward(string id)
    {
        if (GetAchievement(id) is { } achievement)
            achievement.Status = EACHIEVEMENT_STATUS.Rewarded;
    }

    private void Add(List<ACHIEVE_INFO> list, string kind)
    {
        foreach (var info in list)
        {
            if (m_achievementTable.ContainsKey(info.RefId))
                Logger.Error($"Duplicated {kind} achievement - id: {info.RefId}");
            else if (new Achievement(info) is { Reference: not null } achievement)
                m_achievementTable.Add(info.RefId, achievement);
            else
                Logger.Warning("Invalid achievement reference - id: " + info.RefId);
        }
    }

    // ---------- queries ----------

    public Achievement? GetAchievement(string id) => m_achievementTable.GetValueOrDefault(id);

    /// <summary>The achievements of a category; all when the filter is empty.</summary>
    public List<Achievement> GetAchievementList(string? filter) =>
        [.. m_achievementTable.Values.Where(each => string.IsNullOrEmpty(filter) || each.Reference?.Category == filter)];

    /// <summary>The player's achievements for the given table rows.</summary>
    public List<Achievement> GetAchievementList(IEnumerable<Data.Achievement> refList) => [.. refList.Select(row => GetAchievement(row.Id)).OfType<Achievement>()];

    /// <summary>True when a reward can be claimed in a category, or in any category other than <paramref name="withoutFilter"/>.</summary>
    public bool HasCompleted(string? filter, string? withoutFilter) => m_achievementTable.Values.Any(each =>
        each.IsCompletion
        && (string.IsNullOrEmpty(filter) || each.Reference!.Category == filter)
        && (string.IsNullOrEmpty(withoutFilter) || each.Reference!.Category != withoutFilter));

    /// <summary>True when a reward can be claimed in the mission book.</summary>
    public bool HasCompletedAchievement(string? type) => GetCompletedAchievements(type).Any();

    /// <summary>The achievements whose reward can be claimed in the mission book.</summary>
    public IEnumerable<Achievement> GetCompletedAchievements(string? type) => m_achievementTable.Values.Where(each =>
        each is { IsCompletion: true, Reference: { } row } && row.Category is not ("PLATFORM" or "DIARY")
        && row.Condition != ConditionType.BADGE_COLLECT && (string.IsNullOrEmpty(type) || row.Category == type));

    public Achievement? GetCompletedAchievement(string category) =>
        m_achievementTable.Values.FirstOrDefault(each => each.IsCompletion && each.Reference!.Category == category);

    /// <summary>An unread page of the diary: that of the stage, or any when it is null.</summary>
    public Achievement? GetCompletedStory(Stage? stage) => m_achievementTable.Values.FirstOrDefault(each =>
        each is { IsCompletion: true, Reference: { Category: "DIARY" } row } && (stage is null || row.Parameter is [var first, ..] && first == stage.Id));

    public bool IsReceivedReward(string id) => GetAchievement(id)?.IsRewarded ?? false;

    public bool IsReceivedReward(Data.Achievement row) => IsReceivedReward(row.Id);

    /// <summary>True when the player has the achievement or has the rewards of all achievements that it requires.</summary>
    public bool IsOpened(Data.Achievement row) => GetAchievement(row.Id) is not null
        || (row.Condition != ConditionType.BADGE_COLLECT && row.RequiredAchievements.All(IsReceivedReward));

    protected override void Reset()
    {
        base.Reset();
        m_lastUpdateTime = null;
        CancelDelay(ReportCounted);
        m_notiTargetList.Clear();
        m_achievementTable.Clear();
    }
}
