namespace OVMod.Engine.Ui;

/// <summary>Colours a text or an icon by the state of the button that it stands on.</summary>
public sealed class StateStyle : Component
{
    private Widget? _widget;
    private Button? _button;
    private Color _normal;
    private bool _isDown;

    public Color? Hover { get; set; }
    public Color? Pressed { get; set; }
    public Color? Disabled { get; set; }

    /// <summary>Units by which it sinks while the button is pressed.</summary>
    public float Drop { get; set; } = 1;

    /// <summary>The colour when nothing happens.</summary>
    public Color Normal
    {
        get => _normal;
        set
        {
            _normal = value;
            if (_button != null) Show(_button.State, 0);
        }
    }

    protected override void OnCreate()
    {
        _widget = Node.Get<Widget>();
        _button = Node.GetAbove<Button>();
        if (_widget == null || _button == null) return;
        _normal = _widget.Color;
        _button.StateChanged += Show;
        if (_button.State != ButtonState.Normal) Show(_button.State, 0);
    }

    protected override void OnDestroy()
    {
        if (_button != null) _button.StateChanged -= Show;
    }

    private void Show(ButtonState state, float seconds)
    {
        if (!_widget.Alive()) return;
        Fades.ColorTo(_widget, state switch { ButtonState.Hover => Hover, ButtonState.Pressed => Pressed, ButtonState.Disabled => Disabled, _ => null } ?? _normal, seconds);
        bool down = state == ButtonState.Pressed;
        if (down == _isDown) return;
        _isDown = down;
        Node.Position += new Vector3(0, down ? -Drop : Drop, 0);
    }
}
