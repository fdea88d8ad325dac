/*
 * Gives the listed requests one shared handler, which throws a Refusal with the code
 * DEF.DB_NODATA. GameDoor catches it and builds the answer from the type named in the attribute of
 * the request that came in, so each attribute must pair a command with its own answer type. The
 * exception also leaves GameDoor before it stores an answer, so a repeated request is simply
 * refused again.
 */
namespace OVMod.Server.Api.Wars;

/// <summary>
/// Realm war and siege war are not served yet: every one of their requests is refused whole. A war that opens takes its
/// lines out of here.
/// </summary>
public static class ClosedWars
{
    /// <summary>
    /// The lines stay needed while the handler does nothing: a path that the request table does not
    /// find gets the status 404 and a warning in the log, not a record with a code.
    /// </summary>
    [Request<ANS_RVRJOIN>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrJoin)]
    [Request<ANS_RVRPOINTLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrPointList)]
    [Request<ANS_RVRPOINTINFO>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrPointInfo)]
    [Request<ANS_RVRMOVE>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrMove)]
    [Request<ANS_RVRTELEPORT>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrTeleport)]
    [Request<ANS_RVRREPORT>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrReport)]
    [Request<ANS_RVRSTATIONEDLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrStationedList)]
    [Request<ANS_RVRRANKLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrRankingList)]
    [Request<ANS_RVRTEAMPLAYSTART>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrStartTeamPlay)]
    [Request<ANS_RVRTEAMPLAYEND>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrEndTeamPlay)]
    [Request<ANS_RVRSHIPBATTLESTART>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrStartShipBattle)]
    [Request<ANS_RVRSHIPBATTLEEND>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrEndShipBattle)]
    [Request<ANS_RVRSUPPLYTOPOINT>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrSupplyPoint)]
    [Request<ANS_RVRSUPPLYTOREALM>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrSupplyRealm)]
    [Request<ANS_RVRPERFORMEXPLORE>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrPerformExplore)]
    [Request<ANS_RVRRETURNFROMEXPLORE>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrReturnFromExplore)]
    [Request<ANS_RVRACTIVATECANNON>(EHttpVer.POST, HttpNetworkManager.Cmd_RvrActiveCannon)]
    public static byte[] Refuse(Call call) => throw new Refusal(DEF.DB_NODATA);
}
