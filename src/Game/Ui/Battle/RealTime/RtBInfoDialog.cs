using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The screen before a live battle, with the members of the room and the player's choice of a unit.</summary>
public sealed class RtBInfoDialog : Dialog
{
    /// <summary>Seconds before the start from which the unit cannot be changed any more.</summary>
    private const float LockSeconds = 3;

    private CharInstanceListPanel? m_charListPane;

    /// <summary>The buttons for the choice; hidden when the unit is final.</summary>
    private Node? m_choice;
    private RtBMemberInfo? m_myCharInfo;
    private RtBMemberInfo[] m_teamCharInfo = [];
    private Label? m_info;
    private ProgressBar? m_timeBar;
    private AudioClip? m_sfxTick;
    private Instance.Character? m_selectCharacter;
    private float m_readyEndTime, m_readySeconds;
    private int m_shownSeconds;
    private bool m_isLocked, m_hasLeft;

    private static RtBManager Room => RtBManager.Instance;

    private static bool IsLaunching => Room.RtBState is >= (ushort)ERTB_STATE.ELOAD and < (ushort)ERTB_STATE.ECLEARUP;

    /// <summary>
    /// Listens from creation to destruction, not only while visible, because the room also changes while a message box
    /// covers the dialog.
    /// </summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        m_charListPane?.SetSelectHandler(OnSelectedCharacter);
        m_charListPane?.WithoutExplorer = true;
        Room.OnUpdateMemberInfo += UpdateUserInfo;
        Room.OnAnsExitInstanceRoom += ExitInstanceRoom;
        Room.OnSynExitInstanceRoom += SynExitInstanceRoom;
        Room.OnInstanceRoomState += UpdtaeState;
    }

    protected override void OnDestroy()
    {
        Room.OnUpdateMemberInfo -= UpdateUserInfo;
        Room.OnAnsExitInstanceRoom -= ExitInstanceRoom;
        Room.OnSynExitInstanceRoom -= SynExitInstanceRoom;
        Room.OnInstanceRoomState -= UpdtaeState;
        // Leave the room in any case, or the other members would wait for this player.
        if (Room.IsInRoom && !IsLaunching)
            Room.ReqExitInstanceRoom();
        base.OnDestroy();
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetCaption(TextTable.Localization(Room.InstanceRoomType == (ushort)EMATCHING_TYPE.MATCHING_PVP_TAGMATCH ? "RTB_ROOM_DUEL" : "RTB_ROOM_TEAM"));
        if (PlayerManager.LocalPlayer?.CharacterInventory.GetList().Find(static unit => !unit.IsExploring) is { } unit)
            OnSelectedCharacter(unit);
        UpdateUserInfo(null);
        UpdtaeState(Room.RtBState, (uint)Math.Max(0, MathF.Round(Room.StateEndTime - (float)GameTime.Now)));
    }

    public void OnSelectedCharacter(Instance.Character unit)
    {
        if (m_isLocked || Room.MyInfo is not { } me)
            return;
        if (unit != m_selectCharacter)
            Bus.Send<Instance.Character?>(Message.UPDATE_PREPARED_CHARACTER, unit);
        m_selectCharacter = unit;
        m_charListPane?.MarkOnly(unit);
        var info = Instance.Character.GetUnitInfo(unit, out var items);
        Room.AnsInstanceRoomData_Ready(info, items);
        Room.UpdateMemberInfo(me.UserIdx, "", info, items, -1, -1);
    }

    private void UpdateUserInfo(RtBManager.CMemberInfo? changed)
    {
        if (Room.MyInfo is not { } me)
            return;
        m_myCharInfo?.SetMember(me);
        RtBMemberInfo.Fill(m_teamCharInfo, Room.GetMyTeamMemberInfo().FindAll(member => member != me));
    }

    private void UpdtaeState(ushort state, uint seconds)
    {
        (m_readyEndTime, m_shownSeconds) = (0, -1);
        switch ((ERTB_STATE)state)
        {
            case ERTB_STATE.EWAIT:
                m_info?.Text = TextTable.Localization("UI_RTB_USER_WAIT");
                break;
            case ERTB_STATE.EREADY:
                (m_readyEndTime, m_readySeconds) = ((float)GameTime.Now + seconds, Math.Max(1, seconds));
                break;
            case ERTB_STATE.ELOAD or ERTB_STATE.EPLAY:
                Lock();
                m_info?.Text = TextTable.Localization("UI_RTB_ENTER");
                break;
            case ERTB_STATE.ECLEARUP:
                ExitInstanceRoom();
                break;
        }
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_readyEndTime <= 0)
            return;
        var left = Math.Max(0, m_readyEndTime - (float)GameTime.Now);
        m_timeBar?.Value = left / m_readySeconds;
        if ((int)MathF.Ceiling(left) == m_shownSeconds)
            return;
        m_shownSeconds = (int)MathF.Ceiling(left);
        if (left <= LockSeconds && !m_isLocked)
        {
            if (m_selectCharacter is { } unit)
                OnSelectedCharacter(unit);
            Lock();
        }
        m_info?.Text = TextTable.Format(m_isLocked ? "RTB_LAUNCH_IN" : "UI_RTB_UNIT_SELECT", m_shownSeconds);
        if (m_isLocked && m_sfxTick is not null)
            Audio.Manager.Instance?.PlayUISfx(m_sfxTick);
    }

    private void Lock()
    {
        m_isLocked = true;
        m_choice?.SetActive(false);
    }

    /// <summary>
    /// Called when a member leaves the room. Before the start, the match is given up; after it, the battle continues without
    /// the member.
    /// </summary>
    private void SynExitInstanceRoom()
    {
        if (IsLaunching || !Room.IsInRoom)
            return;
        DialogManager.Notice("RTB_MEMBER_LEFT");
        Room.ReqExitInstanceRoom();
    }

    private void ExitInstanceRoom()
    {
        // The battle is starting and will show the reason itself.
        if (IsLaunching || IsClosing)
            return;
        if (Room.IsLinkLost)
            DialogManager.Message("RTB_LINK_LOST");
        m_hasLeft = true;
        base.OnBack();
    }

    protected override void OnPrepareToClose()
    {
        base.OnPrepareToClose();
        if (!IsLaunching)
            Bus.Send(Message.CLEAR_PREPARED_CHARACTER);
    }

    public override bool MayLeave => m_hasLeft || !Room.IsInRoom;

    /// <summary>Asks before it leaves the room. The dialog closes when the server has answered.</summary>
    public override void OnBack()
    {
        if (MayLeave)
            base.OnBack();
        if (IsLaunching || IsClosing)
            return;
        DialogManager.OptionalMessage("UI_RTB_EXIT", () =>
        {
            if (Room.IsInRoom && !IsLaunching)
                Room.ReqExitInstanceRoom();
        });
    }
}
