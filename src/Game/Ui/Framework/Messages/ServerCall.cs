using HttpRecvData;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>Runs one request method of the network manager with the given callback; false when nothing was sent.</summary>
public delegate bool ServerRequest(HttpNetworkManager http, ReceiveCallback answer);

/// <summary>
/// How screens and systems send a request and tell the player of a refusal. Exactly one of <c>done</c> and <c>failed</c>
/// is called; <c>failed</c> is the place to undo what the screen changed ahead of the answer. The screen may have closed
/// by then. A request that first asks the player, such as a sale, calls neither after a no.
/// </summary>
public static class ServerCall
{
    private const string GeneralRefusal = "REQUEST_REFUSED";

    private static bool s_isQuiet;

    /// <summary>
    /// Runs some work in the background of what the player does: the lists that it loads, and those that follow from them, show
    /// no waiting cover, which would swallow the player's keys and clicks.
    /// </summary>
    public static void Quietly(Action work)
    {
        var before = s_isQuiet;
        s_isQuiet = true;
        try
        {
            work();
        }
        finally
        {
            s_isQuiet = before;
        }
    }

    /// <summary>
    /// Sends an action of the player. While the same action is under way, another one fails at once without a message, and
    /// so does the second half of a double click, which pays only once.
    /// </summary>
    /// <param name="refusalText">The text for refusals whose code has no text of its own. It must be true for every such reason.</param>
    public static void Send<T>(ServerRequest request, Action<T>? done, Action? failed = null, string? refusalText = GeneralRefusal)
        where T : IRecv
    {
        if (HttpNetworkManager.Instance is not { } http)
        {
            failed?.Invoke();
            return;
        }
        var callback = Callback(done, failed, refusalText);
        var control = Pointer.Clicked;
        var texts = Reading.TextsOn(control);
        http.SendAction(() => request(http, answer =>
        {
            callback(answer);
            Reading.Renew(control, texts); // such as a button that now offers the next step
        }), () => failed?.Invoke());
    }

    public static void Send(ServerRequest request, Action? done, Action? failed = null, string refusalText = GeneralRefusal) =>
        Send<IRecv>(request, _ => done?.Invoke(), failed, refusalText);

    /// <summary>Loads data that a screen waits for. While the same path is busy, the request waits for its turn.</summary>
    /// <param name="refusalText">Null for data that the player did not ask for: a refusal is then not shown</param>
    public static void Load<T>(ServerRequest request, Action<T>? done, Action? failed = null, string? refusalText = "LIST_REFUSED")
        where T : IRecv
    {
        var isQuiet = s_isQuiet;
        var callback = Callback(done, failed, isQuiet ? null : refusalText);
        if (HttpNetworkManager.Instance is { } http)
            http.SendInTurn(() => request(http, isQuiet ? answer => Quietly(() => callback(answer)) : callback), () => failed?.Invoke(), isQuiet);
        else
            failed?.Invoke();
    }

    public static void Load(ServerRequest request, Action? done, Action? failed = null, string? refusalText = "LIST_REFUSED") =>
        Load<IRecv>(request, _ => done?.Invoke(), failed, refusalText);

    /// <summary>Tells why the server refused. Says nothing of a lost connection, which has a box of its own.</summary>
    public static void TellRefusal(IRecv answer, string refusalText = GeneralRefusal)
    {
        if (HttpNetworkManager.HasFailed)
            return;
        if (answer.Code == HttpNetworkManager.OVERFLOW_INVEN && IsOnlyHangarFull)
            DialogManager.Message("NOT_ENOUGH_SPACE_FOR_CHARACTER");
        else
            DialogManager.Refusal(ReasonOf(answer.Code) ?? refusalText);
    }

    /// <summary>The text id for a result code that names its reason; null for any other.</summary>
    public static string? ReasonOf(ushort code) => code switch
    {
        HttpNetworkManager.OVERFLOW_INVEN => "REFUSED_NO_ROOM",
        HttpNetworkManager.ALREADY_EXISTS_NAME => "REFUSED_NAME_TAKEN",
        HttpNetworkManager.INVALID_PLAYER => "REFUSED_NO_SUCH_CAPTAIN",
        HttpNetworkManager.NOTENOUGH_UNIT_DURBILITY => "REFUSED_UNIT_WORN",
        HttpNetworkManager.OVERFLOW_ACHIEVE_REWARD => "ACHIEVEMENT_REWARD_MAX_COUNT",
        HttpNetworkManager.ERROR => "REQUEST_UNANSWERED",
        ERROR.DEF.SERVER_FAULT => "SERVER_FAILED",
        >= ERROR.DEF.NOTENOUGH_POINTS and < ERROR.DEF.NOTENOUGH_POINTS + (int)EPOINT_TYPE.FREE => "NOT_ENOUGH_" + (EPOINT_TYPE)(code - ERROR.DEF.NOTENOUGH_POINTS),
        ERROR.DEF.NOTENOUGH_TICKETS => "REFUSED_NO_TICKET",
        ERROR.DEF.NOTENOUGH_ITEMS => "REFUSED_NO_ITEM",
        _ => null,
    };

    private static bool IsOnlyHangarFull => PlayerManager.LocalPlayer is { } player
        && player.CharacterInventory.Count >= player.CharInvenSize && player.Inventory.Count < player.ItemInvenSize;

    private static ReceiveCallback Callback<T>(Action<T>? done, Action? failed, string? refusalText)
        where T : IRecv => answer =>
    {
        if (answer is T { isSuccess: true } granted)
        {
            done?.Invoke(granted);
            return;
        }
        if (refusalText is not null)
            TellRefusal(answer, refusalText);
        failed?.Invoke();
    };
}
