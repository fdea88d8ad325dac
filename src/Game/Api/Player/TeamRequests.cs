/*
 * Sends team changes to the server and applies them locally once the answer arrives. Members and
 * names share one command, where POST sets the members and PUT creates or renames; activation has
 * its own command. The handlers work on the local player's teams and tell the interface about
 * changes through the bus.
 */
using HttpRecvData;
using OVMod.Instance;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const string Cmd_Team = "team";
    public const string Cmd_ActiveTeam = "activeteam";

    /// <summary>Sends the server a team's present members.</summary>
    public bool ReqTeamMember(Team team, ReceiveCallback? ReceiveCall)
    {
        // The members are read before Ask is called, so the request holds the team as it was at
        // this moment, even if it changes before the record is built.
        string[] docks = [team.GetMemberId(0), team.GetMemberId(1), team.GetMemberId(2)];
        return Ask(EHttpVer.POST, Cmd_Team, (idx, token) => new REQ_UPDATETEAM
        {
            UserIdx = idx,
            szToken = token,
            TeamId = (uint)team.Index,
            UnitIdx_Dock1 = docks[0],
            UnitIdx_Dock2 = docks[1],
            UnitIdx_Dock3 = docks[2],
        }, AnsTeamMember, ReceiveCall);
    }

    /// <summary>Creates a team, or renames an existing one.</summary>
    public bool ReqTeamCreate(int TeamId, string Name, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.PUT, Cmd_Team,
        (idx, token) => new REQ_CREATETEAM { UserIdx = idx, szToken = token, TeamId = (uint)TeamId, szTeamName = Name },
        AnsTeamCreate, ReceiveCall);

    public bool ReqTeamActivate(int TeamId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_ActiveTeam,
        (idx, token) => new REQ_TEAMACTIVE { UserIdx = idx, szToken = token, TeamId = (uint)TeamId }, AnsTeamActivate, ReceiveCall);

    private static IRecv AnsTeamMember(byte[] data) => Decode(data, (ANS_UPDATETEAM ans) =>
    {
        if (Local is not { } player)
            return;
        // Sent for every team, before the test below that lets only the active one change the
        // portrait.
        Bus.Send(Message.UPDATE_CHARACTER_FORMATION);
        // The leader of the active team becomes the player's portrait.
        if (ans.TeamId != player.GetActiveTeam() || player.CharacterInventory.Find(ans.UnitIdx_Dock1) is not { } leader)
            return;
        // Dock 1 holds the leader. If its id is not in the inventory, the old portrait stays.
        player.RepresentImage = leader.RefId;
        Bus.Send(Message.UPDATE_REPRESENT_IMAGE);
    });

    private static IRecv AnsTeamCreate(byte[] data) => Decode(data, (ANS_CREATETEAM ans) =>
    {
        var teams = Local?.TeamTable;
        // This result marks a new team. Any other result that gets here is a rename, which does
        // nothing if the team is unknown locally.
        if (ans.Rtn == SUCCESS_WITHINFO)
            teams?.AddTeam((int)ans.TeamId, ans.szTeamName);
        else if (teams?.Find((int)ans.TeamId) is { } team)
        {
            team.Name = ans.szTeamName;
            Bus.Send(Message.UPDATE_CHARACTER_FORMATION);
        }
        return STeamInfoRecv.Create(ans.Rtn, ans.TeamId);
    });

    private static IRecv AnsTeamActivate(byte[] data) => Decode(data, (ANS_TEAMACTIVE ans) => Local?.ActivateTeam((int)ans.TeamId));
}
