/*
 * Supplies the inherited opponent search, ticket check and start request with tag-match values;
 * opponent and search count are read from PlayerManager at each use.
 */
using OVMod.Instance;

namespace OVMod.UI;

public sealed class PVPTagmatchDeck : PVPDeck
{
    protected override ETICKET_TYPE TicketType => ETICKET_TYPE.TAG_TICKET;

    protected override uint MatchingCount => PlayerManager.PvPTagMatchingCount;

    protected override string StartEvent => "ai_pvp_team_tag_start";

    protected override EPVP_TYPE GetPvPType() => EPVP_TYPE.TAGMATCH;

    protected override PvPRemotePlayer? GetOpponent() => PlayerManager.PvPTagOpponentPlayer;
}
