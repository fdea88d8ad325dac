using OVMod.SubSystem;

namespace OVMod.Instance;

/// <summary>A player's standing in the realm war and where its battleship is.</summary>
public sealed class RealmInfo
{
    public EREALM_TYPE Realm { get; private init; }

    /// <summary>The league.</summary>
    public uint Rank { get; set; }

    public uint Tier { get; set; }

    /// <summary>The score.</summary>
    public uint Exp { get; set; }

    /// <summary>The battle point where the ship is, or where its move began.</summary>
    public uint CurPoint { get; private set; }

    /// <summary>The battle point that the ship moves to; 0 when it does not move.</summary>
    public uint DstPoint { get; private set; }

    /// <summary>Seconds for one tile of the map.</summary>
    public double MoveSpeed { get; private set; }

    public string TimeOfDeparture { get; private set; } = "";

    public string TimeOfArrival { get; private set; } = "";

    /// <summary>Without a record, the player belongs to no realm.</summary>
    public static RealmInfo Create(REALM_INFO? src)
    {
        var info = src.GetValueOrDefault();
        return new RealmInfo
        {
            Realm = (EREALM_TYPE)info.Type,
            Rank = info.Rank,
            Tier = info.Tier,
            Exp = info.Exp,
            CurPoint = info.CurPoint,
            DstPoint = info.DstPoint,
            MoveSpeed = info.MoveSpeed,
            TimeOfDeparture = info.DepartureTime ?? "",
            TimeOfArrival = info.ArrivalTime ?? "",
        };
    }

    public bool IsMoving => DstPoint != 0;

    public bool IsArriveAtDestination => IsMoving && UCTime.IsOver(TimeOfArrival);

    public TimeSpan RemainedTime => UCTime.Parse(TimeOfArrival) - UCTime.Now;

    public void SetPoint(uint curPoint, uint dstPoint)
    {
        CurPoint = curPoint;
        DstPoint = dstPoint;
    }

    public void MoveTo(uint dstPoint, double speed, string departureTime, string estimatedTime)
    {
        DstPoint = dstPoint;
        MoveSpeed = speed;
        TimeOfDeparture = departureTime;
        TimeOfArrival = estimatedTime;
    }

    /// <summary>The cell of the map where the ship is now.</summary>
    public Point CalcRvRLocation() => RvRSystem.Instance?.CalcRvRLocation(this) ?? Point.None;
}
