namespace OVMod.Engine.Ui;

internal static class KeyButtons
{
    private static readonly List<HotKey> s_all = [], s_held = [];

    public static void Add(HotKey key) => s_all.Add(key);

    public static void Remove(HotKey key)
    {
        s_all.Remove(key);
        if (s_held.Remove(key))
            Pointer.TellPress(key.Node, false);
    }

    public static void Press(Key key)
    {
        if (Find(key) is { } hotKey && (hotKey.Waits || hotKey.IsQuick || Reading.Takes(key, hotKey.Node)))
            Press(hotKey);
    }

    /// <summary>The control that a key would press now. Of those with one name, as in the rows of a list, it is the uppermost.</summary>
    public static HotKey? Find(Key key)
    {
        var found = s_all.FindAll(other => other.Key == key && !s_held.Contains(other) && other.IsReachable);
        return found.FindAll(other => other.Node.Name == found[^1].Node.Name).MaxBy(static other => Pointer.PixelOf(other.Node).Y);
    }

    /// <summary>Presses a control that waits for a key which is still down, once nothing covers it any more.</summary>
    public static void PressWaiting()
    {
        if (s_all.FindLast(static key => key.Waits && Keyboard.IsDown(key.Key) && Keyboard.IsHeld(key.Key) && !IsHeld(key.Key) && key.IsReachable) is { } first)
            Press(first);
    }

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

    public static void Clear()
    {
        s_all.Clear();
        s_held.Clear();
    }
}
