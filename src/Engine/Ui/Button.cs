namespace OVMod.Engine.Ui;

public enum ButtonState { Normal, Hover, Pressed, Disabled }

/// <summary>
/// A button. While the component is off (<see cref="Component.Enabled"/>), it is shown as disabled. In each state its target
/// can have another sprite or colour; <see cref="StateStyle"/> does the same for texts and icons on the button.
/// </summary>
public class Button : Component, IPressable, IClickable, IHoverable
{
    private const float HoverSeconds = 0.08f, ReleaseSeconds = 0.12f;

    private bool m_hovered, m_wasPressed;
    private Color m_normal;
    private string m_normalSprite = "";

    /// <summary>The button whose click handlers are running.</summary>
    public static Button? Current { get; private set; }

    public Handlers Click { get; } = new();

    /// <summary>The widget that shows the state. By default the one on this object, or else the first sprite below.</summary>
    public Widget? Target { get; set; }

    /// <summary>
    /// True when a press pays, sells, gives away, enlists, leaves or deletes, without a further question. Such a button waits
    /// until the player has read it; see <see cref="Reading"/>.
    /// </summary>
    public bool Costs { get; set; }

    /// <summary>The target's colour in this state; null keeps its own.</summary>
    public Color? HoverColor { get; set; }
    /// <inheritdoc cref="HoverColor"/>
    public Color? PressedColor { get; set; }
    /// <inheritdoc cref="HoverColor"/>
    public Color? DisabledColor { get; set; }

    /// <summary>The target's sprite in this state; empty keeps its own.</summary>
    public string HoverSprite { get; set; } = "";
    /// <inheritdoc cref="HoverSprite"/>
    public string PressedSprite { get; set; } = "";
    /// <inheritdoc cref="HoverSprite"/>
    public string DisabledSprite { get; set; } = "";

    public ButtonState State { get; private set; }

    /// <summary>True while the button is held down, for controls that act all that time.</summary>
    public bool IsHeld { get; private set; }

    /// <summary>True once after each press, also after one that was over before anybody looked.</summary>
    public bool TakePress()
    {
        var wasPressed = m_wasPressed;
        m_wasPressed = false;
        return wasPressed;
    }

    /// <summary>Raised with the new state and the seconds that its transition shall take.</summary>
    public event Action<ButtonState, float>? StateChanged;

    /// <summary>The target's sprite while the button is neither hovered nor pressed.</summary>
    public string NormalSprite
    {
        get => m_normalSprite;
        set
        {
            m_normalSprite = value;
            Show(State, 0);
        }
    }

    /// <summary>Runs the click handlers, as a press by the player does.</summary>
    public void Invoke()
    {
        var before = Current;
        Current = this;
        try
        {
            Click.Call(Node);
        }
        finally
        {
            Current = before;
        }
    }

    protected override void OnCreate()
    {
        Target ??= Node.Get<Widget>() is { } own and not UiPanel ? own : Node.GetBelow<Sprite>(true);
        if (Target != null)
            m_normal = Target.Color;
        if (Target is Sprite sprite)
        {
            if (m_normalSprite.Length > 0)
                sprite.Name = m_normalSprite; // set by code while the button was still hidden
            else
                m_normalSprite = sprite.Name;
        }
        Node.GetOrAdd<TouchBox>();
        if (!Enabled)
            Change(ButtonState.Disabled, 0);
    }

    protected override void OnEnable() => Change(m_hovered ? ButtonState.Hover : ButtonState.Normal, 0);

    protected override void OnDisable()
    {
        IsHeld = m_wasPressed = false;
        if (!Node.IsActive)
            m_hovered = false;
        Change(Enabled ? ButtonState.Normal : ButtonState.Disabled, 0);
    }

    protected override void OnSwitchedHidden() => Change(Enabled ? ButtonState.Normal : ButtonState.Disabled, 0);

    void IPressable.OnPress(bool down)
    {
        IsHeld = down && IsRunning;
        m_wasPressed |= IsHeld;
        if (!IsRunning)
            return;
        if (down)
            Change(ButtonState.Pressed, 0);
        else
            Change(m_hovered ? ButtonState.Hover : ButtonState.Normal, ReleaseSeconds);
    }

    void IHoverable.OnHover(bool over)
    {
        m_hovered = over;
        if (!IsRunning)
            return;
        if (IsHeld)
            Change(over ? ButtonState.Pressed : ButtonState.Normal, HoverSeconds);
        else
            Change(over ? ButtonState.Hover : ButtonState.Normal, HoverSeconds);
    }

    void IClickable.OnClick()
    {
        if (IsRunning)
            Invoke();
    }

    private void Change(ButtonState state, float seconds)
    {
        if (state == State)
            return;
        State = state;
        Show(state, seconds);
        StateChanged?.Invoke(state, seconds);
    }

    private void Show(ButtonState state, float seconds)
    {
        if (!Target.Alive())
            return;
        var color = state switch { ButtonState.Hover => HoverColor, ButtonState.Pressed => PressedColor, ButtonState.Disabled => DisabledColor, _ => null };
        if (HoverColor != null || PressedColor != null || DisabledColor != null || seconds == 0)
            Fades.ColorTo(Target, color ?? m_normal, seconds);
        if (Target is not Sprite sprite)
            return;
        var name = state switch { ButtonState.Hover => HoverSprite, ButtonState.Pressed => PressedSprite, ButtonState.Disabled => DisabledSprite, _ => "" };
        sprite.FadeTo(name.Length > 0 ? name : m_normalSprite, seconds);
    }
}
