namespace OVMod.Engine.Ui;

/// <summary>
/// A switch that is on or off. It reports its state once in its first tick, and after that each change, even one by code.
/// Toggles of one group (any number but 0) switch each other off.
/// </summary>
public class Toggle : Component, IClickable
{
    private const float FadeSeconds = 0.12f;

    private static readonly List<Toggle> s_all = [];
    private bool m_value, m_reported;

    /// <summary>The toggle whose change handlers are running.</summary>
    public static Toggle? Current { get; private set; }

    /// <summary>Runs on both changes; <see cref="Current"/> tells which toggle it was.</summary>
    public Handlers Change { get; } = new();

    public int Group { get; set; }

    /// <summary>Lets a press switch off the last one of a group.</summary>
    public bool AllowNone { get; set; }

    /// <summary>True while the change handlers run for a click on this toggle, false for changes made by code or by its group.</summary>
    public bool IsClicked { get; private set; }

    /// <summary>False until its first tick. Changes before that only set up its first state.</summary>
    public bool HasReported => m_reported;

    /// <summary>Shown while on.</summary>
    public Widget? OnWidget { get; set; }

    /// <summary>Shown while off.</summary>
    public Widget? OffWidget { get; set; }

    public bool Value
    {
        get => m_value;
        set => Set(value);
    }

    /// <summary>Changes the state. With quietly, no handlers run: for lists that fill their rows anew.</summary>
    public void Set(bool value, bool quietly = false)
    {
        if (m_value == value)
            return;
        if (value && IsRunning)
            SwitchOffOthers(quietly);
        m_value = value;
        Show(quietly || !m_reported ? 0 : FadeSeconds);
        if (!quietly && m_reported)
            Report();
    }

    private void SwitchOffOthers(bool quietly)
    {
        if (Group == 0)
            return;
        var screen = ScreenOf(Node);
        for (var i = s_all.Count - 1; i >= 0; i--)
            if (i < s_all.Count && s_all[i] != this && s_all[i].Group == Group && ScreenOf(s_all[i].Node) == screen)
                s_all[i].Set(false, quietly);
    }

    /// <summary>
    /// The screen that holds an object. Toggles on two open screens do not affect each other, even if their groups have the
    /// same number.
    /// </summary>
    private static Node ScreenOf(Node node)
    {
        while (node.Parent is { } parent && parent.Get<UiRoot>() == null)
            node = parent;
        return node;
    }

    private void Report()
    {
        var before = Current;
        Current = this;
        try
        { Change.Call(Node); }
        finally { Current = before; }
    }

    protected override void OnCreate()
    {
        Node.GetOrAdd<TouchBox>();
        Show(0);
    }

    protected override void OnEnable()
    {
        s_all.Add(this);
        if (m_value)
            SwitchOffOthers(!m_reported);
    }

    protected override void OnDisable() => s_all.Remove(this);

    protected override void OnStart()
    {
        m_reported = true;
        Report();
    }

    void IClickable.OnClick()
    {
        if (Node.Get<Button>() is { Enabled: false } || Pointer.IsDoubled) // a double click chooses, and does not take it back
            return;
        var on = !m_value;
        if (!on && Group != 0 && !AllowNone)
            return;
        IsClicked = true;
        Set(on);
        IsClicked = false;
    }

    private void Show(float seconds)
    {
        if (OnWidget.Alive())
            Fades.AlphaTo(OnWidget, m_value ? 1 : 0, seconds);
        if (OffWidget.Alive())
            Fades.AlphaTo(OffWidget, m_value ? 0 : 1, seconds);
    }
}
