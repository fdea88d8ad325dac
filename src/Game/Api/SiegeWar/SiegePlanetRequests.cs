/*
 * Sends the requests about siege-war planets, battles and ranks, and turns the answers into
 * objects for the caller. A Req method hands Ask the verb, the path, a builder for the record and
 * the matching Ans method; the bool it returns comes from Ask, while the result reaches the caller
 * through ReceiveCall. The Ans methods are static and get just the bytes, so whatever they need
 * must be in the answer itself. Rewards, unit levels and durabilities are applied before the
 * result object is created, so a callback finds the game state already updated.
 */
using HttpRecvData;
using OVMod.UI;

namespace OVMod.Network;

// Planets, the battles for them, and the rankings of the siege war.
public partial class HttpNetworkManager
{
    public const string Cmd_SgwPlanetList = "sgw/planetlist";
    public const string Cmd_SgwPlanetInfo = "sgw/planetinfo";
    public const string Cmd_SgwBattleStart = "sgw/startbattle "; // the blank is part of the path
    public const string Cmd_SgwBattleEnd = "sgw/endbattle";
    public const string Cmd_SgwPlanetReward = "sgw/planetreward";
    public const string Cmd_SgwRankReward = "sgw/rankreward";
    public const string Cmd_SgwRankList = "sgw/ranklist";

    /// <summary>
    /// The siege-war id travels as MapId. The answer brings both the planets of that map and the
    /// ships under way on it.
    /// </summary>
    public bool ReqSiegeWarPlanetList(uint siegewarId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwPlanetList,
        (idx, token) => new REQ_SGWPLANETLIST { UserIdx = idx, szToken = token, MapId = siegewarId }, AnsSiegeWarPlanetList, ReceiveCall);

    public bool ReqSiegeWarPlanetInfo(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwPlanetInfo,
        (idx, token) => new REQ_SGWPLANETINFO { UserIdx = idx, szToken = token, PointId = pointId }, AnsSiegeWarPlanetInfo, ReceiveCall);

    public bool ReqSiegeWarPlanetReward(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwPlanetReward,
        (idx, token) => new REQ_SGWPLANETREWARD { UserIdx = idx, szToken = token, PointId = pointId }, AnsSiegeWarPlanetReward, ReceiveCall);

    /// <summary>
    /// Sends the durability of the ship's units along with the start, so a battle is entered with
    /// the values known at the moment of the call.
    /// </summary>
    public bool ReqSiegeWarBattleStart(string shipRefId, uint pointId, ReceiveCallback? ReceiveCall)
    {
        // Without a local player the list is empty and the request goes to Ask with a count of 0.
        // The list is built once, before Ask, so that the count in the record and the records
        // written behind it come from the same data: 5 units give a count of 5 and 5 records.
        var durabilities = Durabilities(Local?.CharacterInventory.GetShipUnitList(shipRefId) ?? []);
        return Ask(EHttpVer.POST, Cmd_SgwBattleStart, (idx, token) => new REQ_SGWBATTLESTART
        {
            UserIdx = idx,
            szToken = token,
            szShipRefId = shipRefId,
            PointId = pointId,
            DurabilityInfoNum = (ushort)durabilities.Count,
        }, writer => writer.WriteList(durabilities), AnsSiegeWarBattleStart, ReceiveCall);
    }

    /// <summary>
    /// The name is read when the record is built and becomes an empty text if there is no local
    /// player. No units are sent here, unlike at the start of the battle.
    /// </summary>
    public bool ReqSiegeWarBattleEnd(byte result, string shipRefId, uint playTime, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwBattleEnd,
        (idx, token) => new REQ_SGWBATTLEEND
        {
            UserIdx = idx,
            szToken = token,
            szName = Local?.Name ?? "",
            szShipRefId = shipRefId,
            PlayTime = playTime,
            Result = result,
        }, AnsSiegeWarBattleEnd, ReceiveCall);

    /// <summary>The type is an EPOINT_RANK_TYPE.</summary>
    public bool ReqSiegeWarRankList(byte Type, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwRankList,
        (idx, token) => new REQ_SGWRANKLIST { UserIdx = idx, szToken = token, Type = Type }, AnsSiegeWarRankList, ReceiveCall);

