namespace OVMod;

/// <summary>
/// Restarts the game from nothing: destroys even the managers, which <see cref="App.Restart"/> keeps. The first instance
/// serves the whole process; later ones destroy themselves.
/// </summary>
public sealed class OVResetManager : Component
{
    private const string EmptyScene = "EmptyScene";
    private const float EmptySeconds = 2;

    private static readonly string[] s_roots =
        ["[00 - OV SINGLETON OBJECTS]", "_RealTime", "[OV_PLATFORM]", "[OV NETWORK CHAT SERVICE]"];

    private static int s_count, s_turns;

    /// <summary>Names of further objects to destroy.</summary>
    public string[] DeleteGolist = [];

    /// <summary>The beginning of the numbered account ids that <see cref="GetID"/> returns.</summary>
    public string ID = "";
    public string Pw = "";
    public int maxLength = 3;

    public int index { get; private set; }

    public void deleteAll() => Run(ResetScene());

    public string GetID() => ID + (new string('0', maxLength) + s_turns.ToString(System.Globalization.CultureInfo.InvariantCulture))[^maxLength..];

    public string GetPW() => Pw;

    protected override void OnCreate()
    {
        index = s_count++;
        s_turns++;
        Log.Info($"awake, {Node.Name}, index is {index}");
        if (index == 0)
            Node.Persist();
        else
            Node.Destroy();
    }

    /// <summary>When the first instance goes, the next one takes its place.</summary>
    protected override void OnDestroy()
    {
        if (index == 0)
            s_count = s_turns = 0;
    }

    private IEnumerator<Wait> ResetScene()
    {
        foreach (var name in (string[])[.. DeleteGolist, .. s_roots])
            if (Loop.Find(name) is { } found && found != Node)
                found.DestroyNow();
        Scenes.Load(EmptyScene);
        yield return Wait.Seconds(EmptySeconds);
        Scenes.Load(0);
    }
}

/// <summary>For a small scene between two others: loads the one given to <see cref="SetLoadingScene"/>.</summary>
public sealed class OVLoadingScene : Component
{
    private static string s_sceneName = "";

    public static void SetLoadingScene(string sceneName) => s_sceneName = sceneName;

    protected override void OnStart() => Delay(0.5f, LoadNextScene);

    private static void LoadNextScene() => AssetManager.Instance?.LoadScene(s_sceneName, null);
}
