using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.Network;

// Supplies, explorations and the cannon of the realm war.
public partial class HttpNetworkManager
{
    public bool ReqRvRSupplyToPoint(uint pointId, uint slot, uint count, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrSupplyPoint,
        (idx, token) => new REQ_RVRSUPPLYTOPOINT { UserIdx = idx, szToken = token, PointId = pointId, Slot = (byte)slot, Count = count },
        AnsRvRSupplyToPoint, ReceiveCall);

    public bool ReqRvRSupplyToRealm(string techId, uint count, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrSupplyRealm,
        (idx, token) => new REQ_RVRSUPPLYTOREALM { UserIdx = idx, szToken = token, TechId = techId, Count = count },
        AnsRvRSupplyToRealm, ReceiveCall);

    public bool ReqRvRPerformExplore(Instance.Character character, uint destination, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.POST, Cmd_RvrPerformExplore, (idx, token) => new REQ_RVRPERFORMEXPLORE
        {
            UserIdx = idx,
            szToken = token,
            UnitId = character.Id,
            Destination = destination,
            ExploreTime = (uint)BattlePointTable.Instance.CalculateExploreTime(destination, character,
                RvRSystem.Instance?.LocalRealm.GetTechnologyBuffValue(ERVR_TECH_TYPE.TECH_EXPLORATION_DECREASE_TIME) ?? 0),
        }, AnsRvRPerformExplore, ReceiveCall);

    /// <summary>Brings a unit back from its exploration; with <paramref name="isImmediately"/> before the end of it.</summary>
    public bool ReqRvRReturnFromExplore(Instance.Character character, bool isImmediately, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.POST, Cmd_RvrReturnFromExplore,
        (idx, token) => new REQ_RVRRETURNFROMEXPLORE { UserIdx = idx, szToken = token, UnitId = character.Id, Immediately = (byte)(isImmediately ? 1 : 0) },
        AnsRvRReturnFromExplore, ReceiveCall);

    public bool ReqRvRActivateCannon(uint targetPointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrActiveCannon,
        (idx, token) => new REQ_RVRACTIVATECANNON { UserIdx = idx, szToken = token, Destination = targetPointId }, AnsRvRActivateCannon, ReceiveCall);

    /// <summary>The costs of an action, given as the balances and counts that are left after it.</summary>
    private readonly record struct Costs(List<TICKET_INFO> Tickets, List<POINT_INFO> Points, List<USEITEM_INFO> Items)
    {
        public void Pay(LocalPlayer player, HashSet<string>? group) => player.UpdateAssets(Points, Tickets, Items, null, null, group);
    }

    private static Costs ReadCosts(CPacketReader reader, int tickets, int points, int items) =>
        new(reader.ReadList<TICKET_INFO>(tickets), reader.ReadList<POINT_INFO>(points), reader.ReadList<USEITEM_INFO>(items));

    private static IRecv AnsRvRSupplyToPoint(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRSUPPLYTOPOINT>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SRvRBattlePointRecv.Create(ans.Rtn, null);
        var costs = ReadCosts(reader, ans.TicketInfoNum, ans.PointInfoNum, ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Supplied(ans.RankInfo, costs);
        return SRvRBattlePointRecv.Create(ans.Rtn, new CRvRBattlePoint(ans.RvRBattlePointInfo));
    }

    private static IRecv AnsRvRSupplyToRealm(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRSUPPLYTOREALM>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SRvRTechListRecv.Create(ans.Rtn, null);
        var technologies = Technologies(reader, ans.TechInfoNum);
        var costs = ReadCosts(reader, ans.TicketInfoNum, ans.PointInfoNum, ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Supplied(ans.RankInfo, costs);
        return SRvRTechListRecv.Create(ans.Rtn, technologies.Count > 0 ? technologies : null);
    }

    private static void Supplied(RANK_INFO rank, Costs costs)
    {
        if (Local is { } player)
        {
            player.UpdateRvRRank(CRanking.From(rank));
            costs.Pay(player, null);
        }
        Bus.Send(Message.UPDATE_ITEM_LIST);
    }

    private static IRecv AnsRvRActivateCannon(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRACTIVATECANNON>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SRvRBattlePointRecv.Create(ans.Rtn, null);
        var costs = ReadCosts(reader, ans.TicketInfoNum, ans.PointInfoNum, ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        Local?.UpdateRvRRank(CRanking.From(ans.RankInfo));
        InGroup((player, group) => costs.Pay(player, group));
        return SRvRBattlePointRecv.Create(ans.Rtn, new CRvRBattlePoint(ans.RvRBattlePointInfo));
    }

    private static IRecv AnsRvRPerformExplore(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRPERFORMEXPLORE>();
        if (reader.IsShort || !IsSuccess(ans.Rtn))
            return Cut(ans.Rtn);
        var costs = ReadCosts(reader, ans.TicketInfoNum, ans.PointInfoNum, ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (Local is { } player)
        {
            player.CharacterInventory.Find(ans.UnitId)?.StartExploration(ans.Destination, ans.CompletionTime);
            costs.Pay(player, null);
        }
        Bus.Send(Message.UPDATE_ASSETS);
        Bus.Send(Message.UPDATE_ITEM_LIST);
        Bus.Send(Message.UPDATE_CHARACTER_LIST);
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsRvRReturnFromExplore(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_RVRRETURNFROMEXPLORE>();
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (!IsSuccess(ans.Rtn))
            return SAssetRecv.Create(ans.Rtn, null);
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        var levels = reader.ReadList<UNITLEVEL_INFO>(ans.UnitLevelInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        ApplyLevels(levels);
        InGroup((player, group) =>
        {
            player.CharacterInventory.Find(ans.UnitId)?.ResetExploration();
            player.UpdateAssets(reward, group);
            group.Add(Message.UPDATE_CHARACTER_LIST);
        });
        return SAssetRecv.Create(ans.Rtn, reward);
    }
}
