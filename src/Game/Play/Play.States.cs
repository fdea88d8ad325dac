/*
 * Defines the states of a battle and their order: prepare, introduce, progress, then clear or
 * fail, report and close. Each state has an enter, an update and a leave step; an update returns
 * false once it has changed the state. Progress sets IsPlaying and counts the play time. Clear and
 * fail wait for ShowResult, which moves on to report, and camera is a side state for the modes.
 */
namespace OVMod.Scene;

// The states of a battle.
public abstract partial class Play
{
    private const double PrepareSeconds = 1;

    protected float m_startCaptionDuration = -1;

    private void AddStates()
    {
        AddState("prepare", OnUpdatePrepareState, OnEnterPrepareState, OnLeavePrepareState);
        AddState("introduce", OnUpdateIntroduceState, OnEnterIntroduceState, OnLeaveIntroduceState);
        AddState("progress", OnUpdateProgressState, OnEnterProgressState, OnLeaveProgressState);
        AddState("clear", OnUpdateMissionClearState, OnEnterMissionClearState, OnLeaveMissionClearState);
        AddState("fail", OnUpdateMissionFailState, OnEnterMissionFailState, OnLeaveMissionFailState);
        AddState("report", OnUpdateReportState, OnEnterReportState, OnLeaveReportState);
        AddState("close", OnUpdateCloseState, OnEnterCloseState, OnLeaveCloseState);
        AddState("camera", OnUpdateCameraState, OnEnterCameraState, OnLeaveCameraState);
        SetState("prepare");
    }

    protected virtual void OnEnterPrepareState() { }

    protected virtual bool OnUpdatePrepareState(double time)
    {
        if (time <= PrepareSeconds)
            return true;
        SetState("introduce");
        return false;
    }

    protected virtual void OnLeavePrepareState() { }

    /// <summary>Shows the start title. A title with a length below 0 stays until a subclass changes the state.</summary>
    protected virtual void OnEnterIntroduceState()
    {
        m_startCaptionDuration = PlayStartCaption();
        if (PlayerManager.LocalPlayer is { } player)
            m_defaultHUD.OrNull()?.SetBuffList(player.FieldBuffList);
        // Restarts the clock once the title is open, so that the update measures time against the
        // title's length alone.
        ResetStateTime();
    }

    protected virtual bool OnUpdateIntroduceState(double time)
    {
        if (m_startCaptionDuration < 0 || time < m_startCaptionDuration)
            return true;
        SetState("progress");
        return false;
    }

    /// <summary>
    /// Done on leaving, so a mode that ends an endless title with its own SetState also starts the
    /// first phase.
    /// </summary>
    protected virtual void OnLeaveIntroduceState() => PhaseController.OrNull()?.StartFirstPhase();

    protected virtual void OnEnterProgressState()
    {
        StartPlaying();
        m_defaultHUD.OrNull()?.OpenSubPanels();
    }

    /// <summary>Starts the battle without opening the panels of the HUD.</summary>
    protected void StartPlaying()
    {
        GameTime.Scale = 1;
        OVFadeController.FadeIn(0.5f);
        if (m_cameraController.Alive())
            m_cameraController.Enabled = true;
        IsPlaying = true;
        WakeUpAllActors();
    }

    protected virtual bool OnUpdateProgressState(double time)
    {
        // A result accepted during a camera shot waits for this point. Entering the state has set
        // IsPlaying again, without which StraightenOut would refuse and no result would be shown.
        if (m_acceptedEnd is not null)
        {
            ApplyAcceptedEnd();
            return false;
        }
        UpdatePlayTime();
        // The player has asked for the pause menu or is looking at another window. A live battle has none.
        if ((m_isPauseWanted || Loop.IsPaused || !Loop.HasFocus) && GameTime.Scale > 0)
            OnSelectedSystemButton();
        return true;
    }

    protected virtual void OnLeaveProgressState()
    {
        if (m_cameraController.Alive())
            m_cameraController.Enabled = false;
        // An open pause request is dropped, or it would bring up the menu at the next entry. With
        // IsPlaying false, RequestEnd accepts a result only in the camera state.
        IsPlaying = m_isPauseWanted = false;
        m_defaultHUD.OrNull()?.CloseSubPanels();
        SleepAllActors();
    }

    protected virtual void OnEnterMissionClearState() => Run(ShowResult(ERESULT_TYPE.Success));

    protected virtual bool OnUpdateMissionClearState(double time) => true;

    protected virtual void OnLeaveMissionClearState() { }

    protected virtual void OnEnterMissionFailState() => Run(ShowResult(ERESULT_TYPE.Failure));

    protected virtual bool OnUpdateMissionFailState(double time)
    {
        Participant?.OnMissionFail();
        return true;
    }

    protected virtual void OnLeaveMissionFailState() { }

    /// <summary>
    /// ShowResult stores m_playResult before it sets this state. The way on to close is OnEndPlay,
    /// as the update here changes nothing.
    /// </summary>
    protected virtual void OnEnterReportState() => ReportPlayResult(m_playResult);

    protected virtual bool OnUpdateReportState(double time) => true;

    protected virtual void OnLeaveReportState() { }

    protected virtual void OnEnterCloseState() => NextScene();

    protected virtual bool OnUpdateCloseState(double time) => true;

    protected virtual void OnLeaveCloseState() { }

    /// <summary>
    /// Empty here: a mode that enters this state has to lead back to progress, where a result
    /// accepted meanwhile is applied.
    /// </summary>
    protected virtual void OnEnterCameraState() { }

    protected virtual bool OnUpdateCameraState(double time) => true;

    protected virtual void OnLeaveCameraState() { }

    /// <summary>Counts the time, and lowers the grade when a time limit of the stage has passed.</summary>
    protected virtual void UpdatePlayTime()
    {
        if (StageInfo is not { } stage)
            return;
        PlayTime += GameTime.Delta;
        // Whole seconds are compared, so an HTime of 60 still holds at 60.9 and costs the grade at
        // 61.0. The else allows one step a call: from HIGH to LOW takes two.
        if (PlayGrade == GRADE.MIDDLE && stage.LTime < (int)PlayTime)
            PlayGrade = GRADE.LOW;
        else if (PlayGrade == GRADE.HIGH && stage.HTime < (int)PlayTime)
            PlayGrade = GRADE.MIDDLE;
    }

    /// <summary>
    /// OnEnterIntroduceState takes the result as the title's length: 0 ends the state at its first
    /// update.
    /// </summary>
    public virtual float PlayStartCaption() => PlayCaption(m_captionStart);

    public float PlayDrawCaption() => PlayCaption(m_captionDraw);

    public float PlayWinCaption() => PlayCaption(m_captionCompleted);

    public float PlayLoseCaption() => PlayCaption(m_captionFailed);
}
