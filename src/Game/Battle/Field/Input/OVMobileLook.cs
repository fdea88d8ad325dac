using OVMod.Engine.Ui;

/// <summary>Turns its object as the device is tilted.</summary>
public sealed class OVMobileLook : Component
{
    /// <summary>Degrees a second at a tilt of 1 g.</summary>
    public float m_sensitivity = 1;

    protected override void OnUpdate()
    {
        var turn = InputAxes.Acceleration * (m_sensitivity * GameTime.Delta);
        Node.Rotation *= Angles.FromEuler(turn.Y, 0, 0) * Angles.FromEuler(0, turn.X, 0);
    }
}
