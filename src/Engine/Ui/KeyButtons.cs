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
        for (var i = s_all.Count - 1; i >= 0; i--)
        {
            if (s_all[i].Key != key || s_held.Contains(s_all[i]) || !s_all[i].IsReachable)
                continue;
            var pressed = s_all[i];
            s_held.Add(pressed);
            Pointer.TellPress(pressed.Node, true);
            return;
        }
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
            if (released.Alive() && released.IsRunning)
                Pointer.TellClick(released.Node);
        }
    }

    public static void Clear()
    {
        s_all.Clear();
        s_held.Clear();
    }
}
