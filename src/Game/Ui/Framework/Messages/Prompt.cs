using HttpRecvData;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Messages and tips that the dialogs of units and items share.</summary>
internal static class Prompt
{
    private const float TipSeconds = 5;

    public static void Tell(string textId, params object?[] values) => DialogManager.MessageIndirect(TextTable.Format(textId, values));

    public static void Tip(string text) => DialogManager.Open<SimpleTipDialog>("SIMPLE_TIP_DIALOG")?.SetMessage(text, TipSeconds);

    public static string Graded(uint grade, string name) => grade == 0 ? name : Utils.Format("[FFFF00]★{0}[FFFFFF] {1}", grade, name);

    /// <summary>Returns whether a feature is unlocked, and else tells the player after which stage it opens.</summary>
    /// <param name="constant">Names the lesson that unlocks the feature</param>
    public static bool IsUnlocked(bool? unlocked, string constant)
    {
        if (unlocked == true)
            return true;
        var opening = Instance.LocalPlayer.OpeningStage(constant) is { } stage ? " " + TextTable.Format("OPENS_AFTER_STAGE", stage) : "";
        DialogManager.NoticeIndirect(TextTable.Localization("THIS_FEATURE_IS_NOT_YET_AVAILABLE") + opening);
        return false;
    }

    /// <summary>Returns whether the player can pay, and tells the player when not.</summary>
    public static bool CanPay(EPOINT_TYPE currency, double cost)
    {
        if (PlayerManager.LocalPlayer?.HaveAsset(currency, cost) == true)
            return true;
        DialogManager.Message("NOT_ENOUGH_" + currency);
        return false;
    }

    /// <summary>Shows the reward in a server's answer, if there is one.</summary>
    public static void ShowReward(string? captionId, SAssetRecv result)
    {
        if (result.DataAsset is { } reward)
            RewardDialog.Open(captionId is null ? "" : TextTable.Localization(captionId), reward);
    }

    /// <summary>Tells the player which step a thing has reached. Once he has read it, he is told of missions that are completed.</summary>
    public static void TellUpgrade(string textId, string? name, uint step, Action? then = null) =>
        DialogManager.MessageIndirect(TextTable.Format(textId, name, step), () => ReportProgress(then));

    /// <summary>Tells the player of missions that the last action has completed. The callback runs in any case.</summary>
    public static void ReportProgress(Action? then = null)
    {
        if (AchievementManager.Counters is { } achievements)
            achievements.VerifyAchievements(then, true);
        else
            then?.Invoke();
    }
}
