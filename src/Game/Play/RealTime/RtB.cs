using OVMod.Engine.Rendering;
using OVMod.Participant;
using OVMod.UI;

namespace OVMod.Scene;

/// <summary>A live battle against other players. The server's room sets its states and decides who wins.</summary>
public sealed class RtB : Play
{
    /// <summary>The scenery. It is turned round for the second team, whose camera looks the other way.</summary>
    public Node? m_scenery;

    private bool m_bClerResult, m_isLeaving;

    public new RtBParticipant? Participant => base.Participant as RtBParticipant;

    private static RtBManager Room => RtBManager.Instance;

    protected override void InitScene()
    {
        base.InitScene();
        Room.PlayScene = this;
        Room.OnInstanceRoomState += RoomState;
        if (Room.MyTeam == 0 || m_scenery is null)
            return;
        m_scenery.Rotation = m_cameraAnchor!.Node.Rotation = Angles.FromEuler(0, 180, 0);
        if (m_scenery.Get<SkyView>() is { } sky)
            sky.PlanetYaw += 180;
    }

    protected override void OnCompletedInstantiateDefaultDialogs()
    {
        base.OnCompletedInstantiateDefaultDialogs();
        if (Room.MyTeam != 0)
            RadarDialog.TurnAbout();
    }

    protected override bool InitializeLevel()
    {
        ResetCamera();
        return true;
    }

    protected override void OnDestroy()
    {
        Room.OnInstanceRoomState -= RoomState;
        base.OnDestroy();
    }

    /// <summary>Called when the room changes its state. If the scene is still loading then, the introduce state calls this again.</summary>
    public void RoomState(ushort state, uint seconds)
    {
        if (m_isLeaving)
            return;
        if (CurStateName == "introduce" && state >= (ushort)ERTB_STATE.EPLAY)
        {
            DialogManager.Instance?.GetDialog(m_captionStart)?.Close();
            SetState("progress");
        }
        if (state == (ushort)ERTB_STATE.EDESTROY)
            Bus.Send(Message.LEVEL_CLEAR);
    }

    /// <summary>Does nothing, because a live battle cannot be paused.</summary>
    public override void OnSelectedSystemButton() { }

    protected override void OnLocalPlayerCharacterDie() { }

    public override void JimmyJibControl(Cam.Jimmyjib? jimmyJib, bool active) { }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_isLeaving || Room.IsInRoom)
            return;
        if (m_bClerResult)
            Bus.Send(Message.LEVEL_EXIT);
        else
            BreakOff(Room.IsLinkLost ? "RTB_OUT" : "RTB_ROOM_CLOSED");
    }

    /// <summary>Ends the battle without a winner, because the room is gone.</summary>
    private void BreakOff(string reason)
    {
        m_isLeaving = true;
        StraightenOut();
        SleepAllActors();
        m_defaultHUD.OrNull()?.OnEndLevel();
        DialogManager.Instance?.GetDialog(m_captionStart)?.Close();
        DialogManager.Message(reason, base.OnExitLevel);
    }

    protected override void OnExitLevel()
    {
        if (m_isLeaving)
            return;
        m_isLeaving = true;
        base.OnExitLevel();
    }

    protected override void OnEnterCloseState() => OnExitLevel();

    protected override void OnEnterIntroduceState()
    {
        if (m_isLeaving)
            return;
        base.OnEnterIntroduceState();
        Room.ReqPlayInstanceRoom();
    }

    protected override bool OnUpdateIntroduceState(double time)
    {
        RoomState(Room.RtBState, 0); // the room may have moved on while the scene was loading
        return CurStateName == "introduce";
    }

    protected override void OnLeaveIntroduceState() => Bus.Send(Message.LEVEL_START);

    /// <summary>Unlike the base class, does not record a completed stage.</summary>
    protected override void OnClearLevel()
    {
        if (StraightenOut())
            SetState("clear");
    }

    protected override void OnEnterMissionClearState() { }

    protected override bool OnUpdateMissionClearState(double time)
    {
        if (!Room.IsResult || m_bClerResult)
            return true;
        m_bClerResult = true;
        Run(ShowResult(Room.WinTeam == RtBManager.NoWinner ? ERESULT_TYPE.Draw : Room.WinTeam == Room.MyTeam ? ERESULT_TYPE.Success : ERESULT_TYPE.Failure));
        return true;
    }

    protected override void ReportPlayResult(ERESULT_TYPE result)
    {
        DialogManager.Open<RtBResultDialog>("RTB_RESULT_DIALOG")?.UpdateInfo(result);
        m_defaultHUD.OrNull()?.Close();
    }
}
