namespace OVMod.Server.Api.Player;

[Stored("Teams")]
public sealed class Teams
{
    public List<TEAM_INFO> All = [];

    /// <summary>
    /// Text ids for the names of teams that nobody has named. The first five are a new player's teams in this order; a
    /// neighbour's team has any of them.
    /// </summary>
    public static readonly string[] Names =
    [
        "TEAM_NAME_FIRST_WATCH", "TEAM_NAME_SECOND_WATCH", "TEAM_NAME_NIGHT_SHIFT", "TEAM_NAME_SHORE_LEAVE", "TEAM_NAME_SPARE_PARTS",
        "TEAM_NAME_LOOSE_BOLTS", "TEAM_NAME_WRONG_TURN", "TEAM_NAME_LATE_BREAKFAST", "TEAM_NAME_BORROWED_TIME", "TEAM_NAME_QUIET_ENGINES",
    ];

    /// <summary>The index of a team. Refuses the request when the player does not have it.</summary>
    public int At(uint team)
    {
        var at = All.FindIndex(t => t.TeamId == team);
        Refusal.Unless(at >= 0, DEF.DB_NODATA);
        return at;
    }

    /// <summary>Creates a team of up to three units, in this order.</summary>
    public static TEAM_INFO Of(uint id, string name, IReadOnlyList<SUnitInfo> units)
    {
        string Dock(int at) => at < units.Count ? units[at].UnitInfo.Idx : "0";
        return new TEAM_INFO { TeamId = id, szName = name, UnitId_Dock1 = Dock(0), UnitId_Dock2 = Dock(1), UnitId_Dock3 = Dock(2) };
    }

    public bool Contains(string unitIdx) => All.Exists(t => Members(t).Contains(unitIdx));

    public static List<string> Members(in TEAM_INFO team) =>
        [.. new[] { team.UnitId_Dock1, team.UnitId_Dock2, team.UnitId_Dock3 }.Where(id => id is not (null or "" or "0"))];
}
