using OVMod.Engine.Navigation;
using OVMod.Entity;

namespace OVMod.Field;

/// <summary>
/// An arrow at the ring of the player's unit. It shows the way, round corners, to the next step of the phase, while no enemy is near.
/// </summary>
[Order(Orders.CameraAnchors)]
public sealed class WayArrow : Component
{
    private const float FromUnit = 1.25f, BehindUnit = 4.2f, HiddenFrom = 0.55f, HiddenAt = 0.85f, Height = 0.06f, LeastWay = 0.4f, LeastTurn = 0.35f, PlanSeconds = 0.2f, TurnSpeed = 8, SwingSize = 0.08f, SwingSpeed = 5;

    /// <summary>The arrow itself, which this component shows and hides.</summary>
    public Node? m_arrow;

    private readonly List<Vector3> m_corners = [];
    private float m_planAge;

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
        Node.WorldPosition = from + new Vector3(0, Height, 0) + Node.Forward * (Math.Clamp(way.Length(), FromUnit, Reach(Node.Forward)) + swing);
        if (!wasShown)
            Node.Jump();
    }

    /// <summary>The greatest distance of the arrow from the unit: more when it points away from the camera, where the unit would hide it.</summary>
    private static float Reach(Vector3 way)
    {
        var view = (Scene.Scene.CurInstance.OrNull()?.m_mainCamera.OrNull()?.Node.Forward ?? default) with { Y = 0 };
        var away = Vector3.Dot(way, view) / Math.Max(view.Length(), 0.01f);
        return float.Lerp(FromUnit, BehindUnit, Math.Clamp((away - HiddenFrom) / (HiddenAt - HiddenFrom), 0, 1));
    }

    /// <summary>The way on the ground to the next corner before the next step; zero while there is nothing to show.</summary>
    private Vector3 FindWay(out Vector3 from)
    {
        from = default;
        m_planAge += GameTime.Delta;
        if (Phase.PlayersStep is not { Kind: not StepKind.None, Place: var goal }
            || Scene.Play.Instance!.Participant is not { ControlType: not ControlType.AI } side
            || side.GetActivatedCharacterEntity().OrNull() is not { } unit
            || unit.Target is { } target && unit.CalculateDistanceToTarget(target) < Actor.FightRange)
            return default;
        from = unit.Node.WorldPosition;
        if (FlatWay(from, goal).LengthSquared() < LeastWay * LeastWay || unit.FindNearestEnemyList(Actor.FightRange) is not null)
            return default;
        if (m_planAge > PlanSeconds)
        {
            m_planAge = 0;
            if (NavArea.Current?.FindPath(from, goal, m_corners) != true)
                m_corners.Clear();
        }
        for (var i = 0; i < m_corners.Count - 1; i++)
            if (FlatWay(from, m_corners[i]) is var way && way.LengthSquared() > LeastTurn * LeastTurn)
                return way;
        return FlatWay(from, goal);
    }

    private static Vector3 FlatWay(Vector3 from, Vector3 to) => (to - from) with { Y = 0 };
}
