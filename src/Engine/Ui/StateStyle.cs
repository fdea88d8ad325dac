namespace OVMod.Engine.Ui;

/// <summary>Colours a text or an icon by the state of the button that it stands on.</summary>
public sealed class StateStyle : Component
{
    private Widget? m_widget;
    private Button? m_button;
    private Color m_normal;
    private bool m_isDown;

    public Color? Hover { get; set; }
    public Color? Pressed { get; set; }
    public Color? Disabled { get; set; }

    /// <summary>Units by which it sinks while the button is pressed.</summary>
    public float Drop { get; set; } = 1;

    /// <summary>The colour while the button is neither hovered nor pressed.</summary>
    public Color Normal
    {
        get => m_button == null && Node.Get<Widget>() is { } widget ? widget.Color : m_normal;
        set
        {
            m_normal = value;
            if (m_button != null)
                Show(m_button.State, 0);
            else if (Node.Get<Widget>() is { } widget)
                widget.Color = value;
        }
    }

    protected override void OnCreate()
    {
        m_widget = Node.Get<Widget>();
        m_button = Node.GetAbove<Button>();
        if (m_widget == null || m_button == null)
            return;
        m_normal = m_widget.Color;
        m_button.StateChanged += Show;
        if (m_button.State != ButtonState.Normal)
            Show(m_button.State, 0);
    }

    protected override void OnDestroy()
    {
        if (m_button != null)
            m_button.StateChanged -= Show;
    }

    private void Show(ButtonState state, float seconds)
    {
        if (!m_widget.Alive())
            return;
        Fades.ColorTo(m_widget, state switch { ButtonState.Hover => Hover, ButtonState.Pressed => Pressed, ButtonState.Disabled => Disabled, _ => null } ?? m_normal, seconds);
        var down = state == ButtonState.Pressed;
        if (down == m_isDown)
            return;
        m_isDown = down;
        Node.Position += new Vector3(0, down ? -Drop : Drop, 0);
    }
}
