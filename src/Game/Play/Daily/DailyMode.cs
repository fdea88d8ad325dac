using HttpRecvData;
using OVMod.Entity;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>A battle that can be fought only a few times a day. No unit is revived: the first death loses it.</summary>
public abstract class DailyMode : Reward
{
    protected abstract EDAILY_MODES Mode { get; }

    /// <summary>The name under which each sent report is counted, whether won or lost.</summary>
    protected abstract string ReportEvent { get; }

    public override string GetExitPrice() => "LEAVE_COSTS_RUN";

    protected override bool InitializeLevel()
    {
        GlobalVisibility = true;
        return base.InitializeLevel();
    }

    protected override void ReportPlayResult(ERESULT_TYPE result) =>
        SendReport((http, answer) => StageInfo is { } stage && http.ReqDailyModeEnd((byte)Mode, (byte)result, stage, answer), answer =>
        {
            OnCompletedPlayReport(answer);
            IgawrksManager.Retention(ReportEvent);
        });

    protected override void UpdateAchievements(IRecv response)
    {
        if (response is SModeEndRecv answer && StageInfo is { } stage)
            AchievementManager.Counters?.STAGE_END(stage, answer.Result == (byte)ERESULT_TYPE.Success, Phase);
    }

    protected override void OpenResultDialog(IRecv response)
    {
        if (response is SModeEndRecv { Result: (byte)ERESULT_TYPE.Success } answer)
            DialogManager.Open<DailyModeResultDialog>("PLAY_DAILY_MODE_RESULT_DIALOG")?.SetResultInfo(this, answer.DataAsset);
        else
            DialogManager.Open<PlayResultDialog>("PLAY_RESULT_FAILED_DIALOG")?.SetResultInfo(this);
    }
}
