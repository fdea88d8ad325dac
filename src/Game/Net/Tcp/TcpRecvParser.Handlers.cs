/*
 * Fills m_recvMap with one handler per command. Once a tick OnUpdate empties the queue into
 * NetworkParser, which looks up the command and runs the delegate that Add built: it reads the
 * fixed record, drops a short message, and calls the handler with the same reader, so that data
 * after the record can still be read. Handlers pass results on to Room, Chat or the one-time
 * listeners through Tell. A delegate that returns false makes OnUpdate drop the rest of the queue
 * and close the link.
 */
using OVMod.UI;

namespace OVMod.Network;

public sealed partial class TcpRecvParser
{
    /// <summary>The session has been renewed for the entry that is under way, so a second refusal is final.</summary>
    private bool m_hasRenewedForChannel;

    private static RtBManager Room => RtBManager.Instance;

    private static ChannelManager Chat => ChannelManager.Instance;

    /// <summary>
    /// Called once, from Initialize. A command may be listed only once, because Dictionary.Add
    /// throws on a duplicate key. NetworkParser skips a command that is not listed and keeps the
    /// link open.
    /// </summary>
    private void AddFunc()
    {
        // Here a code other than 0 means success, unlike the answers below, where 0 and 1 do.
        Add<SERVERPACKET_HEADER>(_CMD.EON_CONNECT, (m, _) => Tell(ref OnConnectCall, m.Rtn != 0));
        Add<PACKET_HEADER>(_CMD.EON_CLOSE, (_, _) => OnClose());
        Add<SYN_HEARTBEAT>(_CMD.ESYN_HEARTBEAT, Syn_Heartbeat);
        Add<SYN_MAINTENANCE>(_CMD.ESYN_MAINTENANCE, Syn_Maintenance, stops: true);
        Add<ANS_ENTERCHANNEL>(_CMD.EANS_ENTERCHANNEL, Ans_EnterChannel);
        Add<ANS_EXITCHANNEL>(_CMD.EANS_EXITCHANNEL, Ans_ExitChannel, stops: true);
        Add<ANS_ENTERCHATTINGROOM>(_CMD.EANS_ENTERCHATTINGROOM, Ans_EnterChattingRoom);
        Add<ANS_CHATTING>(_CMD.EANS_CHATTING, Ans_Chatting);
        Add<SYN_INSERTMAIL>(_CMD.ESYN_INSERTMAIL, Syn_InsertMail);
        Add<SYN_INSERTGIFT>(_CMD.ESYN_INSERTGIFT, Syn_InsertGift);
        Add<ANS_TRYMATCHING>(_CMD.EANS_TRYMATCHING, Ans_TryMatching);
        Add<ANS_CANCELMATCHING>(_CMD.EANS_CANCELMATCHING, Ans_CancelMatching);
        Add<ANS_ENTERINSTANCEROOM>(_CMD.EANS_ENTERINSTANCEROOM, Ans_EnterInstanceRoom);
        Add<SYN_ENTERINSTANCEROOM>(_CMD.ESYN_ENTERINSTANCEROOM, Syn_EnterInstanceRoom);
        Add<SYN_INSTANCEROOMUSER>(_CMD.ESYN_INSTANCEROOMUSER, Syn_InstanceRoomUser);
        Add<ANS_EXITINSTANCEROOM>(_CMD.EANS_EXITINSTANCEROOM, Ans_ExitInstanceRoom);
        Add<SYN_EXITINSTANCEROOM>(_CMD.ESYN_EXITINSTANCEROOM, Syn_ExitInstanceRoom);
        Add<ANS_PLAYINSTANCEROOM>(_CMD.EANS_PLAYINSTANCEROOM, Ans_PlayInstanceRoom);
        Add<SYN_INSTANCEROOMSTATE>(_CMD.ESYN_INSTANCEROOMSTATE, Syn_InstanceRoomState);
        Add<SYN_INSTANCEROOMSTATETIME>(_CMD.ESYN_INSTANCEROOMSTATETIME, Syn_InstanceRoomStateTime);
        Add<SYN_INSTANCEROOMSCORE>(_CMD.ESYN_INSTANCEROOMSCORE, Syn_InstanceRoomScore);
        Add<ANS_INSTANCEROOMUSERSCORE>(_CMD.EANS_INSTANCEROOMUSERSCORE, Ans_InstanceRoomUserScore);
        Add<SYN_INSTANCEROOMUSERSCORE>(_CMD.ESYN_INSTANCEROOMUSERSCORE, Syn_InstanceRoomUserScore);
        Add<SYN_INSTANCEROOMRESULT>(_CMD.ESYN_INSTANCEROOMRESULT, Syn_InstanceRoomResult);
        Add<SYN_INSTANCEROOMDATA>(_CMD.ESYN_INSTANCEROOMDATA, Syn_InstanceRoomData);
    }

