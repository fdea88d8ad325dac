using OVMod;
using OVMod.Data;
using OVMod.Network;
using OVMod.Participant;

/// <summary>
/// The client's side of a live battle: it looks for a match, enters the room and follows the room's states. The server
/// decides everything; the dispatcher passes its messages to this class, and screens and the battle listen to the events.
/// Members and battle records are in the other parts of the class.
/// </summary>
public sealed partial class RtBManager
{
    /// <summary>Stands for the winning team when the battle is a draw.</summary>
    public const ushort NoWinner = 0xFFFF;

    public const string StageCategory = "PVP_RTB";

    private record struct SMatching_Info(ushort Type, uint Token, SERVERADDR_INFO? ChannelInfo);

    private SMatching_Info m_matchingInfo;

    /// <summary>The search has ended; true if the player has entered a room.</summary>
    public event Action<bool>? OnTryMatching;

    /// <summary>The request is in the server's queue.</summary>
    public event Action? OnTryMatchingWait;

    public event Action? OnCancelMatching;

    /// <summary>The player has left the room, or the connection is lost.</summary>
    public event Action? OnAnsExitInstanceRoom;

    /// <summary>Another member has left.</summary>
    public event Action? OnSynExitInstanceRoom;

    /// <summary>The room has changed its state; with the new state and the seconds until the next one.</summary>
    public event Action<ushort, uint>? OnInstanceRoomState;

    public event Action<ushort>? OnInstanceRoomScore_My, OnInstanceRoomScore_Enemy;

    public static RtBManager Instance { get; } = new();

    /// <summary>True from the request until the player has entered a room or the search has ended.</summary>
    public bool IsMatching { get; private set; }

    public bool IsInRoom { get; private set; }

    /// <summary>True if the last room was not left but lost with the connection.</summary>
    public bool IsLinkLost { get; private set; }

    /// <summary>The kind of match for which the room was opened.</summary>
    public ushort InstanceRoomType { get; private set; }

    public ushort RtBState { get; private set; }

    /// <summary>The game time at which the current state of the room ends.</summary>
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

    public ushort WinTeam { get; private set; } = NoWinner;

    public bool IsResult { get; private set; }

    private static TcpNetworkManager Link => TcpNetworkManager.Instance;

    // ---------- finding a match ----------

    public void ReqTryMatching(EMATCHING_TYPE type)
    {
        if (m_matchingInfo.Token != 0 && IsMatching)
            return;
        RemoveMemberInfo();
        (IsMatching, IsInRoom, IsLinkLost, m_matchingInfo) = (true, false, false, default);
        if (!Link.Req_TryMatching(type))
            EndMatching(false);
    }

    public void AnsTryMatching(bool IsSuccess, ushort Type, uint Token, SERVERADDR_INFO? ServerInfo)
    {
        // The player may have cancelled the search before this answer came.
        if (!IsMatching)
            return;
        if (!IsSuccess)
            EndMatching(false);
        else if (Token != 0 && ServerInfo is { } server)
            MoveTo(m_matchingInfo = new SMatching_Info(Type, Token, server));
        else
            OnTryMatchingWait?.Invoke();
    }

    /// <summary>Connects to the match's server. The chat also uses that connection, so it enters its chat room again there.</summary>
    private void MoveTo(SMatching_Info match)
    {
        var chatRoom = ChannelManager.Instance.ChattingRoom;
        ChannelManager.Instance.ConnectChannelServer(match.ChannelInfo!.Value.Port, match.ChannelInfo.Value.szIp, isConnected =>
        {
            if (isConnected && chatRoom != 0)
                Link.Req_EnterChattingRoom((ushort)chatRoom);
            if (!isConnected || !ReqEnterInstanceRoom(m_matchingInfo.Token))
                EndMatching(false);
        });
    }

    public void ReqCancelMatching()
    {
        (IsMatching, m_matchingInfo) = (false, default);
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
            m_matchingInfo = default;
        OnTryMatching?.Invoke(isEntered);
    }

    // ---------- the room ----------

    public bool ReqEnterInstanceRoom(uint token) => token != 0 && Link.Req_EnterInstanceRoom(token);

    public void AnsEnterInstanceRoom(ushort Type, bool IsSuccess)
    {
        (InstanceRoomType, IsInRoom, RtBState) = (Type, IsSuccess, (ushort)ERTB_STATE.EWAIT);
        // The player has cancelled the search while entering this room.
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
        (m_matchingInfo, IsInRoom) = (default, false);
        Clear();
        OnAnsExitInstanceRoom?.Invoke();
    }

    /// <summary>Removes the unit of a member who has left. The member stays in the table, for the result.</summary>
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

    /// <summary>Called when the connection is lost: open requests will get no answer.</summary>
    public void OnLinkLost()
    {
        // While connecting to the match's server, the chat reports success or failure itself.
        if (!ChannelManager.Instance.IsConnecting)
            EndMatching(false);
        // The result of a finished battle stays valid.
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
        foreach (var member in m_memberInfo.Values)
            RtBParticipant.AddCharacter(member.UserIdx, member.UnitIdx, member.Player, member.Pos, member.Team);
        Bus.Send<Action?>(Message.ENTER_TO_FIELD, null);
    }

    /// <summary>Tells the room that this client has loaded the battle.</summary>
    public void ReqPlayInstanceRoom()
    {
        IgawrksManager.Retention(InstanceRoomType == (ushort)EMATCHING_TYPE.MATCHING_PVP_TAGMATCH ? "real_pvp_1.1_start" : "real_pvp_3.3_start");
        Link.Req_PlayInstanceRoom();
    }

    // ---------- scores ----------

    /// <summary>Reports the death of the player's own unit.</summary>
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

    /// <summary>Clears the members and the winner. The team, scores, and the room's kind and state stay.</summary>
    public void Clear()
    {
        MyInfo?.CharInstance?.ClearStatusInField();
        (MyInfo, WinTeam, IsResult) = (null, NoWinner, false);
        RemoveMemberInfo();
    }

    /// <summary>Called at the end of the session. Ends searches and leaves the room.</summary>
    public void ResetSystem()
    {
        if (IsMatching)
            Link.Req_CancelMatching();
        else if (IsInRoom)
            Link.Req_ExitInstanceRoom();
        (IsMatching, IsInRoom, IsLinkLost, m_matchingInfo, MyInfo) = (false, false, false, default, null);
        Clear();
        RtBParticipant.ClearCharacter();
    }
}
