using OVMod;
using OVMod.Data;
using OVMod.Network;
using OVMod.Participant;

/// <summary>
/// The player's side of a real-time battle: finds a match, enters its room and follows the room's states. It decides
/// nothing; the dispatcher tells it what the server says, and screens and the battle listen to it. The members and the
/// play data stand in files of their own.
/// </summary>
public sealed partial class RtBManager
{
    /// <summary>The winner of a draw.</summary>
    public const ushort NoWinner = 0xFFFF;

    public const string StageCategory = "PVP_RTB";

    private record struct SMatching_Info(ushort Type, uint Token, SERVERADDR_INFO? ChannelInfo);

    private SMatching_Info m_Matching_Info;

    /// <summary>The search has ended; true when the room was entered.</summary>
    public event Action<bool>? OnTryMatching;

    /// <summary>The request stands in the server's queue.</summary>
    public event Action? OnTryMatchingWait;

    public event Action? OnCancelMatching;

    /// <summary>The player is out of the room, by his own wish or because the link is gone.</summary>
    public event Action? OnAnsExitInstanceRoom;

    /// <summary>Another member has left.</summary>
    public event Action? OnSynExitInstanceRoom;

    /// <summary>A state of the room, and the seconds that it has left.</summary>
    public event Action<ushort, uint>? OnInstanceRoomState;

    public event Action<ushort>? OnInstanceRoomScore_My, OnInstanceRoomScore_Enemy;

    public static RtBManager Instance { get; } = new();

    /// <summary>From the request until the room is entered or the search has ended otherwise.</summary>
    public bool IsMatching { get; private set; }

    public bool IsInRoom { get; private set; }

    /// <summary>The last room was not left: its link broke.</summary>
    public bool IsLinkLost { get; private set; }

    /// <summary>The kind of match that the room is for.</summary>
    public ushort InstanceRoomType { get; private set; }

    public ushort RtBState { get; private set; }

    /// <summary>Game time at which the room's present state runs out.</summary>
    public float StateEndTime { get; private set; }

    /// <summary>Game time at which the loading countdown ends.</summary>
    public float PlayWaitTime { get; private set; }

    public OVMod.Scene.RtB? PlayScene
    {
        get => field.OrNull();
        set;
    }

    public ushort MyTeamScore { get; private set; }

    public ushort EnemyTeamScore { get; private set; }

    /// <summary>The score that ends the battle.</summary>
    public ushort MaxScore { get; set; }

    public ushort WinTeam { get; private set; } = NoWinner;

    public bool IsResult { get; private set; }

    private static TcpNetworkManager Link => TcpNetworkManager.Instance;

    // ---------- finding a match ----------

    public void ReqTryMatching(EMATCHING_TYPE type)
    {
        if (m_Matching_Info.Token != 0 && IsMatching)
            return;
        RemoveMemberInfo();
        (IsMatching, IsInRoom, IsLinkLost, m_Matching_Info) = (true, false, false, default);
        if (!Link.Req_TryMatching(type))
            EndMatching(false);
    }

    public void AnsTryMatching(bool IsSuccess, ushort Type, uint Token, SERVERADDR_INFO? ServerInfo)
    {
        // The answer has crossed a cancel on its way.
        if (!IsMatching)
            return;
        if (!IsSuccess)
            EndMatching(false);
        else if (Token != 0 && ServerInfo is { } server)
            MoveTo(m_Matching_Info = new SMatching_Info(Type, Token, server));
        else
            OnTryMatchingWait?.Invoke();
    }

    /// <summary>The link to the match's server carries the chat from now on, so the chat room comes along.</summary>
    private void MoveTo(SMatching_Info match)
    {
        var chatRoom = ChannelManager.Instance.ChattingRoom;
        ChannelManager.Instance.ConnectChannelServer(match.ChannelInfo!.Value.Port, match.ChannelInfo.Value.szIp, isConnected =>
        {
            if (isConnected && chatRoom != 0)
                Link.Req_EnterChattingRoom((ushort)chatRoom);
            if (!isConnected || !ReqEnterInstanceRoom(m_Matching_Info.Token))
                EndMatching(false);
        });
    }

    public void ReqCancelMatching()
    {
        (IsMatching, m_Matching_Info) = (false, default);
        if (!Link.Req_CancelMatching())
            AnsCancelMatching();
    }

    public void AnsCancelMatching() => OnCancelMatching?.Invoke();

    private void EndMatching(bool isEntered)
    {
        if (!IsMatching)
            return;
        IsMatching = false;
        if (!isEntered)
            m_Matching_Info = default;
        OnTryMatching?.Invoke(isEntered);
    }

    // ---------- the room ----------

    public bool ReqEnterInstanceRoom(uint token) => token != 0 && Link.Req_EnterInstanceRoom(token);

