using HttpRecvData;
using OVMod.UI;

namespace OVMod.Network;

// Planets, the battles for them, and the rankings of the siege war.
public partial class HttpNetworkManager
{
    public bool ReqSiegeWarPlanetList(uint siegewarId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwPlanetList,
        (idx, token) => new REQ_SGWPLANETLIST { UserIdx = idx, szToken = token, MapId = siegewarId }, AnsSiegeWarPlanetList, ReceiveCall);

    public bool ReqSiegeWarPlanetInfo(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwPlanetInfo,
        (idx, token) => new REQ_SGWPLANETINFO { UserIdx = idx, szToken = token, PointId = pointId }, AnsSiegeWarPlanetInfo, ReceiveCall);

    public bool ReqSiegeWarPlanetReward(uint pointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_SgwPlanetReward,
        (idx, token) => new REQ_SGWPLANETREWARD { UserIdx = idx, szToken = token, PointId = pointId }, AnsSiegeWarPlanetReward, ReceiveCall);

    public bool ReqSiegeWarBattleStart(string shipRefId, uint pointId, ReceiveCallback? ReceiveCall)
    {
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

    private static IRecv AnsSiegeWarPlanetList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWPLANETLIST>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SSiegeWarPlanetListRecv.Create(ans.Rtn, null, null);
        var planets = reader.ReadList<SGW_PLANET_INFO>(ans.PlanetInfoNum);
        var ships = reader.ReadList<SGW_SAILSHIP_INFO>(ans.ShipInfoNum);
        return reader.IsShort ? Cut(ans.Rtn) : SSiegeWarPlanetListRecv.Create(ans.Rtn, planets, ships);
    }

    private static IRecv AnsSiegeWarPlanetInfo(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWPLANETINFO>();
        var units = reader.Read_UNIT_INFO(IsSuccess(ans.Rtn) ? ans.UnitInfoNum : 0);
        return reader.IsShort ? Cut(ans.Rtn) : SSiegeWarPlanetInfoRecv.Create(ans.Rtn, IsSuccess(ans.Rtn) ? units : null, ans.PlanetInfo);
    }

    private static IRecv AnsSiegeWarPlanetReward(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWPLANETREWARD>();
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        var levels = reader.ReadList<UNITLEVEL_INFO>(ans.UnitLevelInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            ApplyLevels(levels);
            Apply(reward);
        }
        return SSiegeWarPlanetRewardRecv.Create(ans.Rtn, ans.PlanetInfo, reward);
    }

    private static IRecv AnsSiegeWarBattleStart(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWBATTLESTART>();
        var defender = ReadOther(reader, ans.ItemInfoNum, 0, ans.BattleShipInfoNum, ans.UnitInfoNum) with
        {
            PlayerId = IdxText(ans.UserIdx),
            Name = ans.szName,
            Lev = ans.Lev,
        };
        var durabilities = reader.ReadList<DURABILITY_INFO>(ans.DurabilityInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
        {
            if (ans.Rtn == NOTENOUGH_UNIT_DURBILITY)
                DialogManager.Message("SEIGEWAR_NO_DURABILITY");
            return SSiegeWarBattelStartRecv.Create(ans.Rtn, null, ans.PointId);
        }
        ApplyDurabilities(durabilities);
        return SSiegeWarBattelStartRecv.Create(ans.Rtn, defender, ans.PointId);
    }

    private static IRecv AnsSiegeWarBattleEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWBATTLEEND>();
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        var levels = reader.ReadList<UNITLEVEL_INFO>(ans.UnitLevelInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SSiegeWarBattelEndRecv.Create(ans.Rtn, null, (ERESULT_TYPE)ans.Result);
        ApplyLevels(levels);
        Apply(reward);
        return SSiegeWarBattelEndRecv.Create(ans.Rtn, reward, (ERESULT_TYPE)ans.Result);
    }

    private static IRecv AnsSiegeWarRankList(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWRANKLIST>();
        var ranks = reader.ReadList<SGW_RANKER_INFO>(ans.RankerInfoNum);
        return reader.IsShort ? Cut(ans.Rtn) : SSiegeWarRankListRecv.Create(ans.Rtn, ranks);
    }

    private static IRecv AnsSiegeWarRankReward(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SGWRANKREWARD>();
        var ranks = reader.ReadList<SGW_RANK_INFO>(ans.RankInfoNum);
        return reader.IsShort ? Cut(ans.Rtn) : SSiegeWarRankRewardRecv.Create(ans.Rtn, ranks);
    }
}
