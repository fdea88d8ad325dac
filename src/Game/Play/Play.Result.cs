using HttpRecvData;
using OVMod.UI;

namespace OVMod.Scene;

// How a battle ends, is reported to the server, and is left.
public abstract partial class Play
{
    protected ERESULT_TYPE m_playResult = ERESULT_TYPE.Failure;

    /// <summary>
    /// The result of the battle, once it is decided. If that happens during a camera shot, the progress state applies it
    /// afterwards.
    /// </summary>
    private ERESULT_TYPE? m_acceptedEnd;

    /// <summary>The id of a text that says why the battle was lost; empty before that, and after a victory.</summary>
    public string DefeatReason { get; private set; } = "";

    /// <summary>True once the battle is decided or left. The message LEVEL_END follows.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>True once the last phase is cleared. The victory follows within a frame or two, and nothing prevents it any more.</summary>
    protected bool IsCleared => PhaseController is { Phases: [.., { IsCompleted: true }] };

    /// <summary>Ends the running battle as lost.</summary>
    public static void Lose(string reasonId)
    {
        if (Instance.OrNull() is { HasEnded: false } scene)
            scene.DefeatReason = reasonId;
        Bus.Send(Message.LEVEL_FAILED);
    }

    private void RequestClear() => RequestEnd(ERESULT_TYPE.Success);

    private void RequestFailure()
    {
        if (!IsCleared)
            RequestEnd(ERESULT_TYPE.Failure);
    }

    private void RequestEnd(ERESULT_TYPE result)
    {
        if (HasEnded || !IsPlaying && CurStateName != "camera")
            return;
        (m_acceptedEnd, HasEnded) = (result, true);
        if (result == ERESULT_TYPE.Success)
            DefeatReason = "";
        if (IsPlaying)
            ApplyAcceptedEnd();
    }

    private void ApplyAcceptedEnd()
    {
        if (m_acceptedEnd == ERESULT_TYPE.Success)
            OnClearLevel();
        else
            OnFailedLevel();
    }

    protected virtual void OnClearLevel()
    {
        if (!StraightenOut())
            return;
        LastCompletedStage = StageInfo;
        SetState("clear");
    }

    protected virtual void OnFailedLevel()
    {
        if (!StraightenOut())
            return;
        GameTime.Scale = 1;
        SleepAllActors();
        if (m_failedFilter.Alive())
            m_failedFilter.Enabled = true;
        SetState("fail");
    }

    /// <summary>Stops the battle. Returns false if it was not running, so only the first caller shows a result.</summary>
    public bool StraightenOut()
    {
        if (!IsPlaying)
            return false;
        (IsPlaying, HasEnded) = (false, true);
        if (PhaseController.Alive())
            PhaseController.Enabled = false;
        m_environment.OrNull()?.ResetAmbience(true);
        if (Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.StopMusic(0);
        RadarDialog.Center = null;
        Participant?.SleepAll();
        return true;
    }

    /// <summary>Freezes the battle for a second, plays the victory or defeat action, then enters the report state.</summary>
    protected IEnumerator<Wait> ShowResult(ERESULT_TYPE result)
    {
        Bus.Send(Message.LEVEL_END);
        var music = result == ERESULT_TYPE.Success ? m_sfxMissionCompleted : m_sfxMissionFailed;
        if (music.Length > 0 && Audio.Manager.IsValidInstance)
            Audio.Manager.Instance!.PlayMusic(music, 1);
        SleepAllActors();
        GameTime.Scale = 0;
        yield return Wait.RealSeconds(1);
        GameTime.Scale = 1;
        yield return Wait.Seconds(1);
        OVFadeController.FadeIn(0.35f);
        Participant?.StandForResult();
        PlayResultAction(result);
        m_playResult = result;
        yield return Wait.Seconds(1);
        SetState("report");
    }

    protected virtual void PlayResultAction(ERESULT_TYPE result)
    {
        if (result == ERESULT_TYPE.Success)
            Participant?.PlayVictoryAction(m_mainCamera.OrNull());
        else
            Participant?.PlayDefeatAction(m_mainCamera.OrNull());
    }

    protected abstract void ReportPlayResult(ERESULT_TYPE result);

    /// <summary>
    /// Sends the battle's report. If that fails, the network manager offers to repeat it; the report counts as failed only
    /// when the player declines.
    /// </summary>
    protected void SendReport(ServerRequest request, Action<IRecv> completed) =>
        ServerCall.Load(request, completed, () => OnFailedPlayReport(0), refusalText: null);

    protected virtual void UpdateAchievements(IRecv response) { }

    protected virtual void OpenResultDialog(IRecv response) { }

    protected virtual void OnCompletedPlayReport(IRecv response)
    {
        UpdateAchievements(response);
        if (AchievementManager.Counters is { } achievements)
            achievements.VerifyAchievements(Show, false);
        else
            Show();

        void Show()
        {
            Logger.Trace("Open result dialog ");
            OpenResultDialog(response);
        }
    }

    public bool OnFailedPlayReport(int errorCode)
    {
        DialogManager.Message("FAILED_TO_LOAD_PVE_INFORMATION", OnEndPlay);
        return true;
    }

    protected virtual void OnEndPlay() => SetState("close");

    protected virtual void OnNextLevel() => OnEndPlay();

    /// <summary>Keeps the stage reserved, so that the lobby opens its deck again.</summary>
    public void OnRetryLevel()
    {
        Logger.Trace("Retry lastest level - stage: " + StageInfo?.Id);
        Stage = StageInfo;
        OnEndPlay();
    }

    /// <summary>Leaves the battle without a report.</summary>
    protected virtual void OnExitLevel()
    {
        m_environment.OrNull()?.ResetAmbience(true);
        IsPlaying = false;
        Participant?.SleepAll();
        Configure.LastPlayMode = StageInfo?.Category ?? "";
        TellMissions();
        NextScene();
    }

    /// <summary>Called by the pause menu's button to the lobby.</summary>
    public override void OnExitFromCurrentScene()
    {
        TellMissions();
        base.OnExitFromCurrentScene();
    }

    /// <summary>Announces the missions that the battle has completed, including those that its result has reported.</summary>
    private static void TellMissions()
    {
        if (AchievementManager.Counters is { } achievements)
            achievements.VerifyAchievements(achievements.ShowAchievementNoti, false);
    }

    public override void NextScene(string? sceneName)
    {
        (IsPlaying, HasEnded) = (false, true);
        m_cameraAnchor.OrNull()?.Reset();
        Participant?.SleepAll();
        base.NextScene(sceneName);
    }
}
