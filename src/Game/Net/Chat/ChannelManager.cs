using OVMod.Network;
using OVMod.UI;

namespace OVMod;

/// <summary>
/// The player's side of the chat: the connection to the channel, the room in it, and the latest lines. The lists hold what
/// the server sends, including the player's own lines. Other players' texts are kept as they came, so labels must show them
/// as <see cref="Engine.Ui.Label.Literal"/>.
/// </summary>
public sealed class ChannelManager
{
    public const int ChannelMin = 1;
    public const int ChannelMax = 999;

    /// <summary>A list that holds more than this loses its oldest line before the next one comes.</summary>
    private const int m_AllChatCount = 50;

    public enum ESubType
    {
        NONE = 0,
        SYSTEM = 1,
        ERROR = 2,
    }

    public readonly record struct SChatData(ushort Type, ESubType SubType, ulong UserIdx, string UserName, string ChatMsg, bool bSend);

    private readonly List<SChatData> m_normalChatList = [];
    private readonly List<SChatData> m_realmChatList = [];
    private readonly List<SChatData> m_whisperChatList = [];
    private uint m_chattingRoom;
    private bool m_isWhisper, m_isQuiet;
    private Action<bool>? m_connecting;

    public event Action<SChatData>? OnNormalTypeMsg;

    /// <summary>Never raised: no server offers a chat of the realm.</summary>
    public event Action<SChatData>? OnRealmTypeMsg
    {
        add { }
        remove { }
    }

    public event Action<SChatData>? OnWhisperTypeMsg;

    public event Action? OnChattingRoomChange;

    public static ChannelManager Instance { get; } = new();

    /// <summary>True once the server has let the player into the channel.</summary>
    public bool EnterChannel { get; set; }

    /// <summary>True while a connection is being made.</summary>
    public bool IsConnecting => m_connecting is not null;

    /// <summary>The number of the present room; 0 for none.</summary>
    public uint ChattingRoom
    {
        get => m_chattingRoom;
        set
        {
            m_chattingRoom = value;
            OnChattingRoomChange?.Invoke();
        }
    }

    /// <summary>True while there is an unread whisper.</summary>
    public bool IsWhisper
    {
        get => m_isWhisper;
        set
        {
            m_isWhisper = value;
            Bus.Send(Message.WHISPER_NOTI_UPDATED);
        }
    }

    /// <summary>True while connected and in a room, so that its lines arrive.</summary>
    public bool IsInRoom => TcpNetworkManager.Instance.IsConnected && EnterChannel && ChattingRoom != 0;

    /// <summary>Connects and enters any room, if that is necessary. Always calls back.</summary>
    /// <param name="quietly">Without a waiting cover and without a notice of failure, for attempts that the player did not ask for.</param>
    public void EnsureRoom(Action<bool>? callback, bool quietly = false)
    {
        if (IsInRoom)
            callback?.Invoke(true);
        else if (TcpNetworkManager.Instance.IsConnected && EnterChannel)
            ConnectChattingRoom(0, callback, quietly);
        else
            ConnectChannelServer(App.CurrentTcpServer.m_port, App.CurrentTcpServer.m_address, OnConnected, quietly);

        void OnConnected(bool isConnected)
        {
            if (isConnected)
                ConnectChattingRoom(0, callback, quietly);
            else
                callback?.Invoke(false);
        }
    }

    /// <summary>
    /// Leaves the present server and enters the channel of another. Always calls back; a further call of this method ends the
    /// earlier one with false.
    /// </summary>
    public void ConnectChannelServer(ushort Port, string Ip, Action<bool>? callback, bool quietly = false)
    {
        Finish(false);
        m_connecting = callback ?? (_ => { });
        m_isQuiet = quietly;
        if (!quietly)
            DialogManager.OpenWaitingDialog("CHANNELSERVER_CONNECT");
        EnterChannel = false;
        ChattingRoom = 0;
        TcpNetworkManager.Instance.ClearNetLock();
        if (TcpRecvParser.Instance is not { } parser)
        {
            OnEntered(false);
            return;
        }

        parser.OnConnectCall -= OnConnect;
        parser.OnAnsEnterChannel -= OnEntered;
        parser.TellLost();
        parser.ClearPacket();
        parser.OnConnectCall += OnConnect;
        TcpNetworkManager.Instance.Reconnect(Port, Ip);
    }

    /// <summary>Enters a room; 0 stands for any room.</summary>
    public void ConnectChattingRoom(ushort ChattingRoom, Action<bool>? callback, bool quietly = false)
    {
        if (!quietly)
            DialogManager.OpenWaitingDialog("ENTER_CHATTING_ROOM");
        var room = ChattingRoom == 0 ? (ushort)GameRandom.Range(ChannelMin, ChannelMax) : ChattingRoom;
        if (TcpRecvParser.Instance is { } parser && TcpNetworkManager.Instance.Req_EnterChattingRoom(room))
            parser.OnAnsEnterChattingRoom += Answered;
        else
            Answered(HttpNetworkManager.ERROR);

        void Answered(ushort code)
        {
            if (!quietly)
                DialogManager.CloseWaitingDialog();
            callback?.Invoke(code < 2);
        }
    }

