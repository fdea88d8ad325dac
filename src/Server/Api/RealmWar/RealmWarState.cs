namespace OVMod.Server.Api.RealmWar;

/// <summary>The state of the realm war, which all players share. The position of a player's ship is stored with the player.</summary>
[Stored("RealmWarState")]
public sealed class RealmWarState
{
    /// <summary>The time up to which the war has been played.</summary>
    public DateTime Clock;
    public int Week;

    /// <summary>When the front moves next, and when the next event starts.</summary>
    public DateTime NextHour, NextSpot;
    public Dictionary<uint, Holding> Points = [];

    /// <summary>The total supplies given to each technology.</summary>
    public Dictionary<string, uint> RedTech = [], BlueTech = [];
    public Dictionary<ulong, Soldier> Soldiers = [];

    public Dictionary<string, uint> Tech(EREALM_TYPE realm) => realm == EREALM_TYPE.REALM_RED ? RedTech : BlueTech;
}

/// <summary>A player's or captain's part in the war.</summary>
public sealed class Soldier
{
    public uint WeekScore, LastWeekScore, SeasonScore, LastSeasonScore, FightsInWeek;

    /// <summary>The time of the next action if the server plays this captain; null for players.</summary>
    public DateTime? NextDeed;

    /// <summary>The point of the unfinished battle, or 0. A battle pays only when it ends.</summary>
    public uint BattlePoint;
    public bool IsShipBattle;

    /// <summary>When that battle began, if it is a team battle that costs a ticket; null if the player had none.</summary>
    public DateTime? TicketDue;

    /// <summary>There are no voyage events before this time, or many short voyages would pay more than a long one.</summary>
    public DateTime NextVoyageEvent;
}
