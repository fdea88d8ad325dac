using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Tools.Arena;

/// <summary>Follows a fight with some delay. It moves back when the units spread out, and shakes at hits.</summary>
[Order(Orders.Cameras)]
public sealed class ArenaCamera : Component
{
    private const float LeastDistance = 5, MostDistance = 12, TurnSpeed = 70, NearSide = 0.25f;

    public float m_pitch = 35, m_yaw;

    /// <summary>Seconds by which the camera lags behind.</summary>
    public float m_lag = 0.55f;

    private ArenaField? m_field;
    private Vector3 m_focus = new(0, 0.6f, 0.8f), m_drift;
    private float m_distance = 9.5f, m_shake;
    private double m_shakeStart;

    /// <summary>The unit to follow; null for the whole fight.</summary>
    public Actor? Chosen { get; set; }

    protected override void OnStart()
    {
        m_field = Loop.FindFirst<ArenaField>();
        if (m_field is not null)
            m_field.Fell += _ => Shake(0.07f);
    }

    public void Shake(float strength)
    {
        m_shake = Math.Max(m_shake * Left(), strength);
        m_shakeStart = GameTime.Now;
    }

    private float Left() => MathF.Exp(-(float)(GameTime.Now - m_shakeStart) * 7);

    protected override void OnLateUpdate()
    {
        var seconds = GameTime.RealDelta;
        if (Keyboard.IsDown(Key.Q))
            m_yaw += TurnSpeed * seconds;
        if (Keyboard.IsDown(Key.E))
            m_yaw -= TurnSpeed * seconds;
        var (focus, wide) = Chosen is { IsDestroyed: false } unit ? (unit.Node.WorldPosition + unit.Node.Forward * 1.6f, 4.4f) : FindFight();
        var distance = DistanceOf(wide);
        m_focus = Follow(m_focus, focus + new Vector3(0, 0.6f, 0), ref m_drift, m_lag, seconds);
        m_distance += (distance - m_distance) * (1 - MathF.Exp(-seconds * 1.4f));
        var turn = Angles.FromEuler(m_pitch, m_yaw, 0);
        var place = m_focus - Vector3.Transform(Vector3.UnitZ, turn) * m_distance;
        if (m_shake * Left() is > 0.002f and var shake)
        {
            var t = (float)(GameTime.Now % 100);
            place += Vector3.Transform(new Vector3(MathF.Sin(t * 71), MathF.Sin(t * 57 + 1), 0), turn) * shake;
        }
        Node.WorldPosition = place;
        Node.WorldRotation = turn;
    }

    /// <summary>The point to look at so that all living units are visible, and the width of the fight.</summary>
    private (Vector3 Middle, float Wide) FindFight()
    {
        // In the camera's directions: x to the right, z away from the camera.
        var (sin, cos) = MathF.SinCos(m_yaw * Angles.ToRadians);
        Vector3 right = new(cos, 0, -sin), ahead = new(sin, 0, cos);
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        if (m_field.Alive())
        {
            Add(m_field.Friends);
            Add(m_field.Foes);
        }
        if (low.X > high.X)
            return (new Vector3(0, 0, 0.8f), 5);
        var size = high - low;
        var wide = MathF.Max(size.X * 0.62f, size.Y);
        // The camera sees much more of the ground behind the point than in front of it.
        var depth = MathF.Min(low.Y + size.Y * 0.45f, low.Y + DistanceOf(wide) * NearSide);
        return (right * ((low.X + high.X) / 2) + ahead * depth, wide);

        void Add(IReadOnlyList<Actor> units)
        {
            for (var i = 0; i < units.Count; i++)
            {
                if (!ArenaField.IsStanding(units[i]))
                    continue;
                var place = units[i].Node.WorldPosition;
                var seen = new Vector2(Vector3.Dot(place, right), Vector3.Dot(place, ahead));
                (low, high) = (Vector2.Min(low, seen), Vector2.Max(high, seen));
            }
        }
    }

    private float DistanceOf(float wide) => Math.Clamp(4.3f + wide * 0.95f, LeastDistance, MostDistance);

    /// <summary>Moves towards a goal and slows down before it, without overshooting.</summary>
    private static Vector3 Follow(Vector3 from, Vector3 to, ref Vector3 speed, float lag, float seconds)
    {
        var pull = 2 / lag;
        var x = pull * seconds;
        var fade = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var off = from - to;
        var way = (speed + off * pull) * seconds;
        speed = (speed - way * pull) * fade;
        return to + (off + way) * fade;
    }
}
