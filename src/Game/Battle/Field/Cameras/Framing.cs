using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Cam;

/// <summary>
/// Moves a battle's camera, calmly and no further than needed, so that the player's unit and what matters to it both stand
/// between the controls: its target or, when no enemy is near, the place where the way goes on. In a fight the camera looks
/// down more steeply, because the unit and its target would hide each other.
/// </summary>
public sealed class Framing
{
    /// <summary>What the HUD covers at the edges of the screen, in units of the interface.</summary>
    private const float Sides = 236, Above = 96, Below = 132;

    /// <summary>How many metres of the way are shown.</summary>
    private const float Outlook = 12;

    /// <summary>While the way is shown, the unit stays within this share of the free middle.</summary>
    private const float UnitOnWay = 0.48f;

    /// <summary>The pitch in a fight, in degrees.</summary>
    private const float Steep = 32;

    /// <summary>Where the unit's feet are at least, from -1 at the lower edge to 1, so that enemies behind it are seen, too.</summary>
    private const float LeastFeet = -0.38f;

    /// <summary>The share of the picture that the unit never leaves, from the middle to the edges.</summary>
    private const float Edge = 0.84f;

    /// <summary>How many metres the camera moves back at most.</summary>
    private const float MostBack = 7;

    /// <summary>How soon the camera follows.</summary>
    private const float ShiftSeconds = 0.35f, TiltSeconds = 0.9f;

    /// <summary>What is shown of a unit: so many metres to each side, and above its feet.</summary>
    private const float Width = 0.6f, Height = 1.7f;

    private const float LeastSlope = 0.08f;

    /// <summary>From the unit to what is shown with it.</summary>
    private Vector3 m_subject;
    private bool m_isWay;

    /// <summary>Metres to the right, ahead over the ground, and back along the view.</summary>
    private Vector3 m_shift, m_shiftSpeed;
    private float m_tilt, m_tiltSpeed;

    /// <summary>Forgets the shift, so that the camera stands at once where its controller puts it.</summary>
    public void Reset() => (m_shift, m_shiftSpeed, m_tilt, m_tiltSpeed) = (default, default, 0, 0);

    /// <summary>Hides that the camera's mount was put elsewhere, if that is near: the camera is still where it was, and glides. Returns false for a longer way.</summary>
    public bool Bridge(Node eye, Vector3 from)
    {
        const float longest = 3;
        var way = from - eye.WorldPosition;
        if (way.Length() > longest)
        {
            Reset();
            return false;
        }
        var right = eye.Right;
        m_shift += new Vector3(Vector3.Dot(way, right), Vector3.Dot(way, Vector3.Cross(right, Vector3.UnitY)), 0);
        return true;
    }

    /// <param name="way">Where the unit has to go, while no enemy is near</param>
    public void Apply(Camera camera, Actor? unit, Vector3? way)
    {
        var eye = camera.Node;
        var (place, plain) = (eye.WorldPosition, eye.WorldRotation);
        var isShown = unit is not null && Look(unit, way);

        m_tilt = Approach(m_tilt, isShown && !m_isWay ? Math.Max(0, Steep - Angles.ToEuler(plain).X) : 0, ref m_tiltSpeed, TiltSeconds);
        if (unit is not null && m_tilt > 0.01f)
        {
            var middle = unit.Node.WorldPosition;
            var turn = Quaternion.CreateFromAxisAngle(Vector3.Transform(Vector3.UnitX, plain), m_tilt * MathF.PI / 180);
            eye.WorldPosition = middle + Vector3.Transform(place - middle, turn);
            eye.WorldRotation = turn * plain;
        }

        m_shift = Approach(m_shift, isShown ? ShiftFor(camera, unit!) : default, ref m_shiftSpeed, ShiftSeconds);
        var right = Vector3.Transform(Vector3.UnitX, eye.WorldRotation);
        eye.WorldPosition += right * m_shift.X + Vector3.Cross(right, Vector3.UnitY) * m_shift.Y - eye.Forward * m_shift.Z;
        if (unit is not null)
            KeepShown(camera, unit.Node.WorldPosition);
    }

    /// <summary>Moves the camera back when the fighters of a group would leave the picture.</summary>
    public void Apply(Camera camera, IReadOnlyList<Actor> group)
    {
        const float seconds = 0.5f, mostBack = 12;
        var (eye, back) = (camera.Node, 0f);
        var half = MathF.Tan(camera.ShownField * MathF.PI / 360) * Edge;
        for (var i = 0; i < group.Count; i++)
        {
            var place = Vector3.Transform(group[i].Node.WorldPosition - eye.WorldPosition, Quaternion.Conjugate(eye.WorldRotation));
            back = Math.Max(back, Math.Max(MathF.Abs(place.X) / camera.Aspect, MathF.Abs(place.Y)) / half - place.Z);
        }
        m_shift = Approach(m_shift, new(0, 0, Math.Min(back, mostBack)), ref m_shiftSpeed, seconds);
        eye.WorldPosition -= eye.Forward * m_shift.Z;
    }

