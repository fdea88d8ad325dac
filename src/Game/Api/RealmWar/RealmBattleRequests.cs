/*
 * Starts and ends the team and ship battles of the realm war. The request methods name the
 * contested point and pass Ask a builder and a handler. Both start handlers build the opponent
 * with Other and leave the result to BattleStarted, so the two kinds of battle reach the caller in
 * one form. Both end handlers apply the reward, update the realm war rank and return the result
 * with the new state of the point.
 */
using HttpRecvData;

namespace OVMod.Network;

// Battles for the points of the realm war.
public partial class HttpNetworkManager
{
    public const string Cmd_RvrStartTeamPlay = "rvr/startteamplay";
    public const string Cmd_RvrEndTeamPlay = "rvr/endteamplay";
    public const string Cmd_RvrStartShipBattle = "rvr/startshipbattle";
    public const string Cmd_RvrEndShipBattle = "rvr/endshipbattle";

    public bool ReqRvRTeamplayStart(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrStartTeamPlay,
        (idx, token) => new REQ_RVRTEAMPLAYSTART { UserIdx = idx, szToken = token, PointId = pointId }, AnsRvRTeamplayStart, ReceiveCall);

    /// <summary>
    /// The result and the playing time come from the caller; the reward and the new rank come back
    /// in the answer.
    /// </summary>
    public bool ReqRvRTeamplayEnd(uint pointId, byte result, uint playTime, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrEndTeamPlay,
        (idx, token) => new REQ_RVRTEAMPLAYEND { UserIdx = idx, szToken = token, PointId = pointId, PlayTime = playTime, Result = result },
        AnsRvRTeamplayEnd, ReceiveCall);

    public bool ReqRvRShipBattleStart(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrStartShipBattle,
        (idx, token) => new REQ_RVRSHIPBATTLESTART { UserIdx = idx, szToken = token, PointId = pointId }, AnsRvRShipBattleStart, ReceiveCall);

    public bool ReqRvRShipBattleEnd(uint pointId, byte result, uint playTime, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrEndShipBattle,
        (idx, token) => new REQ_RVRSHIPBATTLEEND { UserIdx = idx, szToken = token, PointId = pointId, PlayTime = playTime, Result = result },
        AnsRvRShipBattleEnd, ReceiveCall);

    // Only "success with information" has an opponent. After a plain success there is none.

    private static IRecv AnsRvRTeamplayStart(byte[] data) => Decode(data, (
        ANS_RVRTEAMPLAYSTART ans,
        List<ITEM_INFO> items,
        List<TEAM_INFO> teams,
        List<BATTLESHIP_INFO> ships,
        List<SUnitInfo> units) =>
        BattleStarted(ans.Rtn, ans.PointId, ans.RealmInfo, ans.ShipRefId, Other(ans.UserIdx, ans.szName, ans.Lev, items, teams, ships, units)));

    /// <summary>
    /// Unlike a team battle, the answer to a ship battle also brings tickets, and their list comes
    /// before the opponent's.
    /// </summary>
    private static IRecv AnsRvRShipBattleStart(byte[] data) => Decode(data, (
        ANS_RVRSHIPBATTLESTART ans,
        List<TICKET_INFO> tickets,
        List<ITEM_INFO> items,
        List<TEAM_INFO> teams,
        List<BATTLESHIP_INFO> ships,
        List<SUnitInfo> units) =>
    {
        // The tickets are updated whether or not an opponent was found, since this runs before
        // BattleStarted looks at Rtn.
        InGroup((player, group) => player.UpdateTickets(tickets, group));
        return BattleStarted(ans.Rtn, ans.PointId, ans.RealmInfo, ans.ShipRefId, Other(ans.UserIdx, ans.szName, ans.Lev, items, teams, ships, units));
    });

    /// <summary>
    /// Drops the opponent unless Rtn is SUCCESS_WITHINFO, because Other builds one even from an
    /// answer that has none. The receiver must therefore check for null before it sets up a battle.
    /// The with expression adds the realm and ship, which Other is not given.
    /// </summary>
    private static SRvRStartRecv BattleStarted(ushort Rtn, uint pointId, REALM_INFO realm, string shipRefId, SPlayerInfo opponent) =>
        SRvRStartRecv.Create(Rtn, pointId, Rtn == SUCCESS_WITHINFO ? opponent with { RealmInfo = realm, ShipRefId = shipRefId } : null);

    // The teams are paid first and then told their rank, the ships the other way round.

    private static IRecv AnsRvRTeamplayEnd(byte[] data) => Decode(data, (ANS_RVRTEAMPLAYEND ans, SAsset reward, List<UNITLEVEL_INFO> _) =>
    {
        Apply(reward);
        // The rank is taken from the answer as it stands and not worked out from the battle's
        // result.
        Local?.UpdateRvRRank(CRanking.From(ans.RankInfo));
        return SRvREndRecv.Create(ans.Rtn, (ERESULT_TYPE)ans.Result, new CRvRBattlePoint(ans.RvRBattlePointInfo), reward);
    });

    private static IRecv AnsRvRShipBattleEnd(byte[] data) => Decode(data, (ANS_RVRSHIPBATTLEEND ans, SAsset reward, List<UNITLEVEL_INFO> _) =>
    {
        Local?.UpdateRvRRank(CRanking.From(ans.RankInfo));
        Apply(reward);
        // The same kind of result as for a team battle, so a receiver can treat both ends alike;
        // the reward in it has already been applied and must not be applied again.
        return SRvREndRecv.Create(ans.Rtn, (ERESULT_TYPE)ans.Result, new CRvRBattlePoint(ans.RvRBattlePointInfo), reward);
    });
}
