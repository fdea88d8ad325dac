using OVMod.Engine.Templates;

namespace OVMod.Engine.Ui;

/// <summary>Presses the control on its object by a key, as long as nothing covers it. Locks and refusals stay with the control.</summary>
[ImpliedBy("key")]
public sealed class HotKey : Component
{
    public Key Key
    {
        get;
        set
        {
            field = value;
            if (Cap.Alive()) Cap.Text = value.Cap();
        }
    }

    /// <summary>Shows the key's name.</summary>
    public Label? Cap
    {
        get;
        set
        {
            field = value;
            if (value.Alive()) value.Text = Key.Cap();
        }
    }

    protected override void OnEnable() => KeyButtons.Add(this);
    protected override void OnDisable() => KeyButtons.Remove(this);

    internal bool IsReachable
    {
        get
        {
            if (!Pointer.MouseOn) return false;
            for (Node? met = Picker.PickWidget(Pointer.PixelOf(Node)); met != null; met = met.Parent)
                if (met == Node) return true;
            return false;
        }
    }
}

internal static class KeyButtons
{
    private static readonly List<HotKey> s_all = [], s_held = [];

    public static void Add(HotKey key) => s_all.Add(key);

    public static void Remove(HotKey key)
    {
        s_all.Remove(key);
        if (s_held.Remove(key)) Pointer.TellPress(key.Node, false);
    }

    /// <summary>True when a control has taken it.</summary>
    public static bool Press(Key key)
    {
        for (int i = s_all.Count - 1; i >= 0; i--)
        {
            if (s_all[i].Key != key || s_held.Contains(s_all[i]) || !s_all[i].IsReachable) continue;
            HotKey pressed = s_all[i];
            s_held.Add(pressed);
            Pointer.TellPress(pressed.Node, true);
            return true;
        }
        return false;
    }

    public static void Release(Key key)
    {
        for (int i = s_held.Count - 1; i >= 0; i--)
        {
            if (i >= s_held.Count || s_held[i].Key != key) continue;
            HotKey released = s_held[i];
            s_held.RemoveAt(i);
            Pointer.TellPress(released.Node, false);
            if (released.Alive() && released.IsRunning) Pointer.TellClick(released.Node);
        }
    }

    public static void Clear()
    {
        s_all.Clear();
        s_held.Clear();
    }
}
