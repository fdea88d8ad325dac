namespace OVMod.Server.Api.Player;

public static class TeamRequests
{
    private const string Empty = "0";

    /// <summary>Sets the members of a team. They must belong to the player and be in no other team, and the first place is filled first.</summary>
    [Request<ANS_UPDATETEAM>(EHttpVer.POST, HttpNetworkManager.Cmd_Team)]
    public static byte[] Members(Call call)
    {
        var request = call.Read<REQ_UPDATETEAM>();
        var teams = call.My<Teams>();
        var at = teams.At(request.TeamId);
        string[] docks = [.. new[] { request.UnitIdx_Dock1, request.UnitIdx_Dock2, request.UnitIdx_Dock3 }.Select(d => d.Length == 0 ? Empty : d)];
        var members = docks.Where(d => d != Empty).ToList();
        Refusal.Unless(members.Distinct().Count() == members.Count && (members.Count == 0 || docks[0] != Empty));
        var barracks = call.My<Barracks>();
        foreach (var member in members)
        {
            // Members that stay in the team may be exploring, but new ones may not. A crew member of a ship can also be in a team.
            var known = Teams.Members(teams.All[at]).Contains(member);
            Refusal.Unless(known || (barracks.Units[barracks.At(member)].UnitInfo.ExploreDestination == 0 && !teams.Contains(member)));
        }

        teams.All[at] = teams.All[at] with { UnitId_Dock1 = docks[0], UnitId_Dock2 = docks[1], UnitId_Dock3 = docks[2] };
        // The leader of the active team becomes the player's portrait. A team without a leader leaves the last one.
        if (request.TeamId == call.My<Profile>().ActiveTeam && docks[0] != Empty)
            call.My<Profile>().Icon = barracks.Units[barracks.At(docks[0])].UnitInfo.UnitRefId;
        return Answer.Of(new ANS_UPDATETEAM
        {
            TeamId = request.TeamId,
            UnitIdx_Dock1 = docks[0],
            UnitIdx_Dock2 = docks[1],
            UnitIdx_Dock3 = docks[2],
        });
    }

    /// <summary>Creates or renames a team. The answer is 1 for a new team and 0 for a new name.</summary>
    [Request<ANS_CREATETEAM>(EHttpVer.PUT, HttpNetworkManager.Cmd_Team)]
    public static byte[] Create(Call call)
    {
        var request = call.Read<REQ_CREATETEAM>();
        var name = request.szTeamName.Trim();
        Refusal.Unless(PlayerRequests.IsName(name));
        Refusal.Unless(request.TeamId < Settings.Number("MAX_TEAM", 5)
            && call.My<Profile>().Lev >= Settings.Number($"TEAM_UNLOCK_LEVEL_{request.TeamId}", 0));
        var teams = call.My<Teams>().All;
        Refusal.Unless(!teams.Exists(t => t.TeamId != request.TeamId && t.szName.Equals(name, StringComparison.OrdinalIgnoreCase)), DEF.ALREADY_EXISTS_NAME);
        var at = teams.FindIndex(t => t.TeamId == request.TeamId);
        if (at >= 0)
            teams[at] = teams[at] with { szName = name };
        else
            teams.Add(new TEAM_INFO { TeamId = request.TeamId, szName = name, UnitId_Dock1 = Empty, UnitId_Dock2 = Empty, UnitId_Dock3 = Empty });
        return Answer.Of(new ANS_CREATETEAM { TeamId = request.TeamId, szTeamName = name, Rtn = at >= 0 ? DEF.SUCCESS : DEF.SUCCESS_WITHINFO });
    }

    [Request<ANS_TEAMACTIVE>(EHttpVer.POST, HttpNetworkManager.Cmd_ActiveTeam)]
    public static byte[] Activate(Call call)
    {
        var team = call.Read<REQ_TEAMACTIVE>().TeamId;
        _ = call.My<Teams>().At(team); // refuses a team that does not exist
        call.My<Profile>().ActiveTeam = team;
        return Answer.Of(new ANS_TEAMACTIVE { TeamId = team });
    }
}
