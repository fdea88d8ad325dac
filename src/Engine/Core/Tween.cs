/*
 * Animates one node from a start to a target value as a component on that node. The public
 * starters go through Begin, which ends a running tween of the same kind, stores both ends and
 * adds the new one. Being enabled or disabled enters it in Tweens or takes it out. Each Step adds
 * the elapsed time, turns it into a share through the curve and lets Apply write the result; the
 * last one ends the tween and then calls Finished.
 */
namespace OVMod.Engine;

public enum TweenKind { Move, Scale, Rotate, Value }

/// <summary>
/// Moves, scales or turns its object, or reports a running value, over game time. A new tween of the same kind on the
/// same object replaces the old one. It is a component, so it can be found, switched off and removed in flight.
/// </summary>
public sealed class Tween : Component
{
    /// <summary>
    /// A Value tween keeps its plain numbers here too, repeated in all three components; Rotate
    /// uses the quaternions instead.
    /// </summary>
    private Vector3 m_from, m_to;
    private Quaternion m_turnFrom, m_turnTo;
    private bool m_world;
    /// <summary>
    /// Seconds since the movement began; negative while the delay runs.
    /// </summary>
    private float m_time;
    private Func<float, float> m_curve = Curves.Default;
    private Action<float>? m_report;

    public TweenKind Kind { get; private set; }
    public float Duration { get; private set; }
    public Action? Finished { get; set; }

    /// <summary>Runs on real time, also in a pause.</summary>
    public bool RealTime { get; set; }

    /// <summary>
    /// The start is read now and not after the delay, so a node that is moved during the delay
    /// jumps back to it when the movement begins.
    /// </summary>
    public static Tween MoveTo(Node node, Vector3 to, float seconds, string? curve = null, float delay = 0, bool world = false) =>
        Begin(node, TweenKind.Move, seconds, curve, delay, world, world ? node.WorldPosition : node.Position, to);

    /// <summary>Moves by an offset in the parent's space.</summary>
    public static Tween MoveBy(Node node, Vector3 by, float seconds, string? curve = null, float delay = 0) =>
        MoveTo(node, node.Position + by, seconds, curve, delay);

    public static Tween ScaleTo(Node node, Vector3 to, float seconds, string? curve = null, float delay = 0) =>
        Begin(node, TweenKind.Scale, seconds, curve, delay, false, node.Scale, to);

    /// <summary>Rotates by the shortest way.</summary>
    public static Tween RotateTo(Node node, Quaternion to, float seconds, string? curve = null, float delay = 0, bool world = false)
    {
        // Begin carries only vectors, so both rotations are filled in afterwards and must be there
        // before the first Step.
        var tween = Begin(node, TweenKind.Rotate, seconds, curve, delay, world, default, default);
        tween.m_turnFrom = world ? node.WorldRotation : node.Rotation;
        tween.m_turnTo = to;
        return tween;
    }

    /// <summary>
    /// Nothing is reported here; the first report comes from a Step after the delay.
    /// </summary>
    public static Tween Value(Node node, float from, float to, float seconds, Action<float> report, string? curve = null, float delay = 0)
    {
        var tween = Begin(node, TweenKind.Value, seconds, curve, delay, false, new Vector3(from), new Vector3(to));
        tween.m_report = report;
        return tween;
    }

    /// <summary>
    /// Leaves the node as it stands at that moment and does not call Finished. Without a kind,
    /// tweens of all kinds end.
    /// </summary>
    public static void Stop(Node node, TweenKind? kind = null)
    {
        foreach (var component in node.ComponentList)
            if (component is Tween tween && (kind == null || tween.Kind == kind))
                tween.End();
    }

    private static Tween Begin(Node node, TweenKind kind, float seconds, string? curve, float delay, bool world, Vector3 from, Vector3 to)
    {
        // Must come before the new tween is added, or it would be found and ended as well.
        Stop(node, kind);
        var tween = new Tween { Kind = kind, Duration = seconds, m_curve = Curves.Get(curve), m_time = -delay, m_world = world, m_from = from, m_to = to };
        node.Add(tween);
        return tween;
    }

    protected override void OnEnable() => Tweens.Add(this);
    protected override void OnDisable() => Tweens.Remove(this);

    private void End()
    {
        Enabled = false;
        Destroy();
    }

    internal void Step()
    {
        m_time += RealTime ? GameTime.RealDelta : GameTime.Delta;
        // What exceeds the delay counts as movement: -0.1 plus a step of 0.25 starts at 0.15
        // seconds.
        if (m_time < 0)
            return;
        // Tested before the division, so a duration of 0 finishes at once and never divides by
        // zero. The last share is exactly 1, whatever the curve would return there.
        var done = m_time >= Duration;
        Apply(done ? 1 : m_curve(m_time / Duration));
        if (!done)
            return;
        // Ended before the callback, which can therefore start the next tween, and whose exception
        // cannot leave this one running.
        End();
        Finished?.Invoke();
    }

    private void Apply(float share)
    {
        // The share is not clamped: a curve value of 1.1 takes a move from 10 to 20 as far as 21.
        var at = m_from + (m_to - m_from) * share;
        switch (Kind)
        {
            case TweenKind.Move when m_world:
                Node.WorldPosition = at;
                break;
            case TweenKind.Move:
                Node.Position = at;
                break;
            case TweenKind.Scale:
                Node.Scale = at;
                break;
            case TweenKind.Rotate:
                var turn = Quaternion.Slerp(m_turnFrom, m_turnTo, share);
                if (m_world)
                    Node.WorldRotation = turn;
                else
                    Node.Rotation = turn;
                break;
            case TweenKind.Value:
                m_report?.Invoke(at.X);
                break;
        }
    }
}