    /// <summary>
    /// Registers a handler. A message that is shorter than its record is skipped. With stops, the link is closed after the
    /// message.
    /// </summary>
    private void Add<T>(_CMD command, Action<T, CPacketReader> handle, bool stops = false)
        where T : struct => m_recvMap.Add(command, packet =>
        {
            // The message starts at byte 0, and Packet.Offset is its length. Without this limit
            // the reader would run on into whatever else the pooled storage holds.
            var reader = new CPacketReader(packet.Buff, packet.Offset);
            var message = reader.Read<T>();
            // Checks the fixed record only; a handler that reads more from the reader must check
            // IsShort again. A short message returns true even with stops, so it does not close
            // the link.
            if (reader.IsShort)
                return true;
            // If this throws, NetworkParser logs the error and returns true, so the link then
            // stays open even with stops.
            handle(message, reader);
            return !stops;
        });

    /// <summary>Reports a lost link, unless the link was closed in order to connect anew.</summary>
    private void OnClose()
    {
        // While a new connect is under way, TellLost would answer OnConnectCall with false and
        // remove its listeners before the real result comes.
        if (TcpNetworkManager.Instance.IsConnecting)
            return;
        TellLost();
        Room.OnLinkLost();
    }

    /// <summary>
    /// Sends the record back with the values it came with.
    /// </summary>
    private static void Syn_Heartbeat(SYN_HEARTBEAT message, CPacketReader reader)
    {
        var bytes = CPacket.PacketToBytes(message);
        TcpNetworkManager.Instance.Send_NoLock(bytes, bytes.Length);
    }

    /// <summary>
    /// A first refusal with EXPIRE_TOKEN renews the session and asks again; the listeners hear
    /// nothing yet. If the second answer is EXPIRE_TOKEN too, m_hasRenewedForChannel is already
    /// set, so the method goes on to report the result.
    /// </summary>
    private void Ans_EnterChannel(ANS_ENTERCHANNEL message, CPacketReader reader)
    {
        if (message.Header.Rtn == HttpNetworkManager.EXPIRE_TOKEN && !m_hasRenewedForChannel && HttpNetworkManager.Instance is { } http)
        {
            // Must be set before the renewal starts: the callbacks below call this method with the
            // same message, and would otherwise begin another renewal.
            m_hasRenewedForChannel = true;
            http.SendInTurn(() => http.ReqUpdateSession(renewal =>
            {
                // Asks for the channel only after a successful renewal. If both steps succeed,
                // nothing is reported here, since the next answer brings this method its result.
                if (!renewal.isSuccess || !TcpNetworkManager.Instance.Req_EnterChannel())
                    Ans_EnterChannel(message, reader);
            }, Quiet: true), () => Ans_EnterChannel(message, reader));
            // The listeners stay registered, so OnUpdate still counts the entry as awaited and
            // closes the link if it falls silent.
            return;
        }

        // The entry is decided, so the next one may renew the session once again.
        m_hasRenewedForChannel = false;
        // SUCCESS (0) and SUCCESS_WITHINFO (1) both let the player in; codes from 2 up are
        // refusals.
        var success = message.Header.Rtn < 2;
        if (success)
            Chat.EnterChannel = true;
        // Comes after EnterChannel is set, so that a listener already finds the new state.
        Tell(ref OnAnsEnterChannel, success);
    }

