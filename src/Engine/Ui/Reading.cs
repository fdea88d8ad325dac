namespace OVMod.Engine.Ui;

/// <summary>
/// Decides which presses count. A key or a click reaches a control only when the player has had time to read what it does:
/// the control has been in sight, and uncovered, for a moment. Presses that follow each other quickly are one run, and a
/// run counts only for what could be read when it began.
/// </summary>
internal static class Reading
{
    /// <summary>Seconds until something new has been read.</summary>
    public const double Seconds = 0.45;

    /// <summary>The longest pause between two presses of one run. Who presses more slowly than this looks at what comes.</summary>
    public const double RunPause = 0.35;

    /// <summary>A control that is covered for no longer than this, as by a quick answer of the server, is still the one that the player knows.</summary>
    private const double Blink = 0.25;

    /// <summary>For each key, when its run of presses began and when its last press was.</summary>
    private static readonly (double Began, double Last)[] s_runs = new (double, double)[Keyboard.KeyCount];

    /// <summary>Since when the scene has not been covered, and when it was seen last.</summary>
    private static double s_sceneSince, s_sceneSeen;

    /// <summary>Seconds for which pictures were shown. A long load counts as one picture.</summary>
    public static double Now { get; private set; }

    /// <summary>When any key was pressed last.</summary>
    public static double LastKeyAt { get; private set; }

    /// <summary>Notes what is in reach before the next picture.</summary>
    public static void Step(float seconds)
    {
        Now += Math.Min(seconds, GameTime.LongestStep);
        if (Pointer.MouseOn && Picker.VisitReachable(static box => Note(ref box.ReachableSince, ref box.ReachableAt)))
            Note(ref s_sceneSince, ref s_sceneSeen);
    }

    private static void Note(ref double since, ref double last)
    {
        if (Now - last > Blink)
            since = Now;
        last = Now;
    }

    /// <summary>Whether a press counts for an object whose run began at that time.</summary>
    public static bool Covers(Node target, double began)
    {
        var (since, last) = (target.Get<TouchBox>() ?? target.GetBelow<TouchBox>()) is { } box && target.GetAbove<UiRoot>() != null ? (box.ReachableSince, box.ReachableAt) : (s_sceneSince, s_sceneSeen);
        return Now - last <= Blink && began - since >= Seconds - 0.001;
    }

    /// <summary>Makes an object new, because a press of it now does something else.</summary>
    public static void Renew(Node? target)
    {
        if (target.OrNull()?.Get<TouchBox>() is { } box)
            box.ReachableSince = Now;
    }

    public static void NotePress(Key key)
    {
        ref var run = ref s_runs[(int)key];
        run = (Now - run.Last > RunPause ? Now : run.Began, Now);
        LastKeyAt = Now;
    }

    /// <summary>When the run of a key's last press began.</summary>
    public static double BeganOf(Key key) => s_runs[(int)key].Began;

    /// <summary>Whether the last press of a key counts for an object.</summary>
    public static bool Covers(Node target, Key key) => Covers(target, BeganOf(key));

    public static void Clear()
    {
        Array.Fill(s_runs, (double.NegativeInfinity, double.NegativeInfinity));
        (Now, LastKeyAt, s_sceneSince, s_sceneSeen) = (0, 0, 0, double.NegativeInfinity);
    }
}
