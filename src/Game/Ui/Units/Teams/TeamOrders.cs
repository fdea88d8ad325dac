using OVMod.Instance;

namespace OVMod.UI;

/// <summary>
/// Changes a team's members for all screens. The local team changes at once, and then its whole formation goes to the
/// server. Requests wait for each other; a refusal restores the members that the server knows.
/// </summary>
public static class TeamOrders
{
    /// <summary>Returns false when the unit cannot take that slot.</summary>
    public static bool Deploy(Team team, int slot, Character unit)
    {
        var isMove = unit.Team == team;
        if (!team.SetMember(slot, unit.Id))
            return false;
        Send(team, unit, SfxType.UNIT_EQUIP, isMove ? "UNIT_HAS_MOVED_IN_THE_TEAM" : "UNIT_HAS_BEEN_PLACED_ON_THE_TEAM");
        return true;
    }

    /// <summary>Returns false when the unit is in no team.</summary>
    public static bool Withdraw(Character unit)
    {
        if (unit.Team is not { } team)
            return false;
        if (!team.SetMember(unit.TeamSlot, ""))
        {
            Logger.Error("Cannot set member to team");
            return false;
        }
        Send(team, unit, SfxType.UNIT_UNEQUIP, "UNIT_HAS_BEEN_EXCLUDED_FROM_THE_TEAM");
        return true;
    }

    private static void Send(Team team, Character unit, SfxType sound, string noticeId)
    {
        Audio.Manager.Instance?.PlayUISfx(sound);
        var isMember = unit.IsAssignedTeam;
        string[] sent = [];
        ServerCall.Load((http, answer) =>
        {
            sent = [team.GetMemberId(0), team.GetMemberId(1), team.GetMemberId(2)];
            return http.ReqTeamMember(team, answer);
        }, () =>
        {
            team.SetDocks(sent[0], sent[1], sent[2]);
            if (sent.Contains(unit.Id) == isMember) // else the refusal of an earlier order has undone this one
                DialogManager.Notice(noticeId, null, unit.Name, team.Name);
        }, () => Restore(team), "REQUEST_REFUSED");
    }

    private static void Restore(Team team)
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        team.ClearReference(player);
        team.UpdateReference(player);
        Bus.Send(Message.UPDATE_CHARACTER_FORMATION);
    }
}
