using HttpRecvData;
using OVMod.Data;
using OVMod.UI;

namespace OVMod.Ach;

// Reports progress to the server, announces completed achievements and claims their rewards.
public sealed partial class AchievementManager
{
    private const float BetweenNotices = 0.3f;

    /// <summary>Seconds until progress is reported that no screen has reported itself.</summary>
    private const float SecondsBeforeReport = 2;

    private readonly Queue<Achievement> m_platformAchievemtns = [];
    private Action? m_reportCompletedCallback;

    public List<Achievement> GetUpdatedAchievementList() => [.. m_achievementTable.Values.Where(each => each is { IsOnGoing: true, IsUpdated: true })];

    /// <summary>Reports the counted progress; false when there is none. Calls back after the answer, also after a refusal.</summary>
    /// <param name="quietly">True shows no waiting cover, for a report in the background</param>
    public bool ReportUpdatedAchievements(Action? callback, bool quietly = false)
    {
        var list = GetUpdatedAchievementList();
        if (!m_enabledSystem || list.Count == 0)
            return false;
        Logger.Trace("Try achievements reporting!");
        CancelDelay(ReportCounted);
        ServerCall.Load((http, answer) =>
        {
            list = GetUpdatedAchievementList(); // others may have come while the report waited for its turn
            return http.ReqAchieveUpdate(list, answer, quietly);
        }, () =>
        {
            ReportPlatformAchievements(list);
            callback?.Invoke();
        }, callback, refusalText: null);
        return true;
    }

    /// <summary>Reports progress that no screen has reported, so that it is not lost when the program ends. A battle reports when it ends.</summary>
    private void ReportCounted()
    {
        if (Enabled)
            ReportUpdatedAchievements(null, quietly: true);
    }

    /// <summary>Reports progress, shows a notice for each completed achievement if <paramref name="withNoti"/> is set, and calls back.</summary>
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

    /// <summary>
    /// Tells the next one after a moment. While a scene loads, a notice would go with the old one, so it waits for the lobby. In a
    /// battle it tells nothing: that battle's result tells the rest.
    /// </summary>
    public void ShowAchievementNoti() => Run(TellNext());

    private IEnumerator<Wait> TellNext()
    {
        yield return Wait.Seconds(BetweenNotices);
        if (DialogManager.IsOpen(Scene.Scene.LoadSceneDialog))
        {
            while (DialogManager.IsOpen(Scene.Scene.LoadSceneDialog))
                yield return Wait.Frame;
            if (Scene.Play.Instance.Alive())
                yield break;
        }
        ShowCompletedAchievementInfo();
    }

    public void ShowAchievementNoti(Action? callback)
    {
        m_reportCompletedCallback += callback;
        ShowAchievementNoti();
    }

    /// <summary>
    /// Shows the next notice. When there is none left, runs the callbacks of the report and returns false. While a notice is open it
    /// does nothing, since the next one follows that anyway.
    /// </summary>
    public bool ShowCompletedAchievementInfo()
    {
        if (Loop.FindFirst<AchievementNotiDialog>(inactiveToo: true) is not null)
            return false;
        m_notiTargetList.RemoveAll(each => GetAchievement(each.Id) is not { IsCompletion: true }); // it was collected before its turn came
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

    /// <summary>Claims a reward. Calls back with the reward; does not call back after a refusal.</summary>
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
        }, () =>
        {
            Bus.Send(Message.ACHIEVEMENTS_UPDATED); // enables the claim buttons again
            Renew();
        }, "REWARD_REFUSED");
    }

    private void CompleteReport()
    {
        var callback = m_reportCompletedCallback;
        m_reportCompletedCallback = null;
        callback?.Invoke();
    }

    /// <summary>Queues the achievements that the platform's games service also keeps. Returns false when there are none.</summary>
    private bool ReportPlatformAchievements(List<Achievement> reported)
    {
        foreach (var achievement in reported)
            if (achievement.Reference is { Category: "PLATFORM", PlatformId.Length: > 0 })
                m_platformAchievemtns.Enqueue(achievement);
        return ReportPlatformAchievement();
    }

    /// <summary>Sends the queued achievements to the games service, one after another.</summary>
    private bool ReportPlatformAchievement()
    {
        if (!m_platformAchievemtns.TryDequeue(out var achievement) || !FirebaseManager.IsValidInstance)
            return false;
        FirebaseManager.Instance!.UpdateAchievementPoint(achievement.Reference!, (int)achievement.Point, () => ReportPlatformAchievement());
        return true;
    }
}
