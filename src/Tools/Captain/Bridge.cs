using HttpRecvData;
using OVMod.Network;
using OVMod.Tools.Driving;

namespace OVMod.Tools.Captain;

/// <summary>Gives the playing captain access to the game: its screen, its requests, and the clocks of game and server.</summary>
/// <param name="restart">Restarts the game</param>
/// <param name="server">Sends an order to the server's control door; returns false when it is refused</param>
public sealed class Bridge(Action restart, Func<string, bool> server)
{
    private const float Step = 0.04f;
    private const int MostFramesForAnswer = 3000;

    private readonly InputDriver m_hands = new();
    private DriveScript? m_script;
    private double m_shift, m_countedUntil;

    public static Instance.LocalPlayer Me => PlayerManager.LocalPlayer!;

    public static HttpNetworkManager Http => HttpNetworkManager.Instance!;

    /// <summary>The active team, its leader first.</summary>
    public static List<Instance.Character> Crew => Me.ActiveTeam!.GetList();

    private DriveScript Script => m_script ??= new DriveScript(m_hands, restart, TextWriter.Null);

    public static void Run(float seconds)
    {
        for (var time = 0f; time < seconds; time += Step)
            DriveScript.HeadlessFrame(Step);
    }

    public bool Sees(string name) => Script.Seen(name) is not null;

    public bool Click(string name) => Script.Seen(name) is { } node && m_hands.Click(node, out _);

    public void Press(string key, float seconds = 0) => m_hands.Key(key, seconds);

    public void Type(string text) => m_hands.Type(text);

    public void Restart()
    {
        restart();
        m_countedUntil = GameTime.RealNow;
    }

    /// <summary>Sets the clocks of game and server forward by so many seconds, and by the game time played since the last call.</summary>
    public void Pass(double seconds)
    {
        m_shift += Math.Round(seconds + Math.Max(0, GameTime.RealNow - m_countedUntil));
        m_countedUntil = GameTime.RealNow;
        if (!server(Utils.Format("clock?code={0:0}", m_shift)))
            throw Stuck("the server does not take its clock");
        UCTime.SetOffsetTime(m_shift);
    }

    /// <summary>Sends a request and waits for the answer. Returns null after a refusal.</summary>
    public static IRecv? Try(Func<ReceiveCallback, bool> request) => Send(request, null) is { isSuccess: true } answer ? answer : null;

    /// <summary>Sends a request that the game's rules allow, so a refusal is logged as an error.</summary>
    public static bool Ask(string what, Func<ReceiveCallback, bool> request, Action? meanwhile = null)
    {
        var answer = Send(request, meanwhile);
        if (answer is not { isSuccess: true })
            Log.Error(answer is null ? $"No answer to {what}" : $"The server refused {what} with {answer.Code}");
        return answer is { isSuccess: true };
    }

    /// <summary>Sends such a request, and answers the game's question whether to go on with yes.</summary>
    public bool AskAndAgree(string what, Func<ReceiveCallback, bool> request) => Ask(what, request, () => Click("Yes"));

    private static IRecv? Send(Func<ReceiveCallback, bool> request, Action? meanwhile)
    {
        IRecv? answer = null;
        var isSent = false;
        // If the game is using the same path, the request is tried again for a few frames.
        for (var frame = 0; frame < MostFramesForAnswer && answer is null && (isSent || frame < 20); frame++)
        {
            isSent = isSent || request(result => answer = result);
            DriveScript.HeadlessFrame(Step / 4);
            meanwhile?.Invoke();
        }
        return answer;
    }

    /// <summary>Creates the exception that ends a run, with a list of everything on the screen.</summary>
    public TimeoutException Stuck(string why)
    {
        var screen = new StringWriter();
        m_hands.Dump(screen);
        return new TimeoutException($"Stuck: {why}\n{screen}");
    }
}
