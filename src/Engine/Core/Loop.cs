namespace OVMod.Engine;

/// <summary>
/// Runs the game frame by frame. <see cref="Tick"/> is one step of the game; <see cref="Display"/> answers the pointer
/// and prepares a picture, as often as the screen can show one. Without a window, <see cref="Frame"/> does both.
/// </summary>
public static class Loop
{
    private const int HurriedFrames = 16;

    private static readonly List<Node> s_roots = [];
    private static readonly HookList s_physics = new(Hook.Physics), s_update = new(Hook.Update), s_late = new(Hook.Late), s_display = new(Hook.Display);
    private static readonly List<Component> s_fresh = [];
    private static readonly List<Node> s_dyingNodes = [];
    private static readonly List<Component> s_dyingComponents = [];
    private static readonly Stack<List<Component>> s_lists = new();

    // A double holds sums of floats exactly, so the physics steps of a tick depend on the clock alone.
    private static double s_physicsTime;
    private static bool s_isHurried;

    public static IReadOnlyList<Node> Roots => s_roots;

    /// <summary>Real seconds since the last picture.</summary>
    public static float DisplayDelta { get; private set; }

    /// <summary>How far the drawn moment lies between the last two ticks, 0 to 1.</summary>
    public static float Blend { get; private set; } = 1;

    /// <summary>The number of pictures drawn since the start.</summary>
    public static int Picture { get; private set; }

    public static bool IsDisplaying { get; private set; }

    /// <summary>The window was minimised (true) or restored (false).</summary>
    public static event Action<bool>? Paused;

    /// <summary>The window got the keyboard (true) or lost it to another (false).</summary>
    public static event Action<bool>? Focused;

    /// <summary>The window is minimised. The game ticks on.</summary>
    public static bool IsPaused { get; private set; }

    public static bool HasFocus { get; private set; } = true;

    /// <summary>The program is about to end.</summary>
    public static event Action? Quitting;

    /// <summary>Asks the program to end after this frame.</summary>
    public static void Quit() => WantsToQuit = true;
    public static bool WantsToQuit { get; private set; }

    public static void TellPaused(bool paused)
    {
        IsPaused = paused;
        Guard("pause", () => Paused?.Invoke(paused));
    }

    public static void TellFocus(bool focused)
    {
        HasFocus = focused;
        Guard("focus", () => Focused?.Invoke(focused));
    }

    public static void TellQuitting() => Guard("quit", () => Quitting?.Invoke());

    /// <summary>Splits the next tick into several short ones. Loading that takes one step per tick gets on faster with it.</summary>
    public static void Hurry() => s_isHurried = true;

    /// <summary>Advances the game by the given real seconds.</summary>
    public static void Tick(float seconds)
    {
        var frames = s_isHurried ? HurriedFrames : 1;
        s_isHurried = false;
        for (var i = 0; i < frames; i++)
            Advance(seconds / frames);
    }

    private static void Advance(float seconds)
    {
        GameTime.Advance(seconds);
        Ui.UiLoop.BeginTick();
        StartFresh();
        s_physicsTime += GameTime.Delta;
        while (s_physicsTime >= GameTime.PhysicsStep)
        {
            s_physicsTime -= GameTime.PhysicsStep;
            s_physics.Run();
            Physics.Step();
        }
        s_update.Run();
        Routines.RunDue();
        DelayedCalls.RunDue();
        Tweens.Run();
        s_late.Run();
        Ui.UiLoop.EndTick();
        Routines.RunEndOfFrame();
        DestroyDying();
        Scenes.SwitchIfAsked();
        s_physics.Compact();
        s_update.Compact();
        s_late.Compact();
        s_display.Compact();
    }

    /// <summary>Prepares the next picture: advances pointer, hover, scrolling and interface tweens by real seconds.</summary>
    public static void Display(float seconds, float blend)
    {
        DisplayDelta = seconds;
        Blend = Math.Clamp(blend, 0, 1);
        IsDisplaying = true;
        Ui.UiLoop.BeginDisplay(seconds);
        s_display.Run();
        Ui.UiLoop.EndDisplay();
        IsDisplaying = false;
        AudioMixer.Main.Update(seconds);
        Picture++;
    }

    /// <summary>A whole frame without a window.</summary>
    public static void Frame(float seconds = 0.04f)
    {
        Display(seconds, 1);
        Tick(seconds);
    }

    /// <summary>Runs frames until the condition holds. Returns false when the given game seconds ran out first.</summary>
    public static bool RunUntil(Func<bool> holds, float mostSeconds = 10, float step = 0.04f)
    {
        for (float t = 0; t <= mostSeconds; t += step)
        {
            if (holds())
                return true;
            Frame(step);
        }
        return holds();
    }

