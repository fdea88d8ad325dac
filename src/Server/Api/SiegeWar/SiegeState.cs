namespace OVMod.Server.Api.SiegeWar;

/// <summary>The siege wars, which all players share.</summary>
[Stored("SiegeState")]
public sealed class SiegeState
{
    public List<Vessel> Ships = [];

    /// <summary>By point. A planet that nobody has come to yet has none.</summary>
    public Dictionary<uint, Hold> Holds = [];

    public Dictionary<ulong, Honours> Scores = [];

    /// <summary>The day that the rankings stand in, counted from 1970; 0 before the war has begun.</summary>
    public int Day;

    /// <summary>Counts what the server's captains have done. Their luck follows from it, so a refused request changes nothing.</summary>
    public int Turn;
}

/// <summary>A ship in a war. It lies at its point, or sails from there to its goal.</summary>
public sealed class Vessel
{
    public ulong Owner;
    public string Ship = "";
    public uint War, Point, Goal;
    public DateTime Departure, Arrival;
    public double Speed;

    /// <summary>When its captain thinks of something new; only for those of the server.</summary>
    public DateTime? Restless;
}

/// <summary>Who has a planet: a captain, or with an owner of 0 its own garrison.</summary>
public sealed class Hold
{
    public ulong Owner;
    public uint Wins;
    public DateTime Since, PaidUntil;

    /// <summary>The server's captains leave the planet alone until then.</summary>
    public DateTime TruceUntil;
}

public sealed class Honours
{
    public uint Total, Day, Week;

    public uint Of(EPOINT_RANK_TYPE type) => type switch
    {
        EPOINT_RANK_TYPE.DAILY_SGW_POINT_RANK => Day,
        EPOINT_RANK_TYPE.WEEKLY_SGW_POINT_RANK => Week,
        _ => Total,
    };
}

/// <summary>A player's own business with the siege war.</summary>
[Stored("SiegeLog")]
public sealed class SiegeLog
{
    /// <summary>The attack under way; the point is 0 when there is none.</summary>
    public uint Point;
    public string Ship = "";

    /// <summary>By planet: the week in which a victory there, and a defeat, last paid.</summary>
    public Dictionary<uint, int> WinPaid = [], LossPaid = [];
}