    public void AddChatMsg(ulong UserIdx, ushort Type, bool bSend, string UserName, string ChatMsg)
    {
        var kind = (ECHATTING_TYPE)Type;
        if (kind == ECHATTING_TYPE.CHATTING_TYPE_WHISPER)
            IsWhisper = true;
        var sub = kind == ECHATTING_TYPE.CHATTING_TYPE_NOTICE ? ESubType.SYSTEM : ESubType.NONE;
        Add(kind, new SChatData(Type, sub, UserIdx, UserName, ChatMsg, bSend));
    }

    public void AddErrorChatMsg(ulong UserIdx, ushort Type, int ErrorCode)
    {
        var text = ErrorCode switch
        {
            ERROR.DEF.INVALID_CHATTINGROOM => TextTable.Localization("INVALID_CHANNEL_NUMBER"),
            ERROR.DEF.INVALID_CHATTINGUSER => TextTable.Localization("INVALID_CHATTINGUSER"),
            _ => "",
        };
        if (Type <= (ushort)ECHATTING_TYPE.CHATTING_TYPE_WHISPER)
            Add((ECHATTING_TYPE)Type, new SChatData(Type, ESubType.ERROR, UserIdx, "", text, false));
    }

    public void AddSystemChatMsg(ushort Type, string SystemMsg)
    {
        if (Type <= (ushort)ECHATTING_TYPE.CHATTING_TYPE_WHISPER)
            Add((ECHATTING_TYPE)Type, new SChatData(Type, ESubType.SYSTEM, 0, "", SystemMsg, false));
    }

    public List<SChatData>? GetChatMsg(ECHATTING_TYPE Type) => Type switch
    {
        ECHATTING_TYPE.CHATTING_TYPE_NORMAL => m_normalChatList,
        ECHATTING_TYPE.CHATTING_TYPE_WHISPER => m_whisperChatList,
        _ => null,
    };

    public bool SendNormalMsg(string Msg) => TcpNetworkManager.Instance.Req_Chatting(null, (ushort)ECHATTING_TYPE.CHATTING_TYPE_NORMAL, Msg);

    public bool SendWhisperMsg(string UserName, string Msg) =>
        TcpNetworkManager.Instance.Req_Chatting(UserName, (ushort)ECHATTING_TYPE.CHATTING_TYPE_WHISPER, Msg);

    public void ClearChatMsg()
    {
        m_normalChatList.Clear();
        m_realmChatList.Clear();
        m_whisperChatList.Clear();
    }

    private void OnConnect(bool connected)
    {
        if (m_isQuiet && (!connected || string.IsNullOrEmpty(PlayerManager.LocalPlayer?.Name))) // without a player, the game has gone back to the title
        {
            Finish(false);
        }
        else if (!connected)
        {
            DialogManager.CloseWaitingDialog();
            DialogManager.Notice("CHANNELSERVER_CONNECT_ERR", () => Finish(false));
        }
        else if (string.IsNullOrEmpty(PlayerManager.LocalPlayer?.Name))
        {
            DialogManager.CloseWaitingDialog();
            DialogManager.Notice("CHANNELSERVER_CONNECT_ERR_NONAME", () =>
            {
                TcpNetworkManager.Instance.Disconnect();
                Finish(false);
            });
        }
        else if (TcpNetworkManager.Instance.Req_EnterChannel())
        {
            TcpRecvParser.Instance!.OnAnsEnterChannel += OnEntered;
        }
        else
        {
            OnEntered(false);
        }
    }

    private void OnEntered(bool success)
    {
        if (!m_isQuiet)
            DialogManager.CloseWaitingDialog();
        Finish(success);
    }

    private void Finish(bool success)
    {
        var callback = m_connecting;
        m_connecting = null;
        callback?.Invoke(success);
    }

    private void Add(ECHATTING_TYPE kind, SChatData line)
    {
        var isWhisper = kind == ECHATTING_TYPE.CHATTING_TYPE_WHISPER;
        if (!isWhisper && kind is not (ECHATTING_TYPE.CHATTING_TYPE_NORMAL or ECHATTING_TYPE.CHATTING_TYPE_NOTICE))
            return;
        var list = isWhisper ? m_whisperChatList : m_normalChatList;
        if (list.Count > m_AllChatCount)
            list.RemoveAt(0);
        list.Add(line);
        (isWhisper ? OnWhisperTypeMsg : OnNormalTypeMsg)?.Invoke(line);
    }
}
