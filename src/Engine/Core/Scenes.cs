namespace OVMod.Engine;

/// <summary>What a scene consists of. It is prepared on another thread where possible, and built between two ticks.</summary>
public interface ISceneContent
{
    /// <summary>Reads and parses what the scene needs. May run on another thread, so it must not touch objects.</summary>
    void Prepare();

    /// <summary>Creates the scene's root objects.</summary>
    void Build();
}

/// <summary>A scene that is being loaded. <see cref="Progress"/> is 0.9 when it is ready and 1 when it is shown.</summary>
public sealed class SceneLoading(string name)
{
    internal Task? Preparing;
    internal ISceneContent? Content;

    public string Name { get; } = name;

    /// <summary>Set to false to hold the scene back once it is ready.</summary>
    public bool Activate { get; set; } = true;

    public bool IsReady => Preparing is null or { IsCompleted: true };
    public bool IsDone { get; internal set; }
    public bool HasFailed { get; internal set; }
    public float Progress => IsDone ? 1 : IsReady ? 0.9f : 0.3f;
}

/// <summary>Switches scenes, always between two ticks. If several are requested in one tick, the last one counts.</summary>
public static class Scenes
{
    private static readonly Dictionary<string, Func<ISceneContent>> s_known = new(StringComparer.OrdinalIgnoreCase);
    private static readonly List<string> s_order = [];
    private static SceneLoading? s_next;

    /// <summary>The running scene's name, as it was registered.</summary>
    public static string Current { get; private set; } = "";

    /// <summary>Raised after a new scene has been built.</summary>
    public static event Action<string>? Switched;

    /// <summary>Makes a scene known by name; the first one registered is number 0. Case does not matter.</summary>
    public static void Register(string name, Func<ISceneContent> content)
    {
        if (s_known.TryAdd(name, content))
            s_order.Add(name);
        else
            s_known[name] = content;
    }

    public static bool Exists(string name) => s_known.ContainsKey(name);
    public static string NameOf(int index) => index >= 0 && index < s_order.Count ? s_order[index] : "";

    public static void Load(int index) => Load(NameOf(index));

    /// <summary>Replaces the running scene at the end of this tick.</summary>
    public static void Load(string name) => s_next = Begin(name, false);

    /// <summary>
    /// Prepares a scene while the current one runs on, then switches to it. Clear <see cref="SceneLoading.Activate"/> to hold
    /// it back.
    /// </summary>
    public static SceneLoading LoadBeside(string name) => s_next = Begin(name, true);

    private static SceneLoading Begin(string name, bool beside)
    {
        var loading = new SceneLoading(s_order.Find(n => n.Equals(name, StringComparison.OrdinalIgnoreCase)) ?? name);
        if (!s_known.TryGetValue(name, out var make))
        {
            Log.Error($"No scene \"{name}\"");
            loading.HasFailed = true;
            return loading;
        }
        var content = make();
        loading.Content = content;
        if (beside)
            loading.Preparing = PendingWork.Track(Task.Run(() =>
        {
            content.Prepare();
            return true;
        }));
        return loading;
    }

    internal static void SwitchIfAsked()
    {
        if (s_next is not { } next)
            return;
        if (next.HasFailed)
        {
            s_next = null;
            return;
        }
        if (!next.Activate || !next.IsReady)
            return;
        s_next = null;
        try
        {
            if (next.Preparing == null)
                next.Content!.Prepare();
            else
                next.Preparing.GetAwaiter().GetResult();
        }
        catch (Exception e)
        {
            Log.Error($"Scene {next.Name}", e);
            next.HasFailed = true;
            return;
        }
        foreach (var root in Loop.Roots.ToArray())
            if (!root.IsPersistent)
                root.DestroyNow();
        Current = next.Name;
        try
        { next.Content!.Build(); }
        catch (Exception e) { Log.Error($"Scene {next.Name}", e); }
        next.IsDone = true;
        Switched?.Invoke(next.Name);
    }

    internal static void Clear()
    {
        s_known.Clear();
        s_order.Clear();
        s_next = null;
        Current = "";
        Switched = null;
    }
}