    public void AnsEnterInstanceRoom(ushort Type, bool IsSuccess)
    {
        (InstanceRoomType, IsInRoom, RtBState) = (Type, IsSuccess, (ushort)ERTB_STATE.EWAIT);
        // Nobody waits for this room any more.
        if (IsSuccess && !IsMatching)
            ReqExitInstanceRoom();
        EndMatching(IsSuccess);
    }

    public void ReqExitInstanceRoom()
    {
        RemoveMemberInfo();
        IsInRoom = false;
        if (!Link.Req_ExitInstanceRoom())
            AnsExitInstanceRoom();
    }

    public void AnsExitInstanceRoom()
    {
        (m_Matching_Info, IsInRoom) = (default, false);
        Clear();
        OnAnsExitInstanceRoom?.Invoke();
    }

    /// <summary>The member stays in the table for the result, but his unit leaves the field.</summary>
    public void SynExitInstanceRoom(ulong UserIdx)
    {
        if (GetMemberInfo(UserIdx) is { } member)
        {
            member.HasLeft = true;
            PlayScene?.Participant?.Withdraw(UserIdx);
            OnUpdateMemberInfo?.Invoke(member);
        }
        OnSynExitInstanceRoom?.Invoke();
    }

    /// <summary>The link is gone, and the server will answer nothing that was asked of it.</summary>
    public void OnLinkLost()
    {
        // While the link moves to the match's server, the chat model tells how that went.
        if (!ChannelManager.Instance.IsConnecting)
            EndMatching(false);
        // A battle that is decided stays so.
        if (IsResult)
            return;
        IsLinkLost |= IsInRoom;
        AnsExitInstanceRoom();
    }

    public void SynInstanceRoomState(ushort State, uint DelayTime)
    {
        if (!IsInRoom)
            return;
        (RtBState, StateEndTime) = (State, (float)GameTime.Now + DelayTime);
        if (State == (ushort)ERTB_STATE.ELOAD)
        {
            (WinTeam, IsResult, PlayWaitTime) = (NoWinner, false, StateEndTime);
            LoadMap();
        }
        else if (State == (ushort)ERTB_STATE.ECLEARUP)
        {
            IsInRoom = false;
            Clear();
        }
        OnInstanceRoomState?.Invoke(State, DelayTime);
    }

    private void LoadMap()
    {
        OVMod.Scene.Play.Stage = StageTable.Instance.GetFirstStage(StageCategory, "");
        RtBParticipant.ClearCharacter();
        foreach (var member in m_MemberInfo.Values)
            RtBParticipant.AddCharacter(member.UserIdx, member.UnitIdx, member.Player, member.Pos, member.Team);
        Bus.Send<Action?>(Message.ENTER_TO_FIELD, null);
    }

    /// <summary>Tells the room that the battle is loaded.</summary>
    public void ReqPlayInstanceRoom()
    {
        IgawrksManager.Retention(InstanceRoomType == (ushort)EMATCHING_TYPE.MATCHING_PVP_TAGMATCH ? "real_pvp_1.1_start" : "real_pvp_3.3_start");
        Link.Req_PlayInstanceRoom();
    }

    // ---------- scores ----------

    /// <summary>Reports the own unit's death.</summary>
    public void ReqInstanceRoomUserScore(OVMod.Entity.Character? killer) => Link.Req_InstanceRoomUserScore(PlayData.Index(killer?.RefCharacter?.OwnerIdx));

    public void Syn_InstanceRoomScore_My(ushort My)
    {
        MyTeamScore = My;
        OnInstanceRoomScore_My?.Invoke(My);
    }

    public void Syn_InstanceRoomScore_Enemy(ushort Enemy)
    {
        EnemyTeamScore = Enemy;
        OnInstanceRoomScore_Enemy?.Invoke(Enemy);
    }

    public void Syn_InstanceRoomResult(ushort Win) => (WinTeam, IsResult) = (Win, IsInRoom);

    /// <summary>Forgets members and winner; team, scores and the room's kind and state stay.</summary>
    public void Clear()
    {
        MyInfo?.CharInstance?.ClearStatusInField();
        (MyInfo, WinTeam, IsResult) = (null, NoWinner, false);
        RemoveMemberInfo();
    }

    /// <summary>The session is over, and with it every search and room.</summary>
    public void ResetSystem()
    {
        if (IsMatching)
            Link.Req_CancelMatching();
        else if (IsInRoom)
            Link.Req_ExitInstanceRoom();
        (IsMatching, IsInRoom, IsLinkLost, m_Matching_Info, MyInfo) = (false, false, false, default, null);
        Clear();
        RtBParticipant.ClearCharacter();
    }
}
