using System.Globalization;
using OVMod.Network;
using static RtBManager;

/// <summary>
/// Reads and writes the records that the members of a live battle exchange. Game and server share this code; both check
/// every number that they read.
/// </summary>
public static class PlayData
{
    /// <summary>The longest time in seconds that a single record of movement can cover.</summary>
    public const float LongestMove = 0.3f;

    /// <summary>Seconds between two records of movement, and between two records of a held fire button.</summary>
    public const float SendInterval = 0.2f;

    public const float RevivalSeconds = 5, InvincibleSeconds = 3;

    /// <summary>Upper limits for coordinates and slot numbers in received records.</summary>
    private const int Farthest = 200, MostSlots = 32;

    /// <summary>The position in an attack's record if the attack does not move its unit.</summary>
    public static Vector3 Nowhere { get; } = new(float.NegativeInfinity);

    /// <summary>Converts the id of a player or unit for the wire; 0 if it is not a number.</summary>
    public static ulong Index(string? id) => ulong.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var index) ? index : 0;

    public static byte[] Pick(SUnitInfo unit, List<ITEM_INFO> items)
    {
        var writer = new CPacketWriter();
        writer.Write(new INSTANCE_ROOM_DATA { State = (ushort)ERTB_STATE.EREADY });
        writer.Write_UNIT_ITEM_INFO(unit, items);
        return writer.Buff!;
    }

    public static bool ReadPick(CPacketReader reader, out SUnitInfo unit, out List<ITEM_INFO> items)
    {
        unit = reader.Read_UNIT_ITEM_INFO(out items);
        return !reader.IsShort && unit.UnitInfo.EquipInfoNum <= MostSlots;
    }

    public static byte[] Pack<T>(EPLAY_SYN type, T record)
        where T : struct
    {
        var writer = new CPacketWriter();
        writer.Write(new INSTANCE_ROOM_DATA { State = (ushort)ERTB_STATE.EPLAY, Type = (ushort)type });
        writer.Write(record);
        return writer.Buff!;
    }

    public static INSTANCE_MOVE_DATA Move(Vector3 place, float seconds, (ulong User, ulong Unit) target) => new()
    {
        TargetUserIdx = target.User,
        TargetCharIdx = target.Unit,
        MoveToPosX = place.X,
        MoveToPosY = place.Y,
        MoveToPosZ = place.Z,
        MoveDeltaTime = seconds,
    };

    public static INSTANCE_PLAY_DATA Deed(Vector3 place, Vector3 direction, (ulong User, ulong Unit) target, string technique = "", bool isPressed = false) => new()
    {
        tecRefID = technique,
        MoveToPosX = place.X,
        MoveToPosY = place.Y,
        MoveToPosZ = place.Z,
        DirPosX = direction.X,
        DirPosY = direction.Y,
        DirPosZ = direction.Z,
        Pressed = (byte)(isPressed ? 1 : 0),
        TargetUserIdx = target.User,
        TargetCharIdx = target.Unit,
    };

    public static INSTANCE_LIFE_DATA Hit(uint life, int change, bool isCritical, bool isDodge, Vector3 label, string buff) => new()
    {
        Life = life,
        Damage = change,
        Critical = (byte)(isCritical ? 1 : 0),
        Dodge = (byte)(isDodge ? 1 : 0),
        PosX = label.X,
        PosY = label.Y,
        PosZ = label.Z,
        BuffRefID = buff,
    };

    public static Vector3 Place(this in INSTANCE_MOVE_DATA move) => new(move.MoveToPosX, move.MoveToPosY, move.MoveToPosZ);

    public static Vector3 Place(this in INSTANCE_PLAY_DATA deed) => new(deed.MoveToPosX, deed.MoveToPosY, deed.MoveToPosZ);

    public static Vector3 Place(this in INSTANCE_LIFE_DATA hit) => new(hit.PosX, hit.PosY, hit.PosZ);

    public static Vector3 Direction(this in INSTANCE_PLAY_DATA deed) => new(deed.DirPosX, deed.DirPosY, deed.DirPosZ);

    public static bool HasPlace(this in INSTANCE_PLAY_DATA deed) =>
        !float.IsNegativeInfinity(deed.MoveToPosX) && !float.IsNegativeInfinity(deed.MoveToPosY) && !float.IsNegativeInfinity(deed.MoveToPosZ);

    // These methods read a record. They return false if it is incomplete or if its values are impossible.

    public static bool Read(CPacketReader reader, out INSTANCE_MOVE_DATA move)
    {
        move = reader.Read<INSTANCE_MOVE_DATA>();
        return !reader.IsShort && IsWithin(move.Place(), Farthest) && move.MoveDeltaTime is >= 0 and <= LongestMove;
    }

    public static bool Read(CPacketReader reader, EPLAY_SYN type, out INSTANCE_PLAY_DATA deed)
    {
        deed = reader.Read<INSTANCE_PLAY_DATA>();
        return !reader.IsShort && IsWithin(deed.Direction(), 360) && (IsWithin(deed.Place(), Farthest) || type == EPLAY_SYN.ATTACK && !deed.HasPlace());
    }

    public static bool Read(CPacketReader reader, out INSTANCE_LIFE_DATA hit)
    {
        hit = reader.Read<INSTANCE_LIFE_DATA>();
        return !reader.IsShort && IsWithin(hit.Place(), Farthest) && hit.Damage is <= 0 and > int.MinValue;
    }

    /// <summary>True when no coordinate is larger than the limit. NaN is never within it.</summary>
    private static bool IsWithin(Vector3 values, float limit) => MathF.Abs(values.X) <= limit && MathF.Abs(values.Y) <= limit && MathF.Abs(values.Z) <= limit;
}
