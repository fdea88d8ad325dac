using HttpRecvData;
using OVMod.Instance;

namespace OVMod.Network;

/// <summary>
/// The parts that all requests share. A request method returns whether the request was sent; if not, its callback is never
/// called. An answer is read completely before anything of it is applied.
/// </summary>
public partial class HttpNetworkManager
{
    private delegate T RequestHead<T>(ulong UserIdx, string szToken);

    private static LocalPlayer? Local => PlayerManager.LocalPlayer;

    private bool Ask<T>(EHttpVer Ver, string Cmd, RequestHead<T> head, MessageHandler answer, ReceiveCallback? ReceiveCall, bool Quiet = false)
        where T : struct =>
        Send(Ver, Cmd, () => CPacket.PacketToBytes(head(User.UserIdx, User.UserToken ?? "")), answer, ReceiveCall, Quiet: Quiet);

    /// <summary>Sends a record that is followed by lists. The record holds their lengths.</summary>
    private bool Ask<T>(EHttpVer Ver, string Cmd, RequestHead<T> head, Action<CPacketWriter> lists, MessageHandler answer, ReceiveCallback? ReceiveCall, bool Quiet = false)
        where T : struct => Send(Ver, Cmd, () =>
        {
            var writer = new CPacketWriter();
            writer.Write(head(User.UserIdx, User.UserToken ?? ""));
            lists(writer);
            return writer.Buff;
        }, answer, ReceiveCall, Quiet: Quiet);

    /// <summary>
    /// Sends a record that is followed by one list. The list is copied at once, so that a repeated request does not send
    /// what a screen has selected since. An empty list is not sent.
    /// </summary>
    private bool AskFor<T, E>(EHttpVer Ver, string Cmd, IEnumerable<E>? list, Func<ulong, string, ushort, T> head, MessageHandler answer, ReceiveCallback? ReceiveCall)
        where T : struct
        where E : struct
    {
        E[] elements = [.. list ?? []];
        return elements.Length > 0 && Ask(Ver, Cmd, (idx, token) => head(idx, token, (ushort)elements.Length),
            writer => writer.WriteList(elements), answer, ReceiveCall);
    }

    /// <summary>The result for an answer that ends too early. A refusal keeps its code; a success becomes an error.</summary>
    private static IRecv Cut(ushort Rtn) => SRecv.Create(IsSuccess(Rtn) ? ERROR : Rtn);

    private static bool IsSuccess(ushort Rtn) => Rtn is SUCCESS or SUCCESS_WITHINFO;

    /// <summary>
    /// Reads the reward in an answer; all answers have its lists in this order. Also calculates what it adds to the
    /// player's possessions, so it must be called before anything is applied.
    /// </summary>
    private static SAsset ReadReward(CPacketReader reader, uint Lev, uint Exp, int tickets, int points, int items, int decals, int units)
    {
        var TicketInfo = reader.ReadList<TICKET_INFO>(tickets);
        var PointInfo = reader.ReadList<POINT_INFO>(points);
        var ItemInfo = reader.ReadList<ITEM_INFO>(items);
        var DecalInfo = reader.ReadList<DECAL_INFO>(decals);
        var UnitInfo = reader.Read_UNIT_INFO(units);
        return SAsset.Create(Lev, Exp, TicketInfo, PointInfo, ItemInfo, DecalInfo, UnitInfo);
    }

    /// <summary>Reads another player's possessions; all answers have the lists in this order. Texts that the answer does not have are empty.</summary>
    private static SPlayerInfo ReadOther(CPacketReader reader, int items, int teams, int ships, int units) => new()
    {
        PlayerId = "",
        Name = "",
        Icon = "",
        PveArrival = "",
        ShipRefId = "",
        ShipBuildRefId = "",
        ShipBuildTime = "",
        TutorialChapterRefId = "",
        ItemInfo = reader.ReadList<ITEM_INFO>(items),
        TeamInfo = reader.ReadList<TEAM_INFO>(teams),
        BattleShipInfo = reader.ReadList<BATTLESHIP_INFO>(ships),
        UnitInfo = reader.Read_UNIT_INFO(units),
    };

    private static void Apply(SAsset reward) => InGroup((player, group) => player.UpdateAssets(reward, group));

    /// <summary>Ends an answer that has only a reward: applies the reward after a success. The caller gets the reward even after a refusal.</summary>
    private static IRecv Granted(ushort Rtn, SAsset reward)
    {
        if (IsSuccess(Rtn))
            Apply(reward);
        return SAssetRecv.Create(Rtn, reward);
    }

    /// <summary>Applies balances and the counts of items that were used up.</summary>
    private static void Apply(List<POINT_INFO> PointInfo, List<USEITEM_INFO> UseItemInfo) =>
        InGroup((player, group) => player.UpdateAssets(PointInfo, null, UseItemInfo, null, null, group));

    private static void Apply(List<POINT_INFO> PointInfo) => InGroup((player, group) => player.UpdatePoints(PointInfo, group, true));

    /// <summary>Changes the player, and sends each message about the changes once at the end.</summary>
    private static void InGroup(Action<LocalPlayer, HashSet<string>> change)
    {
        if (Local is not { } player)
            return;
        var group = player.BeginMessageGroup();
        change(player, group);
        player.EndMessageGroup(group);
    }
}