    /// <summary>
    /// Registered with stops, so the link closes after a refusal as well; only the EnterChannel
    /// flag depends on the code.
    /// </summary>
    private static void Ans_ExitChannel(ANS_EXITCHANNEL message, CPacketReader reader)
    {
        if (message.Rtn < 2)
            Chat.EnterChannel = false;
    }

    private void Ans_EnterChattingRoom(ANS_ENTERCHATTINGROOM message, CPacketReader reader)
    {
        if (message.Rtn < 2)
        {
            Chat.ChattingRoom = message.RoomIdx;
            Chat.AddSystemChatMsg(
                (ushort)ECHATTING_TYPE.CHATTING_TYPE_NORMAL,
                TextTable.Format("CHAT_CHANNEL", message.RoomIdx));
        }

        // Passes on the code itself, not a bool, so listeners must judge it themselves. On a lost
        // link TellLost gives them HttpNetworkManager.ERROR instead.
        Tell(ref OnAnsEnterChattingRoom, message.Rtn);
    }

    private static void Ans_Chatting(ANS_CHATTING message, CPacketReader reader)
    {
        if (message.Rtn > SUCCESS_WITHINFO)
        {
            Chat.AddErrorChatMsg(message.UserIdx, message.Type, message.Rtn);
            return;
        }

        // The text follows the record, and Len counts UTF-16 units, not bytes. With Len 5 and only
        // 7 bytes left, ReadUnicode takes 6 of the 10 it needs and sets IsShort, so the line is
        // dropped rather than shown cut.
        var text = reader.ReadUnicode(message.Len);
        if (!reader.IsShort && text.Length > 0)
            Chat.AddChatMsg(message.UserIdx, message.Type, message.Rtn == SUCCESS_WITHINFO, message.szName, text);
    }

    /// <summary>
    /// Raises the count before the messages go out, so that a receiver that reads it gets the new
    /// number.
    /// </summary>
    private static void OnGift()
    {
        MailSystem.IncMailCount();
        Bus.Send(Message.NEWS_STATUS_UPDATED);
        Bus.Send(Message.MAIL_UPDATED_LIST);
    }

    private static void Ans_TryMatching(ANS_TRYMATCHING message, CPacketReader reader)
    {
        // An address follows the record only with code 1. Code 0 is also a success, but Room then
        // gets null as the server.
        SERVERADDR_INFO? server = message.Rtn == SUCCESS_WITHINFO ? reader.Read<SERVERADDR_INFO>() : null;
        // IsShort can only come from the address here, as Add has already checked the record. A
        // cut address reads as zeros, so the match is reported as failed instead of passing that
        // on.
        if (message.Rtn > SUCCESS_WITHINFO || reader.IsShort)
            Room.AnsTryMatching(false, 0, 0, null);
        else
            Room.AnsTryMatching(true, message.Type, message.Token, server);
    }

    /// <summary>
    /// The answer gives only position and team, so the player's own id and name are taken from
    /// local state. The member is entered before Room hears of the success; a refusal is reported
    /// too, but changes no member.
    /// </summary>
    private static void Ans_EnterInstanceRoom(ANS_ENTERINSTANCEROOM message, CPacketReader reader)
    {
        var success = message.Rtn < 2;
        if (success)
            Room.UpdateMemberInfo(NetworkUserInfo.Instance.UserIdx, PlayerManager.LocalPlayer?.Name ?? "", null, null, message.Pos, message.Team);
        Room.AnsEnterInstanceRoom(message.Type, success);
    }

    /// <summary>
    /// Three parts follow each other: the message record, INSTANCE_ROOM_DATA, and a body that
    /// depends on State. The reader is handed on standing at the body, which Room reads itself.
    /// States other than EPLAY and EREADY are ignored.
    /// </summary>
    private static void Syn_InstanceRoomData(SYN_INSTANCEROOMDATA message, CPacketReader reader)
    {
        if (message.DataLen == 0)
            return;
        var data = reader.Read<INSTANCE_ROOM_DATA>();
        if (reader.IsShort)
            return;
        if (data.State == (ushort)ERTB_STATE.EPLAY)
            Room.RecvInstanceRoomData_Play(message.UserIdx, data.Type, reader);
        else if (data.State == (ushort)ERTB_STATE.EREADY)
            Room.RecvInstanceRoomData_Ready(message.UserIdx, reader);
    }

