using System.Reflection;
using HttpRecvData;
using OVMod.Instance;

namespace OVMod.Network;

/// <summary>
/// The parts that all requests share. A request method returns whether the request was sent; if not, its callback is never
/// called. An answer is applied only by <see cref="Decode(byte[], Delegate)"/>, which reads all of it first.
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

    /// <summary>
    /// Reads an answer and applies it if it is a success. The parameters of <paramref name="apply"/> say what the answer
    /// consists of: its record, then the lists in their order, or an SAsset for the five lists of a reward. It is called only
    /// when all of this has arrived. It returns the result, or nothing if the code is all that the caller needs.
    /// </summary>
    private static IRecv Decode(byte[] data, Delegate apply) => Decode(data, apply, alsoRefused: false);

    /// <summary>As <see cref="Decode(byte[], Delegate)"/>, for an answer that has something to tell even if it is a refusal.</summary>
    private static IRecv DecodeAny(byte[] data, Delegate apply) => Decode(data, apply, alsoRefused: true);

    private static IRecv Decode(byte[] data, Delegate apply, bool alsoRefused)
    {
        Type[] parts = [.. apply.Method.GetParameters().Select(parameter => parameter.ParameterType)];
        var answer = new AnswerReader(data, parts[0]);
        if (answer.IsShort)
            return SRecv.Create(ERROR);
        if (!alsoRefused && !IsSuccess(answer.Rtn))
            return Refused(apply.Method.ReturnType, answer.Rtn);
        object[] content = [answer.Head, .. parts.Skip(1).Select(answer.Read)];
        if (answer.IsShort)
            return SRecv.Create(IsSuccess(answer.Rtn) ? ERROR : answer.Rtn);
        return apply.Method.Invoke(apply.Target, BindingFlags.DoNotWrapExceptions, null, content, null) as IRecv ?? SRecv.Create(answer.Rtn);
    }

    /// <summary>The request's own kind of result, with nothing but the code.</summary>
    private static IRecv Refused(Type result, ushort Rtn)
    {
        var refusal = result.IsSubclassOf(typeof(Recv)) ? (Recv)Activator.CreateInstance(result)! : new SRecv();
        refusal.DataRtn = Rtn;
        return refusal;
    }

    private static bool IsSuccess(ushort Rtn) => Rtn is SUCCESS or SUCCESS_WITHINFO;

    /// <summary>
    /// Another player, who plays with the first team. If the answer has no icon, it is that of his first unit. Other texts that
    /// the answer does not have are empty.
    /// </summary>
    private static SPlayerInfo Other(
        ulong idx, string name, uint level, List<ITEM_INFO> items, List<TEAM_INFO> teams, List<BATTLESHIP_INFO> ships, List<SUnitInfo> units, string icon = "") => new()
        {
            PlayerId = IdxText(idx),
            Name = name,
            Lev = level,
            ActiveTeam = teams.FirstOrDefault().TeamId,
            Icon = icon.Length > 0 ? icon : units.FirstOrDefault().UnitInfo.UnitRefId ?? "",
            PveArrival = "",
            ShipRefId = "",
            ShipBuildRefId = "",
            ShipBuildTime = "",
            TutorialChapterRefId = "",
            ItemInfo = items,
            TeamInfo = teams,
            BattleShipInfo = ships,
            UnitInfo = units,
        };

    private static void Apply(SAsset reward) => InGroup((player, group) => player.UpdateAssets(reward, group));

    /// <summary>Applies a reward that is all that the answer brings.</summary>
    private static SAssetRecv Granted(ushort Rtn, SAsset reward)
    {
        Apply(reward);
        return SAssetRecv.Create(Rtn, reward);
    }

    /// <summary>Applies what an action has cost: the balances and the counts of items that are left.</summary>
    private static void Apply(List<POINT_INFO> PointInfo, List<USEITEM_INFO> UseItemInfo, List<TICKET_INFO>? TicketInfo = null) =>
        InGroup((player, group) => player.UpdateAssets(PointInfo, TicketInfo, UseItemInfo, null, null, group));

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
