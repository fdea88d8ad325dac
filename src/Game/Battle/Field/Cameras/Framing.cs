using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Cam;

/// <summary>
/// Moves a battle's camera, gently and no further than needed, so that the player's unit and its target both stand between
/// the controls. A target in front of the unit is seen from higher up, because it would hide the unit.
/// </summary>
public sealed class Framing
{
    /// <summary>What the HUD covers at the edges of the screen, in units of the interface.</summary>
    private const float Sides = 236, Above = 96, Below = 108;

    /// <summary>Targets further away than this are not shown at any price, and those at the nearer distance always are.</summary>
    private const float FarAway = 16, Near = 12;

    private const float MostBack = 9, MostTilt = 26, Seconds = 0.45f;
    private const float LeastWidth = 0.6f, Height = 1.7f;

    /// <summary>The size of a collider counts the length of its scale, which is this for one that is not scaled.</summary>
    private const float UnitScale = 1.73f;

    private Vector3 m_shift, m_shiftSpeed;
    private float m_tilt, m_tiltSpeed;
    private Vector3 m_place, m_plainPlace;
    private Quaternion m_plainTurn = Quaternion.Identity;

    /// <summary>Puts the camera back to where it stood without the framing. A camera that somebody else has moved since stays.</summary>
    public void Undo(Node eye)
    {
        if (m_plainPlace == m_place || Vector3.DistanceSquared(eye.WorldPosition, m_place) > 1e-4f)
            return;
        (eye.WorldPosition, eye.WorldRotation) = (m_plainPlace, m_plainTurn);
    }

    /// <summary>Forgets the shift, so that the camera stands at once where its controller puts it.</summary>
    public void Reset() => (m_shift, m_shiftSpeed, m_tilt, m_tiltSpeed, m_place, m_plainPlace) = (default, default, 0, 0, default, default);

    public void Apply(Camera camera, Actor? unit)
    {
        var eye = camera.Node;
        (m_plainPlace, m_plainTurn) = (eye.WorldPosition, eye.WorldRotation);
        var target = unit?.Target;
        var weight = target is null ? 0 : Math.Clamp((FarAway - Vector3.Distance(unit!.Node.WorldPosition, target.Node.WorldPosition)) / (FarAway - Near), 0, 1);

        m_tilt = Approach(m_tilt, weight * (target is null ? 0 : TiltFor(unit!, target)), ref m_tiltSpeed);
        if (unit is not null && m_tilt > 0.01f)
        {
            var middle = unit.Node.WorldPosition;
            var turn = Quaternion.CreateFromAxisAngle(Vector3.Transform(Vector3.UnitX, m_plainTurn), m_tilt * MathF.PI / 180);
            eye.WorldPosition = middle + Vector3.Transform(m_plainPlace - middle, turn);
            eye.WorldRotation = turn * m_plainTurn;
        }

        var goal = weight > 0 ? ShiftFor(camera, unit!, target!) * weight : default;
        m_shift = new(Approach(m_shift.X, goal.X, ref m_shiftSpeed.X), Approach(m_shift.Y, goal.Y, ref m_shiftSpeed.Y), Approach(m_shift.Z, goal.Z, ref m_shiftSpeed.Z));
        eye.WorldPosition += Vector3.Transform(m_shift, eye.WorldRotation);
        m_place = eye.WorldPosition;
    }

    /// <summary>Degrees by which the camera rises for a target that stands between it and the unit.</summary>
    private float TiltFor(Actor unit, Actor target)
    {
        var ahead = Vector3.Transform(Vector3.UnitZ, m_plainTurn) with { Y = 0 };
        if (ahead.LengthSquared() < 1e-4f)
            return 0;
        ahead = Vector3.Normalize(ahead);
        var way = target.Node.WorldPosition - unit.Node.WorldPosition;
        var nearer = -Vector3.Dot(way, ahead);
        var aside = MathF.Abs(way.X * ahead.Z - way.Z * ahead.X);
        return MostTilt * Math.Clamp(nearer / 1.5f, 0, 1) * Math.Clamp((4 - aside) / 2, 0, 1);
    }

    /// <summary>The least move, along the camera's own axes, that shows both. Where there is no such move, the unit matters more.</summary>
    private static Vector3 ShiftFor(Camera camera, Actor unit, Actor target)
    {
        var half = MathF.Tan(camera.ShownField * MathF.PI / 360);
        var side = half * camera.Aspect * (1 - 2 * Sides / UiRoot.UnitsWide);
        var up = half * (1 - 2 * Above / UiRoot.UnitsHigh);
        var down = half * (1 - 2 * Below / UiRoot.UnitsHigh);

        // The limits for the camera's place, while it does not move back. Each metre back widens them by the slopes above.
        var (own, foe) = (LimitsOf(unit), LimitsOf(target));
        var across = Math.Min(own.High.X, foe.High.X) - Math.Max(own.Low.X, foe.Low.X);
        var along = Math.Min(own.High.Y, foe.High.Y) - Math.Max(own.Low.Y, foe.Low.Y);
        var back = Math.Clamp(Math.Max(-across / (2 * side), -along / (up + down)), 0, MostBack);
        return new(Into(own, Into(foe, default)), -back);

        (Vector2 Low, Vector2 High) LimitsOf(Actor actor)
        {
            var turn = Quaternion.Conjugate(camera.Node.WorldRotation);
            var (low, high) = (new Vector2(float.MinValue), new Vector2(float.MaxValue));
            var width = Math.Max(LeastWidth, actor.ColliderSize / UnitScale);
            foreach (var height in (ReadOnlySpan<float>)[0, Height * width / LeastWidth])
            {
                var place = Vector3.Transform(actor.Node.WorldPosition + new Vector3(0, height, 0) - camera.Node.WorldPosition, turn);
                low = Vector2.Max(low, new(place.X + width - side * place.Z, place.Y - up * place.Z));
                high = Vector2.Min(high, new(place.X - width + side * place.Z, place.Y + down * place.Z));
            }
            return (low, high);
        }

        Vector2 Into((Vector2 Low, Vector2 High) limits, Vector2 place)
        {
            var (low, high) = (limits.Low - new Vector2(side, up) * back, limits.High + new Vector2(side, down) * back);
            return Vector2.Max(low, Vector2.Min(high, place));
        }
    }

    /// <summary>Moves a value to its goal like a damped spring: it starts and ends without a jerk, also when the goal jumps.</summary>
    private static float Approach(float value, float goal, ref float speed)
    {
        var time = GameTime.Delta;
        const float stiffness = 2 / Seconds;
        var fade = MathF.Exp(-stiffness * time);
        var way = value - goal;
        var pull = (speed + stiffness * way) * time;
        speed = (speed - stiffness * pull) * fade;
        return goal + (way + pull) * fade;
    }
}