    /// <summary>An empty world with its clocks at zero, as at process start.</summary>
    public static void Reset()
    {
        for (var i = s_roots.Count - 1; i >= 0; i--)
            if (i < s_roots.Count)
                s_roots[i].DestroyNow();
        s_roots.Clear();
        s_physics.Clear();
        s_update.Clear();
        s_late.Clear();
        s_display.Clear();
        s_fresh.Clear();
        s_dyingNodes.Clear();
        s_dyingComponents.Clear();
        s_physicsTime = 0;
        WantsToQuit = false;
        (s_isHurried, IsPaused, HasFocus) = (false, false, true);
        Paused = null;
        Focused = null;
        Quitting = null;
        Blend = 1;
        Routines.Clear();
        DelayedCalls.Clear();
        Tweens.Clear();
        Ui.UiLoop.Clear();
        Physics.Clear();
        Scenes.Clear();
        Screen.Clear();
        Bus.Clear();
        GameTime.Reset();
        AudioMixer.Main.Reset();
    }

    /// <summary>Finds an object by name or path: first among the roots, then below active roots, then below inactive ones.</summary>
    public static Node? Find(string path)
    {
        var cut = path.IndexOf('/');
        var first = cut < 0 ? path : path[..cut];
        foreach (var root in s_roots)
            if (root.Name == first)
                return cut < 0 ? root : root.Find(path[(cut + 1)..]);
        foreach (var root in s_roots)
            if (root.IsActive && root.Find(path) is { } found)
                return found;
        foreach (var root in s_roots)
            if (!root.IsActive && root.Find(path) is { } found)
                return found;
        return null;
    }

    /// <summary>The first live component of the kind in any scene.</summary>
    public static T? FindFirst<T>(bool inactiveToo = false) where T : class
    {
        foreach (var root in s_roots)
            if (root.GetBelow<T>(inactiveToo) is { } found)
                return found;
        return null;
    }

    public static List<T> FindAll<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in s_roots)
            root.GetAllBelow(found, inactiveToo);
        return found;
    }

    internal static void AddRoot(Node node) => s_roots.Add(node);
    internal static void RemoveRoot(Node node) => s_roots.Remove(node);

    internal static void DestroyLater(Node node)
    {
        if (!node.IsDestroyed)
            s_dyingNodes.Add(node);
    }

    internal static void DestroyLater(Component component)
    {
        if (!component.IsDestroyed)
            s_dyingComponents.Add(component);
    }

    internal static void Register(Component component, HookPlan plan)
    {
        if (!component.Started)
            s_fresh.Add(component);
        if ((plan.Hooks & Hook.Physics) != 0)
            s_physics.Add(component, plan.Order);
        if ((plan.Hooks & Hook.Update) != 0)
            s_update.Add(component, plan.Order);
        if ((plan.Hooks & Hook.Late) != 0)
            s_late.Add(component, plan.Order);
        if ((plan.Hooks & Hook.Display) != 0)
            s_display.Add(component, plan.Order);
    }

    internal static void Unregister(Component component, HookPlan plan)
    {
        if ((plan.Hooks & Hook.Physics) != 0)
            s_physics.Remove(component, plan.Order);
        if ((plan.Hooks & Hook.Update) != 0)
            s_update.Remove(component, plan.Order);
        if ((plan.Hooks & Hook.Late) != 0)
            s_late.Remove(component, plan.Order);
        if ((plan.Hooks & Hook.Display) != 0)
            s_display.Remove(component, plan.Order);
    }

    internal static List<Component> Borrow() => s_lists.TryPop(out var list) ? list : [];

    internal static void GiveBack(List<Component> list)
    {
        list.Clear();
        s_lists.Push(list);
    }

    private static void StartFresh()
    {
        for (var i = 0; i < s_fresh.Count; i++)
            s_fresh[i].CallStart();
        s_fresh.Clear();
    }

    private static void DestroyDying()
    {
        for (var i = 0; i < s_dyingComponents.Count; i++)
        {
            var component = s_dyingComponents[i];
            if (component.IsDestroyed)
                continue;
            component.CallDestroy();
            component.Node.Remove(component);
        }
        s_dyingComponents.Clear();
        for (var i = 0; i < s_dyingNodes.Count; i++)
            s_dyingNodes[i].DestroyNow();
        s_dyingNodes.Clear();
    }

    private static void Guard(string what, Action call)
    {
        try
        { call(); }
        catch (Exception e) { Log.Error(what, e); }
    }
}
