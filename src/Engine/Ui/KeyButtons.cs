namespace OVMod.Engine.Ui;

internal static class KeyButtons
{
    /// <summary>How long a tap is remembered that no button took. A boss's entrance is a little shorter.</summary>
    private const double TapSeconds = 5;

    private static readonly List<HotKey> s_all = [], s_held = [];

    /// <summary>The keys that were tapped in vain, with the game's time until which each is remembered.</summary>
    private static readonly Dictionary<Key, double> s_tapped = [];

    public static void Add(HotKey key) => s_all.Add(key);

    public static void Remove(HotKey key)
    {
        s_all.Remove(key);
        if (s_held.Remove(key))
            Pointer.TellPress(key.Node, false);
    }

    public static void Press(Key key)
    {
        if (Find(key) is { } hotKey)
        {
            s_tapped.Remove(key);
            if (hotKey.Waits || Reading.Takes(key, hotKey.Node))
                Press(hotKey);
        }
        else if (!Pointer.MouseOn && s_all.FindLast(other => other.Key == key && other.IsOffered) is { Waits: false } late)
        {
            if (Reading.Takes(key, late.Node) && !Reading.IsHasty(key))
                LateClicks.Add(Reading.Offer.Of(late.Node));
        }
        else if (GameTime.Scale > 0) // a press in the pause is not meant for the battle
        {
            s_tapped[key] = GameTime.Now + TapSeconds;
        }
    }

    /// <summary>The control that a key would press now.</summary>
    public static HotKey? Find(Key key)
    {
        for (var i = s_all.Count - 1; i >= 0; i--)
            if (s_all[i].Key == key && !s_held.Contains(s_all[i]) && s_all[i].IsReachable)
                return s_all[i];
        return null;
    }

    /// <summary>
    /// Presses a control that waits for a key, if it is down or was tapped just now, and nothing covers it any more. Keys that
    /// were tapped come in their order, one in each frame.
    /// </summary>
    public static void PressWaiting()
    {
        HotKey? first = null;
        for (var i = s_all.Count - 1; i >= 0; i--)
            if (s_all[i] is { Waits: true } hotKey && !IsHeld(hotKey.Key) && IsWanted(hotKey.Key) && hotKey.IsReachable && (first is null || TapOf(hotKey) < TapOf(first)))
                first = hotKey;
        if (first is null)
            return;
        s_tapped.Remove(first.Key);
        Press(first);
        if (!Keyboard.IsHeld(first.Key))
            Release(first.Key);
    }

    private static double TapOf(HotKey hotKey) => s_tapped.GetValueOrDefault(hotKey.Key, double.MaxValue);

    /// <summary>Whether a key is still down or was tapped in vain. One that has just been let go has had its effect.</summary>
    private static bool IsWanted(Key key) => Keyboard.IsDown(key) && Keyboard.IsHeld(key) || s_tapped.GetValueOrDefault(key) > GameTime.Now;

    private static void Press(HotKey key)
    {
        s_held.Add(key);
        Pointer.TellPress(key.Node, true);
        if (key.IsQuick)
            Pointer.TellClick(key.Node);
    }

    private static bool IsHeld(Key key)
    {
        foreach (var held in s_held)
            if (held.Key == key)
                return true;
        return false;
    }

    public static void Release(Key key)
    {
        for (var i = s_held.Count - 1; i >= 0; i--)
        {
            if (i >= s_held.Count || s_held[i].Key != key)
                continue;
            var released = s_held[i];
            s_held.RemoveAt(i);
            Pointer.TellPress(released.Node, false);
            if (released.Alive() && !released.IsQuick && released.IsRunning && released.IsReachable) // a box may have covered it since the press
                Pointer.TellClick(released.Node);
        }
    }

    public static void ForgetTaps() => s_tapped.Clear();

    public static void Clear()
    {
        s_all.Clear();
        s_held.Clear();
        s_tapped.Clear();
    }
}
