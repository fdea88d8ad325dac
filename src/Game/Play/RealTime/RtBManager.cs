using OVMod.Network;

/// <summary>The player's side of a real-time battle room. The dispatcher tells it what the server says.</summary>
public partial class RtBManager
{
    public enum EPLAY_SYN : ushort
    {
        MOVE = 0,
        ATTACK = 1,
        SKILL = 2,
        CHARACTERISTIC = 3,
        HIT = 4,
        DIE = 5,
        REVIVAL = 6,
    }

    public static RtBManager Instance { get; } = new();

    /// <summary>The local player's team in the room.</summary>
    public int MyTeam { get; private set; }

    public void AnsTryMatching(bool IsSuccess, ushort Type, uint Token, SERVERADDR_INFO? ServerInfo) => NotBuilt.Yet();

    public void AnsCancelMatching() => NotBuilt.Yet();

    public void AnsEnterInstanceRoom(ushort Type, bool IsSuccess) => NotBuilt.Yet();

    public void AnsExitInstanceRoom() => NotBuilt.Yet();

    public void SynExitInstanceRoom() => NotBuilt.Yet();

    public void UpdateMemberInfo(ulong UserIdx, string UserName, SUnitInfo? UnitInfo, List<ITEM_INFO>? ItemInfo, int Pos, int Team) => NotBuilt.Yet();

    public void UpdateScore(ulong UserIdx, ushort Kill, ushort Death, ushort Assist) => NotBuilt.Yet();

    public void SynInstanceRoomState(ushort State, uint DelayTime) => NotBuilt.Yet();

    public void RecvInstanceRoomData_Ready(ulong UserIdx, CPacketReader Reader) => NotBuilt.Yet();

    public void RecvInstanceRoomData_Play(ulong UserIdx, ushort Type, CPacketReader Reader) => NotBuilt.Yet();

    public void Syn_InstanceRoomScore_My(ushort My) => NotBuilt.Yet();

    public void Syn_InstanceRoomScore_Enemy(ushort Enemy) => NotBuilt.Yet();

    public void Syn_InstanceRoomResult(ushort Win) => NotBuilt.Yet();
}
