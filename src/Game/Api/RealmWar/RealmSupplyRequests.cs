/*
 * Sends supplies, explorations and cannon shots for the realm war and applies what they cost or
 * bring. Ask sends each request, and Decode runs the body of the matching Ans method only for a
 * complete, successful answer. The bodies first update the local player, with his rank, balances,
 * items or units, and then build the result, so a callback that looks at the player finds him up
 * to date. Starting an exploration returns only the code, while the others return a point, a list
 * of technologies or a reward.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.Network;

// Supplies, explorations and the cannon of the realm war.
public partial class HttpNetworkManager
{
    public const string Cmd_RvrSupplyPoint = "rvr/supplypoint";
    public const string Cmd_RvrSupplyRealm = "rvr/supplyrealm";
    public const string Cmd_RvrPerformExplore = "rvr/performexplore";
    public const string Cmd_RvrReturnFromExplore = "rvr/returnfromexplore";
    public const string Cmd_RvrActiveCannon = "rvr/activecannon";

    /// <summary>
    /// The slot is sent in one byte, so it must lie between 0 and 255. In an unchecked cast 256
    /// would become slot 0.
    /// </summary>
    public bool ReqRvRSupplyToPoint(uint pointId, uint slot, uint count, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrSupplyPoint,
        (idx, token) => new REQ_RVRSUPPLYTOPOINT { UserIdx = idx, szToken = token, PointId = pointId, Slot = (byte)slot, Count = count },
        AnsRvRSupplyToPoint, ReceiveCall);

    public bool ReqRvRSupplyToRealm(string techId, uint count, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrSupplyRealm,
        (idx, token) => new REQ_RVRSUPPLYTOREALM { UserIdx = idx, szToken = token, TechId = techId, Count = count },
        AnsRvRSupplyToRealm, ReceiveCall);

    /// <summary>
    /// The record is filled when Send builds the bytes, not when this method is called, so the
    /// unit's id and the explore time are taken at that moment. The time depends on the
    /// destination, the unit and the realm's technology bonus, which counts as 0 while there is no
    /// RvRSystem.
    /// </summary>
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

    /// <summary>
    /// The target point travels in the field Destination, not in a PointId as in a supply.
    /// </summary>
    public bool ReqRvRActivateCannon(uint targetPointId, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_RvrActiveCannon,
        (idx, token) => new REQ_RVRACTIVATECANNON { UserIdx = idx, szToken = token, Destination = targetPointId }, AnsRvRActivateCannon, ReceiveCall);

    private static IRecv AnsRvRSupplyToPoint(byte[] data) => Decode(data, (
        ANS_RVRSUPPLYTOPOINT ans,
        List<TICKET_INFO> tickets,
        List<POINT_INFO> points,
        List<USEITEM_INFO> used) =>
    {
        // Rank and items are applied before the result is made, and only the point itself goes to
        // the caller.
        Supplied(ans.RankInfo, tickets, points, used);
        return SRvRBattlePointRecv.Create(ans.Rtn, new CRvRBattlePoint(ans.RvRBattlePointInfo));
    });

    private static IRecv AnsRvRSupplyToRealm(byte[] data) => Decode(data, (
        ANS_RVRSUPPLYTOREALM ans,
        List<RVR_TECHNOLOGY_INFO> technologies,
        List<TICKET_INFO> tickets,
        List<POINT_INFO> points,
        List<USEITEM_INFO> used) =>
    {
        Supplied(ans.RankInfo, tickets, points, used);
        // An answer without technologies gives null, not an empty list, so a caller must check for
        // it. Otherwise the list holds just what the answer names; rows missing from it are not
        // filled in as they are for the point list.
        return SRvRTechListRecv.Create(ans.Rtn, technologies.Count > 0 ? technologies.ConvertAll(info => new CRvRTechnology(info)) : null);
    });

    private static IRecv AnsRvRActivateCannon(byte[] data) => Decode(data, (
        ANS_RVRACTIVATECANNON ans,
        List<TICKET_INFO> tickets,
        List<POINT_INFO> points,
        List<USEITEM_INFO> used) =>
    {
        // The rank is updated outside the message group that Apply opens for the costs. Unlike
        // Supplied, this path does not itself send UPDATE_ITEM_LIST.
        Local?.UpdateRvRRank(CRanking.From(ans.RankInfo));
        Apply(points, used, tickets);
        return SRvRBattlePointRecv.Create(ans.Rtn, new CRvRBattlePoint(ans.RvRBattlePointInfo));
    });

    /// <summary>Applies what a supply has changed: the player's rank and items.</summary>
    private static void Supplied(RANK_INFO rank, List<TICKET_INFO> tickets, List<POINT_INFO> points, List<USEITEM_INFO> used)
    {
        Local?.UpdateRvRRank(CRanking.From(rank));
        // No message group is passed here, so the item list message is sent separately below.
        Local?.UpdateAssets(points, tickets, used, null, null, null);
        // Comes after the update, so that a listener that reads the items at once sees the new
        // counts. It is sent even if there is no local player.
        Bus.Send(Message.UPDATE_ITEM_LIST);
    }

    private static IRecv AnsRvRPerformExplore(byte[] data) => Decode(data, (
        ANS_RVRPERFORMEXPLORE ans,
        List<TICKET_INFO> tickets,
        List<POINT_INFO> points,
        List<USEITEM_INFO> used) => InGroup((player, group) =>
        {
            // The end of the exploration is the text that the answer gives, not a sum made from
            // the ExploreTime of the request. If the unit is not found, this step is skipped but
            // the costs below still apply.
            player.CharacterInventory.Find(ans.UnitId)?.StartExploration(ans.Destination, ans.CompletionTime);
            player.UpdateAssets(points, tickets, used, null, null, group);
            // The group is a set, so a message that UpdateAssets has already added is still sent
            // once.
            group.UnionWith([Message.UPDATE_ASSETS, Message.UPDATE_ITEM_LIST, Message.UPDATE_CHARACTER_LIST]);
        }));

    private static IRecv AnsRvRReturnFromExplore(byte[] data) => Decode(data, (ANS_RVRRETURNFROMEXPLORE ans, SAsset reward, List<UNITLEVEL_INFO> levels) =>
    {
        // Levels are applied before the group is opened, so this call does not share its messages.
        ApplyLevels(levels);
        InGroup((player, group) =>
        {
            // Clears the exploration before the group ends, so that the list message finds the
            // unit free again.
            player.CharacterInventory.Find(ans.UnitId)?.ResetExploration();
            player.UpdateAssets(reward, group);
            group.Add(Message.UPDATE_CHARACTER_LIST);
        });
        return SAssetRecv.Create(ans.Rtn, reward);
    });
}
