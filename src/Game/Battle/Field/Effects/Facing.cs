using OVMod.Engine.Rendering;

/// <summary>Gives its object the camera's rotation.</summary>
public sealed class Billboard : Component
{
    /// <summary>Turns to the camera only once, not in every frame.</summary>
    public bool m_oneTime = true;

    private Camera? m_camera;

    protected override void OnUpdate()
    {
        m_camera = m_camera.OrNull() ?? Loop.FindFirst<Camera>();
        if (m_camera is null)
            return;
        Node.WorldRotation = m_camera.Node.WorldRotation;
        if (m_oneTime)
            Enabled = false;
    }
}

/// <summary>Keeps its object's rotation opposite to its parent's.</summary>
public sealed class InverseRotation : Component
{
    protected override void OnUpdate()
    {
        if (Node.Parent is { } parent)
            Node.Rotation = Angles.FromEuler(-Angles.ToEuler(parent.WorldRotation));
    }
}

/// <summary>Sways its object to and fro.</summary>
public sealed class SinusWiggle : Component
{
    public bool animate = true;
    public float multiplier = 5, timeFactor = 0.5f;

    protected override void OnUpdate()
    {
        if (animate)
            Node.WorldRotation = Angles.FromEuler(0, MathF.Sin((float)(GameTime.Now * timeFactor % MathF.Tau)) * multiplier, 0);
    }
}
