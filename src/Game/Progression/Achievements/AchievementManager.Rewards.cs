using HttpRecvData;
using OVMod.Data;
using OVMod.UI;

namespace OVMod.Ach;

// Reports of progress, what they complete, and the rewards for it.
public sealed partial class AchievementManager
{
    private const float BetweenNotices = 0.3f;

    /// <summary>How long counted progress waits for its screen to report it.</summary>
    private const float SecondsBeforeReport = 2;

    private readonly Queue<Achievement> m_platformAchievemtns = [];
    private Action? m_reportCompletedCallback;

    public List<Achievement> GetUpdatedAchievementList() => [.. m_achievementTable.Values.Where(each => each is { IsOnGoing: true, IsUpdated: true })];

    /// <summary>Tells the server of the progress made here; false when there is none to tell. Calls back after the answer, whatever it is.</summary>
    /// <param name="quietly">Without the waiting cover, for a report that the player does not wait for</param>
    public bool ReportUpdatedAchievements(Action? callback, bool quietly = false)
    {
        if (!m_enabledSystem || GetUpdatedAchievementList() is not { Count: > 0 } list)
            return false;
        Logger.Trace("Try achievements reporting!");
        CancelDelay(ReportCounted);
        ServerCall.Load((http, answer) =>
        {
            list.ForEach(achievement => achievement.MarkReported());
            return http.ReqAchieveUpdate(list, answer, quietly);
        }, () =>
        {
            ReportPlatformAchievements(list);
            callback?.Invoke();
        }, callback, refusalText: null);
        return true;
    }

    /// <summary>Progress that no screen has reported must not be lost with the end of the program. A battle reports when it ends.</summary>
    private void ReportCounted()
    {
        if (Enabled)
            ReportUpdatedAchievements(null, quietly: true);
    }

    /// <summary>Reports and then calls back, if wanted after a notice for each achievement that this has completed.</summary>
    public void VerifyAchievements(Action? notiCallback, bool withNoti)
    {
        if (!withNoti)
        {
            if (!ReportUpdatedAchievements(notiCallback))
                notiCallback?.Invoke();
            return;
        }

        m_reportCompletedCallback += notiCallback;
        if (!ReportUpdatedAchievements(ShowAchievementNoti))
            CompleteReport();
    }

    public void ShowAchievementNoti() => Delay(BetweenNotices, () => ShowCompletedAchievementInfo());

    public void ShowAchievementNoti(Action? callback)
    {
        m_reportCompletedCallback += callback;
        ShowAchievementNoti();
    }

    /// <summary>Shows the next notice; false when there is none left, and whoever waited goes on.</summary>
    public bool ShowCompletedAchievementInfo()
    {
        m_notiTargetList.RemoveAll(each => each.IsRewarded); // taken before it could be told
        if (m_notiTargetList.Count > 0)
        {
            var achievement = m_notiTargetList[0];
            m_notiTargetList.RemoveAt(0);
            if (DialogManager.Open<AchievementNotiDialog>(achievement.Reference!.NotiType) is { } dialog)
            {
                dialog.SetInfo(achievement);
                dialog.AddCloseCallback(ShowAchievementNoti);
                return true;
            }
        }

        CompleteReport();
        return false;
    }

    /// <summary>Takes a reward; calls back with what came, and only then.</summary>
    public void Claim(Achievement achievement, Action<SAssetRecv>? responseCallback)
    {
        if (achievement.Reference is not { } row || ArticleTable.Instance.Find(row.RewardType) is null)
        {
            DialogManager.MessageIndirect("Invalid reward type\ntype: " + achievement.Reference?.RewardType);
            return;
        }

        ServerCall.Send<SAssetRecv>((http, answer) => http.ReqAchieveReward(achievement, answer), reward =>
        {
            if (IsCumulativeType(achievement))
                UpdateCumulativeAchievements(achievement);
            UpdateAchievementCollections();
            responseCallback?.Invoke(reward);
            Bus.Send(Message.ACHIEVEMENTS_UPDATED);
        }, () => Bus.Send(Message.ACHIEVEMENTS_UPDATED), "REWARD_REFUSED"); // the rows get their buttons back
    }

    private void CompleteReport()
    {
        var callback = m_reportCompletedCallback;
        m_reportCompletedCallback = null;
        callback?.Invoke();
    }

    /// <summary>Queues those that the platform's games service keeps too; false when there are none.</summary>
    private bool ReportPlatformAchievements(List<Achievement> reported)
    {
        foreach (var achievement in reported)
            if (achievement.Reference is { Category: "PLATFORM", PlatformId.Length: > 0 })
                m_platformAchievemtns.Enqueue(achievement);
        return ReportPlatformAchievement();
    }

    /// <summary>Hands the first of the queue to the games service, and the next when that is done.</summary>
    private bool ReportPlatformAchievement()
    {
        if (!m_platformAchievemtns.TryDequeue(out var achievement) || !FirebaseManager.IsValidInstance)
            return false;
        FirebaseManager.Instance!.UpdateAchievementPoint(achievement.Reference!, (int)achievement.Point, () => ReportPlatformAchievement());
        return true;
    }
}
