using static PacketDataDef.Constant;

namespace PacketDataDef;

/// <summary>Head of every block of battle-room data.</summary>
public struct INSTANCE_ROOM_DATA
{
    // ERTB_STATE, and in play the kind of record that follows
    public ushort State, Type;
}

/// <summary>A unit's move.</summary>
public struct INSTANCE_MOVE_DATA
{
    // 0 for no target
    public ulong TargetUserIdx, TargetCharIdx;
    public float MoveToPosX, MoveToPosY, MoveToPosZ, MoveDeltaTime;
}

/// <summary>A unit's attack, skill, characteristic, death or return.</summary>
public struct INSTANCE_PLAY_DATA
{
    [Text(REF_ID_SIZE)] public string tecRefID;
    // negative infinity in an attack: no position
    public float MoveToPosX, MoveToPosY, MoveToPosZ, DirPosX, DirPosY, DirPosZ;
    // the trigger is held
    public byte Pressed;
    public ulong TargetUserIdx, TargetCharIdx;
}

/// <summary>A hit on a unit.</summary>
public struct INSTANCE_LIFE_DATA
{
    // what is left after the hit, and the signed change
    public uint Life;
    public int Damage;
    public byte Critical, Dodge;
    public float PosX, PosY, PosZ;
    [Text(REF_ID_SIZE)] public string BuffRefID;
}
