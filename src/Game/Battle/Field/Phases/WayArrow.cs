using OVMod.Entity;

namespace OVMod.Field;

/// <summary>
/// An arrow at the ring of the player's unit. It points where the phase goes on: to the gate, the device, the ambush or the
/// enemies, while none of them is near.
/// </summary>
[Order(Orders.CameraAnchors)]
public sealed class WayArrow : Component
{
    private const float FromUnit = 1.25f, Height = 0.06f, LeastWay = 3.5f, FightRange = 13, TurnSpeed = 8, SwingSize = 0.08f, SwingSpeed = 5;

    /// <summary>The arrow itself, which this component shows and hides.</summary>
    public Node? m_arrow;

    protected override void OnLateUpdate()
    {
        if (!m_arrow.Alive())
            return;
        var way = FindWay(out var from);
        var wasShown = m_arrow.ActiveSelf;
        m_arrow.SetActive(way != Vector3.Zero);
        if (way == Vector3.Zero)
            return;
        var turn = Angles.Looking(way, Vector3.UnitY);
        Node.WorldRotation = wasShown ? Quaternion.Slerp(Node.WorldRotation, turn, Math.Min(1, GameTime.Delta * TurnSpeed)) : turn;
        var swing = SwingSize * MathF.Sin((float)GameTime.Now * SwingSpeed);
        Node.WorldPosition = from + new Vector3(0, Height, 0) + Node.Forward * (FromUnit + swing);
        if (!wasShown)
            Node.Jump();
    }

    /// <summary>The way on the ground to the unit's destination; zero while there is nothing to show.</summary>
    private static Vector3 FindWay(out Vector3 from)
    {
        from = default;
        if (Scene.Play.Instance.OrNull() is not { IsPlaying: true, IsPhasePlaying: true, Participant: { ControlType: not ControlType.AI } side }
            || side.GetActivatedCharacterEntity().OrNull() is not { IsSetDestination: true } unit
            || unit.Target is { } target && unit.CalculateDistanceToTarget(target) < FightRange)
            return default;
        from = unit.Node.WorldPosition;
        var way = (unit.Destination - from) with { Y = 0 };
        return way.LengthSquared() < LeastWay * LeastWay || unit.FindNearestEnemyList(FightRange) is not null ? default : way;
    }
}