    /// <summary>Moves the camera back over the ground at once when the unit would leave the picture at its lower edge, as in a dash towards the camera.</summary>
    private static void KeepShown(Camera camera, Vector3 foot)
    {
        var eye = camera.Node;
        var half = MathF.Tan(camera.ShownField * MathF.PI / 360) * Edge;
        var ahead = eye.Forward;
        var (sine, cosine) = (-ahead.Y, MathF.Sqrt(Math.Max(0, 1 - ahead.Y * ahead.Y)));
        var place = Vector3.Transform(foot - eye.WorldPosition, Quaternion.Conjugate(eye.WorldRotation));
        var back = Math.Max(0, -(place.Y + half * place.Z) / (sine + half * cosine));
        var right = Vector3.Transform(Vector3.UnitX, eye.WorldRotation);
        eye.WorldPosition -= Vector3.Cross(right, Vector3.UnitY) * back;
    }

    /// <summary>Finds out what the camera shows with the unit. Returns false when there is nothing.</summary>
    private bool Look(Actor unit, Vector3? way)
    {
        var from = unit.Node.WorldPosition;
        if (unit.Target is { } target && Vector3.Distance(from, target.Node.WorldPosition) < Actor.FightRange)
        {
            m_isWay = false;
            m_subject = target.Node.WorldPosition - from;
        }
        else if (way is { } goal)
        {
            m_isWay = true;
            m_subject = (goal - from) * Math.Min(1, Outlook / Math.Max(Vector3.Distance(from, goal), 0.01f));
        }
        else
        {
            return false;
        }
        return true;
    }

    /// <summary>The least move that shows both. Where there is no such move, the unit matters more.</summary>
    private Vector3 ShiftFor(Camera camera, Actor unit)
    {
        var half = MathF.Tan(camera.ShownField * MathF.PI / 360);
        var sides = half * camera.Aspect * (1 - 2 * Sides / UiRoot.UnitsWide);
        var up = half * (1 - 2 * Above / UiRoot.UnitsHigh);
        var down = half * (1 - 2 * Below / UiRoot.UnitsHigh);
        var ownShare = m_isWay ? UnitOnWay : 1;

        // A metre over the ground moves the picture by so much, at the upper and at the lower limit.
        var ahead = camera.Node.Forward;
        var (sine, cosine) = (-ahead.Y, MathF.Sqrt(Math.Max(0, 1 - ahead.Y * ahead.Y)));
        var (high, low) = (Math.Max(LeastSlope, sine - up * cosine), Math.Max(LeastSlope, sine + down * cosine));
        var turn = Quaternion.Conjugate(camera.Node.WorldRotation);

        // The limits for the camera's place. Each metre back widens them.
        var (own, other, back) = (OwnLimits(0), OtherLimits(0), 0f);
        var needed = Vector2.Max(own.Low, other.Low) - Vector2.Min(own.High, other.High);
        needed /= new Vector2(sides * (1 + ownShare), up / high + down / low);
        if (Math.Max(needed.X, needed.Y) > 0)
        {
            back = Math.Min(Math.Max(needed.X, needed.Y), MostBack);
            (own, other) = (OwnLimits(back), OtherLimits(back));
        }
        var feet = Vector3.Transform(unit.Node.WorldPosition - camera.Node.WorldPosition, turn);
        var wanted = (feet.Y - LeastFeet * half * feet.Z) / Math.Max(LeastSlope, sine - LeastFeet * half * cosine);
        return new(Into(own, Into(other, new Vector2(0, Math.Min(0, wanted)))), back);

        (Vector2 Low, Vector2 High) OwnLimits(float back) => LimitsOf(unit.Node.WorldPosition, back, ownShare);

        (Vector2 Low, Vector2 High) OtherLimits(float back) => LimitsOf(unit.Node.WorldPosition + m_subject, back, 1);

        (Vector2 Low, Vector2 High) LimitsOf(Vector3 foot, float back, float share)
        {
            var (least, most) = (new Vector2(float.MinValue), new Vector2(float.MaxValue));
            foreach (var height in (ReadOnlySpan<float>)[0, Height])
            {
                var place = Vector3.Transform(foot + new Vector3(0, height, 0) - camera.Node.WorldPosition, turn) + new Vector3(0, 0, back);
                least = Vector2.Max(least, new(place.X + Width - sides * share * place.Z, (place.Y - up * place.Z) / high));
                most = Vector2.Min(most, new(place.X - Width + sides * share * place.Z, (place.Y + down * place.Z) / low));
            }
            return (least, most);
        }

        static Vector2 Into((Vector2 Low, Vector2 High) limits, Vector2 place) => Vector2.Max(limits.Low, Vector2.Min(limits.High, place));
    }

    private static Vector3 Approach(Vector3 value, Vector3 goal, ref Vector3 speed, float seconds) =>
        new(Approach(value.X, goal.X, ref speed.X, seconds), Approach(value.Y, goal.Y, ref speed.Y, seconds), Approach(value.Z, goal.Z, ref speed.Z, seconds));

    /// <summary>Moves a value to its goal like a damped spring: it starts and ends without a jerk, also when the goal jumps.</summary>
    private static float Approach(float value, float goal, ref float speed, float seconds)
    {
        var time = GameTime.Delta;
        var stiffness = 2 / seconds;
        var fade = MathF.Exp(-stiffness * time);
        var way = value - goal;
        var pull = (speed + stiffness * way) * time;
        speed = (speed - stiffness * pull) * fade;
        return goal + (way + pull) * fade;
    }
}
