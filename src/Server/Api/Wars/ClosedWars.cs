namespace OVMod.Server.Api.Wars;

/// <summary>
/// Realm war and siege war are not served yet: every one of their requests is refused whole. A war that opens takes its
/// lines out of here.
/// </summary>
public static class ClosedWars
{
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
    [Request<ANS_SGWJOINSHIP>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwJon)]
    [Request<ANS_SGWLEAVESHIP>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwLeave)]
    [Request<ANS_SHIPBOARD>(EHttpVer.POST, HttpNetworkManager.Cmd_OnBoardShip)]
    [Request<ANS_SGWSHIPLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwList)]
    [Request<ANS_SGWSHIPMOVE>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwShipMove)]
    [Request<ANS_SGWSHIPTELEPORT>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwShipTeleport)]
    [Request<ANS_SGWSAILSHIPLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwSailShipList)]
    [Request<ANS_SGWSHIPARRIVE>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwShipArrive)]
    [Request<ANS_SGWPLANETLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwPlanetList)]
    [Request<ANS_SGWPLANETINFO>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwPlanetInfo)]
    [Request<ANS_SGWPLANETREWARD>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwPlanetReward)]
    [Request<ANS_SGWBATTLESTART>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwBattleStart)]
    [Request<ANS_SGWBATTLEEND>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwBattleEnd)]
    [Request<ANS_SGWRANKLIST>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwRankList)]
    [Request<ANS_SGWRANKREWARD>(EHttpVer.POST, HttpNetworkManager.Cmd_SgwRankReward)]
    public static byte[] Refuse(Call call) => throw new Refusal(DEF.DB_NODATA);
}
