using HttpRecvData;

namespace OVMod.UI;

/// <summary>What the screens of units and items say again and again.</summary>
internal static class Prompt
{
    private const float TipSeconds = 5;

    public static void Tell(string textId, params object?[] values) => DialogManager.MessageIndirect(TextTable.Format(textId, values));

    public static void Tip(string text) => DialogManager.Open<SimpleTipDialog>("SIMPLE_TIP_DIALOG")?.SetMessage(text, TipSeconds);

    public static string Graded(uint grade, string name) => grade == 0 ? name : Utils.Format("[FFFF00]★{0}[FFFFFF] {1}", grade, name);

    /// <summary>Says so when the story has not opened the way yet.</summary>
    public static bool IsUnlocked(bool? unlocked)
    {
        if (unlocked != true)
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
        return unlocked == true;
    }

    /// <summary>Says so when the player is short of it.</summary>
    public static bool CanPay(EPOINT_TYPE currency, double cost)
    {
        if (PlayerManager.LocalPlayer?.HaveAsset(currency, cost) == true)
            return true;
        DialogManager.Message("NOT_ENOUGH_" + currency);
        return false;
    }

    /// <summary>Says so when the server has turned the request down.</summary>
    public static bool IsGranted(IRecv? answer)
    {
        if (answer?.isSuccess != true)
            DialogManager.Notice("WORKSHOP_REFUSED");
        return answer?.isSuccess == true;
    }

    /// <summary>What a granted request has brought.</summary>
    public static SAsset? RewardOf(IRecv? answer) => IsGranted(answer) && answer is SAssetRecv granted ? granted.DataAsset : null;

    /// <summary>Tells of missions that the last deed has fulfilled; the callback comes in any case.</summary>
    public static void ReportProgress(Action? then = null)
    {
        if (AchievementManager.Counters is { } achievements)
            achievements.VerifyAchievements(then, true);
        else
            then?.Invoke();
    }
}
