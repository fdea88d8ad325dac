using OVMod.Engine.Ui;

/// <summary>Says where the player wants to go: right and ahead, each from -1 to 1.</summary>
public abstract class OVVirtualPadBase : Component
{
    public abstract bool IsDragging { get; }

    public abstract float AxisX { get; }

    public abstract float AxisY { get; }

    /// <summary>0 is right, a quarter turn is ahead.</summary>
    public float Radians => MathF.Atan2(AxisY, AxisX);

    public float Degrees => Radians * Angles.ToDegrees;
}

/// <summary>A stick under a finger, or four keys.</summary>
public sealed class OVVirtualPad : OVVirtualPadBase, IPressable, IDraggable
{
    /// <summary>Shows where the stick stands.</summary>
    public Widget? m_knob;

    /// <summary>Pixels from the middle to the edge.</summary>
    public float m_radius = 46;

    private Vector2 m_way, m_axes;

    public override bool IsDragging => m_axes != Vector2.Zero;

    public override float AxisX => m_axes.X;

    public override float AxisY => m_axes.Y;

    public void OnPress(bool down) => m_way = Vector2.Zero;

    public void OnDrag(Vector2 by) => m_way += by;

    public void OnDragEnd() => m_way = Vector2.Zero;

    protected override void OnDisable() => m_way = m_axes = Vector2.Zero;

    protected override void OnUpdate()
    {
        m_axes = m_way / m_radius;
        if (Keyboard.Focused is null)
            m_axes += new Vector2(Axis(Key.D, Key.Right) - Axis(Key.A, Key.Left), Axis(Key.W, Key.Up) - Axis(Key.S, Key.Down));
        if (m_axes.LengthSquared() > 1)
            m_axes = Vector2.Normalize(m_axes);
        if (m_knob.Alive())
            m_knob.Node.Position = new Vector3(m_axes * m_radius, 0);
    }

    private static float Axis(Key one, Key other) => Keyboard.IsDown(one) || Keyboard.IsDown(other) ? 1 : 0;
}
