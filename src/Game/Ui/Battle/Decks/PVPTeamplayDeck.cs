/*
 * Runs the inherited arena deck for team play, with a ticket type, opponent and search count
 * separate from those of the tag match.
 */
using OVMod.Instance;

namespace OVMod.UI;

public sealed class PVPTeamplayDeck : PVPDeck
{
    protected override ETICKET_TYPE TicketType => ETICKET_TYPE.PVP_TICKET;

    protected override uint MatchingCount => PlayerManager.PvPTeamMatchingCount;

    protected override string StartEvent => "ai_pvp_team_start";

    protected override EPVP_TYPE GetPvPType() => EPVP_TYPE.TEAMPLAY;

    protected override PvPRemotePlayer? GetOpponent() => PlayerManager.PvPTeamOpponentPlayer;
}