    private static void Syn_Maintenance(SYN_MAINTENANCE message, CPacketReader reader) =>
        DialogManager.Message("SERVER_OFFLINE", App.Quit);

    private static void Syn_InsertMail(SYN_INSERTMAIL message, CPacketReader reader) =>
        Logger.Trace("Read SYN_INSERTMAIL, which changes nothing");

    /// <summary>
    /// Uses no field of the message: it only prompts a request over HTTP, with OnGift as the
    /// callback.
    /// </summary>
    private static void Syn_InsertGift(SYN_INSERTGIFT message, CPacketReader reader) =>
        ServerCall.Load((http, answer) => http.ReqSelectGift(answer), OnGift, refusalText: null);

    /// <summary>
    /// A refusal is not passed on, so Room stays as it was.
    /// </summary>
    private static void Ans_CancelMatching(ANS_CANCELMATCHING message, CPacketReader reader)
    {
        if (message.Rtn < 2)
            Room.AnsCancelMatching();
    }

    private static void Syn_EnterInstanceRoom(SYN_ENTERINSTANCEROOM message, CPacketReader reader) =>
        Room.UpdateMemberInfo(message.UserIdx, message.szName, null, null, message.Pos, message.Team);

    /// <summary>
    /// Makes the same call as Syn_EnterInstanceRoom, so a change to one usually concerns the other.
    /// </summary>
    private static void Syn_InstanceRoomUser(SYN_INSTANCEROOMUSER message, CPacketReader reader) =>
        Room.UpdateMemberInfo(message.UserIdx, message.szName, null, null, message.Pos, message.Team);

    private static void Ans_ExitInstanceRoom(ANS_EXITINSTANCEROOM message, CPacketReader reader)
    {
        if (message.Rtn < 2)
            Room.AnsExitInstanceRoom();
    }

    private static void Syn_ExitInstanceRoom(SYN_EXITINSTANCEROOM message, CPacketReader reader) =>
        Room.SynExitInstanceRoom(message.UserIdx);

    private static void Ans_PlayInstanceRoom(ANS_PLAYINSTANCEROOM message, CPacketReader reader) =>
        Logger.Trace("Read ANS_PLAYINSTANCEROOM, which changes nothing");

    private static void Syn_InstanceRoomState(SYN_INSTANCEROOMSTATE message, CPacketReader reader) =>
        Room.SynInstanceRoomState(message.State, message.DelayTime);

    /// <summary>
    /// Shares its target with Syn_InstanceRoomState, giving LeftTime where that one gives
    /// DelayTime; Room cannot tell which message came.
    /// </summary>
    private static void Syn_InstanceRoomStateTime(SYN_INSTANCEROOMSTATETIME message, CPacketReader reader) =>
        Room.SynInstanceRoomState(message.State, message.LeftTime);

    /// <summary>
    /// The message names a team, not a side. Any team other than Room.MyTeam counts as the enemy.
    /// </summary>
    private static void Syn_InstanceRoomScore(SYN_INSTANCEROOMSCORE message, CPacketReader reader)
    {
        if (message.Team == Room.MyTeam)
            Room.Syn_InstanceRoomScore_My(message.Score);
        else
            Room.Syn_InstanceRoomScore_Enemy(message.Score);
    }

    private static void Ans_InstanceRoomUserScore(ANS_INSTANCEROOMUSERSCORE message, CPacketReader reader) =>
        Logger.Trace("Read ANS_INSTANCEROOMUSERSCORE, which changes nothing");

    private static void Syn_InstanceRoomUserScore(SYN_INSTANCEROOMUSERSCORE message, CPacketReader reader) =>
        Room.UpdateScore(message.UserIdx, message.Kill, message.Death, message.Assist);

    private static void Syn_InstanceRoomResult(SYN_INSTANCEROOMRESULT message, CPacketReader reader) =>
        Room.Syn_InstanceRoomResult(message.Winner);
}
