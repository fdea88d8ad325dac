namespace OVMod.Server.Api.RealmWar;

/// <summary>The realm war as it is kept between requests, the same for everybody. Where a ship lies stands in its captain's profile.</summary>
[Stored("RealmWarState")]
public sealed class RealmWarState
{
    /// <summary>How far the war has been played; empty before its first day.</summary>
    public string Clock = "";
    public int Week;

    /// <summary>When the front moves next, and when the next event comes.</summary>
    public DateTime NextHour, NextSpot;
    public Dictionary<uint, Holding> Points = [];

    /// <summary>Supplies given to each technology in all.</summary>
    public Dictionary<string, uint> RedTech = [], BlueTech = [];
    public Dictionary<ulong, Soldier> Soldiers = [];

    public Dictionary<string, uint> Tech(EREALM_TYPE realm) => realm == EREALM_TYPE.REALM_RED ? RedTech : BlueTech;
}

/// <summary>One captain's service.</summary>
public sealed class Soldier
{
    public uint WeekScore, LastWeekScore, SeasonScore, LastSeasonScore, FightsInWeek;

    /// <summary>When the server moves this captain next; never for people.</summary>
    public DateTime? NextDeed;

    /// <summary>The battle under way, which has to end before it pays.</summary>
    public uint BattlePoint;
    public bool IsShipBattle;

    /// <summary>No voyage event comes before this time, so that short trips pay no more than long ones.</summary>
    public DateTime NextVoyageEvent;
}