    /// <summary>Loads the player's own ranks.</summary>
    public bool ReqSiegeWarRankReward(ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwRankReward,
        (idx, token) => new REQ_SGWRANKREWARD { UserIdx = idx, szToken = token }, AnsSiegeWarRankReward, ReceiveCall);

    /// <summary>
    /// The list parameters stand in the same order as the counts in ANS_SGWPLANETLIST, planets
    /// before ships. Keep the two in step when a list is added.
    /// </summary>
    private static IRecv AnsSiegeWarPlanetList(byte[] data) => Decode(data, (ANS_SGWPLANETLIST ans, List<SGW_PLANET_INFO> planets, List<SGW_SAILSHIP_INFO> ships) =>
        SSiegeWarPlanetListRecv.Create(ans.Rtn, planets, ships));

    private static IRecv AnsSiegeWarPlanetInfo(byte[] data) => Decode(data, (ANS_SGWPLANETINFO ans, List<SUnitInfo> units) =>
        SSiegeWarPlanetInfoRecv.Create(ans.Rtn, units, ans.PlanetInfo));

    /// <summary>
    /// Both the levels and the reward are already applied when the callback gets the reward, so it
    /// is there to be shown and not to be applied again.
    /// </summary>
    private static IRecv AnsSiegeWarPlanetReward(byte[] data) => Decode(data, (ANS_SGWPLANETREWARD ans, SAsset reward, List<UNITLEVEL_INFO> levels) =>
    {
        ApplyLevels(levels);
        Apply(reward);
        return SSiegeWarPlanetRewardRecv.Create(ans.Rtn, ans.PlanetInfo, reward);
    });

    /// <summary>
    /// Uses DecodeAny because a refusal needs its own handling here: the handler tests Rtn itself
    /// before it touches the units.
    /// </summary>
    private static IRecv AnsSiegeWarBattleStart(byte[] data) => DecodeAny(data, (
        ANS_SGWBATTLESTART ans,
        List<ITEM_INFO> items,
        List<BATTLESHIP_INFO> ships,
        List<SUnitInfo> units,
        List<DURABILITY_INFO> durabilities) =>
    {
        // A refused start changes no durability. The caller gets a null opponent with the code and
        // the point id, and must check for that null.
        if (!IsSuccess(ans.Rtn))
        {
            if (ans.Rtn == NOTENOUGH_UNIT_DURBILITY)
                DialogManager.Message("SEIGEWAR_NO_DURABILITY");
            return SSiegeWarBattelStartRecv.Create(ans.Rtn, null, ans.PointId);
        }
        // The durabilities that come back replace the ones stored for the player's units; a unit
        // id that is not in the inventory is skipped.
        ApplyDurabilities(durabilities);
        // The opponent is built from the answer's own fields and lists. The empty list fills a
        // parameter for which this answer carries no records.
        return SSiegeWarBattelStartRecv.Create(ans.Rtn, Other(ans.UserIdx, ans.szName, ans.Lev, items, [], ships, units, ans.szIcon), ans.PointId);
    });

    /// <summary>
    /// The result passed on is the one in the answer, not the one that ReqSiegeWarBattleEnd sent.
    /// </summary>
    private static IRecv AnsSiegeWarBattleEnd(byte[] data) => Decode(data, (ANS_SGWBATTLEEND ans, SAsset reward, List<UNITLEVEL_INFO> levels) =>
    {
        ApplyLevels(levels);
        Apply(reward);
        return SSiegeWarBattelEndRecv.Create(ans.Rtn, reward, (ERESULT_TYPE)ans.Result);
    });

    private static IRecv AnsSiegeWarRankList(byte[] data) => Decode(data, (ANS_SGWRANKLIST ans, List<SGW_RANKER_INFO> ranks) =>
        SSiegeWarRankListRecv.Create(ans.Rtn, ranks));

    private static IRecv AnsSiegeWarRankReward(byte[] data) => Decode(data, (ANS_SGWRANKREWARD ans, List<SGW_RANK_INFO> ranks) =>
        SSiegeWarRankRewardRecv.Create(ans.Rtn, ranks));
}
