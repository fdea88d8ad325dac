using HttpRecvData;
using OVMod.Instance;

namespace OVMod.Network;

/// <summary>
/// What all requests of the game share. A request method returns whether it went out: when it did not, its callback
/// is never called. An answer is read whole before anything of it is applied.
/// </summary>
public partial class HttpNetworkManager
{
    private delegate T RequestHead<T>(ulong UserIdx, string szToken);

    private static LocalPlayer? Local => PlayerManager.LocalPlayer;

    private bool Ask<T>(EHttpVer Ver, string Cmd, RequestHead<T> head, MessageHandler answer, ReceiveCallback? ReceiveCall, bool Quiet = false)
        where T : struct =>
        Send(Ver, Cmd, () => CPacket.PacketToBytes(head(User.UserIdx, User.UserToken ?? "")), answer, ReceiveCall, Quiet: Quiet);

    /// <summary>A request whose record is followed by lists; the record holds their lengths.</summary>
    private bool Ask<T>(EHttpVer Ver, string Cmd, RequestHead<T> head, Action<CPacketWriter> lists, MessageHandler answer, ReceiveCallback? ReceiveCall, bool Quiet = false)
        where T : struct => Send(Ver, Cmd, () =>
        {
            var writer = new CPacketWriter();
            writer.Write(head(User.UserIdx, User.UserToken ?? ""));
            lists(writer);
            return writer.Buff;
        }, answer, ReceiveCall, Quiet: Quiet);

    /// <summary>
    /// A request for a list of things, which follows its record. It is taken as it is now: a resend must not carry what
    /// a screen has chosen since. Nothing is sent for an empty one.
    /// </summary>
    private bool AskFor<T, E>(EHttpVer Ver, string Cmd, IEnumerable<E>? list, Func<ulong, string, ushort, T> head, MessageHandler answer, ReceiveCallback? ReceiveCall)
        where T : struct
        where E : struct
    {
        E[] elements = [.. list ?? []];
        return elements.Length > 0 && Ask(Ver, Cmd, (idx, token) => head(idx, token, (ushort)elements.Length),
            writer => writer.WriteList(elements), answer, ReceiveCall);
    }

    /// <summary>An answer that ends too soon: a refusal stays one, a success has failed.</summary>
    private static IRecv Cut(ushort Rtn) => SRecv.Create(IsSuccess(Rtn) ? ERROR : Rtn);

    private static bool IsSuccess(ushort Rtn) => Rtn < 2;

    /// <summary>
    /// Reads what an answer grants, in the order in which all answers send it. What it adds to the player's things is
    /// counted here, so this comes before anything is applied.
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

    /// <summary>What another player has, in the order in which answers send it. What they do not say is empty.</summary>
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

    /// <summary>The end of an answer whose whole effect is what it grants. The caller sees that also in a refusal.</summary>
    private static IRecv Granted(ushort Rtn, SAsset reward)
    {
        if (IsSuccess(Rtn))
            Apply(reward);
        return SAssetRecv.Create(Rtn, reward);
    }

    /// <summary>Balances and the items that were used up.</summary>
    private static void Apply(List<POINT_INFO> PointInfo, List<USEITEM_INFO> UseItemInfo) =>
        InGroup((player, group) => player.UpdateAssets(PointInfo, null, UseItemInfo, null, null, group));

    private static void Apply(List<POINT_INFO> PointInfo) => InGroup((player, group) => player.UpdatePoints(PointInfo, group, true));

    /// <summary>Changes the player and tells each kind of change once at the end.</summary>
    private static void InGroup(Action<LocalPlayer, HashSet<string>> change)
    {
        if (Local is not { } player)
            return;
        var group = player.BeginMessageGroup();
        change(player, group);
        player.EndMessageGroup(group);
    }
}
