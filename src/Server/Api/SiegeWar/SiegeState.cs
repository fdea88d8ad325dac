namespace OVMod.Server.Api.SiegeWar;

/// <summary>The state of the siege wars, which all players share.</summary>
[Stored("SiegeState")]
public sealed class SiegeState
{
    public List<Vessel> Ships = [];

    /// <summary>The owners by point. A planet that was never conquered has no entry.</summary>
    public Dictionary<uint, Hold> Holds = [];

    public Dictionary<ulong, Honours> Scores = [];

    /// <summary>The day of the current rankings, counted from 1970; 0 before the war has started.</summary>
    public int Day;

    /// <summary>
    /// The number of actions of the server's captains so far, which is the seed for the next one. So a repeated request gets
    /// the same result.
    /// </summary>
    public int Turn;
}

/// <summary>A ship in a war. It is at its point or, if it has a goal, on the way from there to the goal.</summary>
public sealed class Vessel
{
    public ulong Owner;
    public string Ship = "";
    public uint War, Point, Goal;
    public DateTime Departure, Arrival;
    public double Speed;

    /// <summary>If the server plays the owner, the time when the ship does something next; null for players.</summary>
    public DateTime? Restless;
}

/// <summary>The owner of a planet. 0 stands for the planet's garrison.</summary>
public sealed class Hold
{
    public ulong Owner;
    public uint Wins;
    public DateTime Since, PaidUntil;

    /// <summary>Until then the server's captains do not attack the planet.</summary>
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

/// <summary>A player's own state in the siege war.</summary>
[Stored("SiegeLog")]
public sealed class SiegeLog
{
    /// <summary>The planet and the ship of an unfinished attack; the point is 0 when there is none.</summary>
    public uint Point;
    public string Ship = "";

    /// <summary>The week in which the last victory, and the last defeat, at a planet was paid.</summary>
    public Dictionary<uint, int> WinPaid = [], LossPaid = [];

    /// <summary>The owner that the player was last told of, by planet. 0 stands for the planet's garrison.</summary>
    public Dictionary<uint, ulong> ToldOwners = [];

    /// <summary>Whether a battle at a planet pays: in each week one victory does, and one defeat.</summary>
    public bool Pays(uint planet, bool isWon, int week) => (isWon ? WinPaid : LossPaid).GetValueOrDefault(planet) < week;
}
