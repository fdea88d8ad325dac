namespace OVMod.UI;

/// <summary>The HUD of a live battle. Its controls are hidden while the player's unit is dead, and its clock follows the room.</summary>
public sealed class RtBPlayHud : UnitPlayHud
{
    private const float GoSeconds = 1.5f;

    /// <summary>The panel with stick, weapons and techniques.</summary>
    private Panel? m_movingPad;
    private AudioClip? m_sfxStart;

    private static RtBManager Room => RtBManager.Instance;

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.RTB_LOCAL_DIE, LocalDie);
        Bus.Listen(Message.RTB_LOCAL_REVIVAL, LocalRevival);
        Room.OnInstanceRoomState += OnRoomState;
        Room.OnSynExitInstanceRoom += OnMemberLeft;
    }

    protected override void OnDestroy()
    {
        Room.OnInstanceRoomState -= OnRoomState;
        Room.OnSynExitInstanceRoom -= OnMemberLeft;
        base.OnDestroy();
    }

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        m_movingPad?.Node.SetActive(false);
    }

    protected override void OnStartLevel()
    {
        m_movingPad?.Node.SetActive(true);
        base.OnStartLevel();
        if (Room.RtBState != (ushort)ERTB_STATE.EPLAY)
            return;
        ActivateTimer((int)MathF.Round(Room.StateEndTime - (float)GameTime.Now));
        DialogManager.NotificationIndirect(TextTable.Localization("RTB_GO"), GoSeconds);
        Audio.Manager.Instance?.PlayUISfx(m_sfxStart);
    }

    /// <summary>Also closes the notices of the fight: no unit is revived any more, and who has left does not matter beside the result.</summary>
    public override void OnEndLevel()
    {
        base.OnEndLevel();
        DialogManager.CloseNotification();
        Loop.FindAll<Notice>().ForEach(static notice => notice.Close());
    }

    private void OnRoomState(ushort state, uint seconds)
    {
        if (state == (ushort)ERTB_STATE.EPLAY && m_playScene.OrNull() is { IsPlaying: true })
            ActivateTimer((int)seconds);
    }

    /// <summary>Does nothing: the server ends a live battle.</summary>
    protected override void OnTimeOver() { }

    private void OnMemberLeft()
    {
        if (m_playScene.OrNull() is { IsPlaying: true })
            DialogManager.Notice("RTB_MEMBER_DROPPED");
    }

    public void LocalDie()
    {
        LockControl(true, false);
        m_movingPad?.Close();
    }

    public void LocalRevival()
    {
        LockControl(false, false);
        m_movingPad?.Open();
    }
}
