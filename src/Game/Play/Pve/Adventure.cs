/*
 * Adds the campaign's own steps to a battle: a story or a question about automatic play before the
 * introduction, and a report to the server at the end. Both opening steps delay the base class's
 * introduce state until their dialog is answered or closed. The server's response, not the local
 * result, then decides which achievements count and which result dialog opens.
 */
using HttpRecvData;
using OVMod.Field;
using OVMod.Instance;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>A battle of the campaign.</summary>
public partial class Adventure : Reward
{
    public override string SceneName => "Adventure";

    protected override bool InitializeLevel()
    {
        if (StageInfo is { } stage)
            AchievementManager.Counters?.STAGE_START(stage);
        return base.InitializeLevel();
    }

    /// <summary>Shows the stage's story, before the title of the battle.</summary>
    public void ShowStageStartStory()
    {
        // The base state is entered directly if the dialog cannot open, as no close callback would
        // start the battle then. The question about automatic play is skipped on both ways.
        if (DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG") is { } guide)
            guide.SetMessage(StageInfo?.StartMsg ?? "").AddCloseCallback(base.OnEnterIntroduceState);
        else
            base.OnEnterIntroduceState();
    }

    /// <summary>On a stage that the player has won before, first asks whether the units should fight on their own.</summary>
    protected override void OnEnterIntroduceState()
    {
        if (StageInfo is not { IsPvE: true } stage || !PlayRecordManager.IsCompleted(stage) || IsAutoMode)
        {
            base.OnEnterIntroduceState();
            return;
        }
        DialogManager.OptionalMessage("AUTO_SELECT", () => Choose(Entity.ControlType.AI), () => Choose(Entity.ControlType.MANUAL));

        void Choose(Entity.ControlType type)
        {
            SetControlMode(type);
            base.OnEnterIntroduceState();
        }
    }

    protected override void ReportPlayResult(ERESULT_TYPE result)
    {
        // The grade is sent counting from 1: a PlayGrade of value 2 goes out as 3. Any result but
        // success sends 1.
        var grade = result == ERESULT_TYPE.Success ? (int)PlayGrade + 1 : 1;
        // Without a stage or a prepared team the lambda returns false before it makes a request.
        SendReport((http, answer) => StageInfo is { } stage && PlayerManager.LocalPlayer?.PreparedTeam is { } team
            && http.ReqPveEnd(stage, team, (int)PlayTime, grade, result, answer), OnCompletedPlayReport);
    }

    protected override void UpdateAchievements(IRecv response)
    {
        if (response is not SPveEndRecv answer || StageInfo is not { } stage || AchievementManager.Counters is not { } achievements)
            return;
        var hasWon = answer.Result == ERESULT_TYPE.Success;
        achievements.STAGE_END(stage, hasWon, Phase);
        // Kills count towards achievements only in a battle that was won.
        if (hasWon && KillingLogger.Total > 0)
            achievements.HUNT_ENEMY(stage, (uint)KillingLogger.Total);
        achievements.CHARACTER_LEVEL(); // a unit may have had its level before the mission began
    }

    protected override void OpenResultDialog(IRecv response)
    {
        // A response of another type opens the failure dialog too, as does a result other than
        // success.
        if (response is SPveEndRecv { Result: ERESULT_TYPE.Success } answer)
            DialogManager.Open<AdvenureResultDialog>("PLAY_MISSION_SUCCESS_DIALOG")?.SetResultInfo(this, answer);
        else
            DialogManager.Open<PlayResultDialog>("PLAY_RESULT_FAILED_DIALOG")?.SetResultInfo(this);
    }
}
