using OVMod.Data;
using OVMod.Template;
using OVMod.UI;

namespace OVMod.Ach;

/// <summary>
/// The player's achievements as the server last told them, with the progress made here since. Changes are reported, and
/// the server judges.
/// </summary>
public sealed partial class AchievementManager : SystemSingleton<AchievementManager>
{
    private const double SecondsValid = 600;

    private readonly OrderedDictionary<string, Achievement> m_achievementTable = [];
    private readonly List<Achievement> m_notiTargetList = [];
    private DateTime? m_lastUpdateTime;
    private bool m_enabledSystem = true;

    /// <summary>The instance for those who only count; null where nothing is counted.</summary>
    public static AchievementManager? Counters => IsValidInstance ? Instance : null;

    /// <summary>How many daily achievements were paid today.</summary>
    public uint DailyReward { get; set; }

    public bool IsValid => m_achievementTable.Count > 0 && m_lastUpdateTime is { } time && (UCTime.Now - time).TotalSeconds < SecondsValid;

    /// <summary>Fetches the list unless it is fresh, after reporting what was counted here. Calls <paramref name="failed"/> when no list comes.</summary>
    public bool Initialize(Action? callback, Action? failed = null)
    {
        if (IsValid)
            callback?.Invoke();
        else
            VerifyAchievements(() => ServerCall.Load((http, answer) => http.ReqAchieveList(answer), callback, failed, refusalText: null), false);
        return true;
    }

    /// <summary>In a battle nothing is reported until it ends.</summary>
    public static void Pause() => Counters?.Enabled = false;

    /// <summary>From now on progress is also reported where no screen does it.</summary>
    public static void Resume() => Counters?.Enabled = true;

    /// <summary>Counting and reporting; off during the lessons.</summary>
    public void Enable(bool isEnable)
    {
        m_enabledSystem = isEnable;
        Logger.Trace("Achievement system is - " + (isEnable ? "enabled" : "disabled"));
    }

    // ---------- what the server tells ----------

    public void InitAchievementsList(List<ACHIEVE_INFO> normal, List<ACHIEVE_INFO> daily, List<ACHIEVE_INFO> weekly)
    {
        var counted = GetUpdatedAchievementList();
        m_achievementTable.Clear();
        m_lastUpdateTime = UCTime.Now;
        Add(normal, "normal");
        Add(daily, "daily");
        Add(weekly, "weekly");
        // Progress whose report failed is kept. Orders of the day and the week are not: they may have been handed out anew.
        foreach (var old in counted.Where(each => each.Type == EACHIEVEMENT_TYPE.ACH_TYPE_NORMAL))
            if (!m_achievementTable.TryAdd(old.Id, old) && m_achievementTable[old.Id] is { IsOnGoing: true } fresh && fresh.Point < old.Point)
                fresh.SetPoint(old.Point);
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
            achievement.Update(info);
            if (achievement.IsCompletion && !string.IsNullOrEmpty(achievement.Reference?.NotiType))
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

    // ---------- what screens ask ----------

    public Achievement? GetAchievement(string id) => m_achievementTable.GetValueOrDefault(id);

    /// <summary>Those of a category, or all.</summary>
    public List<Achievement> GetAchievementList(string? filter) =>
        [.. m_achievementTable.Values.Where(each => string.IsNullOrEmpty(filter) || each.Reference?.Category == filter)];

    /// <summary>The player's own ones of these rows.</summary>
    public List<Achievement> GetAchievementList(IEnumerable<Data.Achievement> refList) => [.. refList.Select(row => GetAchievement(row.Id)).OfType<Achievement>()];

    /// <summary>Whether a reward waits in a category, or in any but one.</summary>
    public bool HasCompleted(string? filter, string? withoutFilter) => m_achievementTable.Values.Any(each =>
        each.IsCompletion
        && (string.IsNullOrEmpty(filter) || each.Reference!.Category == filter)
        && (string.IsNullOrEmpty(withoutFilter) || each.Reference!.Category != withoutFilter));

    /// <summary>Whether a reward waits that the mission book hands out.</summary>
    public bool HasCompletedAchievement(string? type) => m_achievementTable.Values.Any(each =>
        each is { IsCompletion: true, Reference: { } row } && row.Category is not ("PLATFORM" or "DIARY")
        && row.Condition != ConditionType.BADGE_COLLECT && (string.IsNullOrEmpty(type) || row.Category == type));

    public Achievement? GetCompletedAchievement(string category) =>
        m_achievementTable.Values.FirstOrDefault(each => each.IsCompletion && each.Reference!.Category == category);

    /// <summary>A page of the diary that waits to be read: that of a stage, or any.</summary>
    public Achievement? GetCompletedStory(Stage? stage) => m_achievementTable.Values.FirstOrDefault(each =>
        each is { IsCompletion: true, Reference: { Category: "DIARY" } row } && (stage is null || row.Parameter is [var first, ..] && first == stage.Id));

    public bool IsReceivedReward(string id) => GetAchievement(id)?.IsRewarded ?? false;

    public bool IsReceivedReward(Data.Achievement row) => IsReceivedReward(row.Id);

    /// <summary>Whether the player may work on it: he has it, or all that it asks for is rewarded.</summary>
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
