using HttpRecvData;
using OVMod.Data;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.Ach;

// Reports of progress, what they complete, and the rewards for it.
public sealed partial class AchievementManager
{
    private const float BetweenNotices = 0.3f;

    private Action? m_reportCompletedCallback;

    public List<Achievement> GetUpdatedAchievementList() => [.. m_achievementTable.Values.Where(each => each is { IsOnGoing: true, IsUpdated: true })];

    /// <summary>Tells the server of the progress made here; false when there is none to tell. Calls back after the answer, whatever it is.</summary>
    public bool ReportUpdatedAchievements(Action? callback)
    {
        if (!m_enabledSystem || GetUpdatedAchievementList() is not { Count: > 0 } list)
            return false;
        Logger.Trace("Try achievements reporting!");
        return HttpNetworkManager.Instance?.ReqAchieveUpdate(list, result =>
        {
            if (result.isSuccess)
                MirrorToPlatform(list);
            callback?.Invoke();
        }) == true;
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

        HttpNetworkManager.Instance?.ReqAchieveReward(achievement, result =>
        {
            if (!result.isSuccess || result is not SAssetRecv reward)
            {
                if (result is not SAssetRecv { DataRtn: ERROR.DEF.OVERFLOW_ACHIEVE_REWARD }) // that one has been told
                    DialogManager.Notice("REWARD_REFUSED");
                Bus.Send(Message.ACHIEVEMENTS_UPDATED); // the rows get their buttons back
                return;
            }
            if (IsCumulativeType(row))
                UpdateCumulativeAchievements(row);
            UpdateAchievementCollections();
            responseCallback?.Invoke(reward);
            Bus.Send(Message.ACHIEVEMENTS_UPDATED);
        });
    }

    private void CompleteReport()
    {
        var callback = m_reportCompletedCallback;
        m_reportCompletedCallback = null;
        callback?.Invoke();
    }

    /// <summary>Some achievements are kept by the platform's games service too.</summary>
    private static void MirrorToPlatform(List<Achievement> reported)
    {
        if (!FirebaseManager.IsValidInstance)
            return;
        foreach (var achievement in reported)
            if (achievement.Reference is { Category: "PLATFORM", PlatformId.Length: > 0 } row)
                FirebaseManager.Instance!.UpdateAchievementPoint(row, (int)achievement.Point, null);
    }
}
