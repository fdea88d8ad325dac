using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Motion;

namespace OVMod.ContentBuilder.Motion;

/// <summary>How legs carry a body. Lengths are in legs, angles in degrees, and times in shares of a cycle of two steps.</summary>
public sealed record Gait
{
    public required string Name { get; init; }

    public float Step { get; init; }

    /// <summary>Seconds for a cycle, for legs of one metre and a body of medium weight.</summary>
    public float Beat { get; init; } = 1;

    /// <summary>How long a foot stays on the ground.</summary>
    public float Ground { get; init; } = .6f;
    public float Lift { get; init; }
    public float HeelUp { get; init; }
    public float ToesUp { get; init; }

    /// <summary>How far the hips move up and down, and at which shares of a step they are lowest and highest.</summary>
    public float Bob { get; init; }
    public float Lowest { get; init; } = .16f;
    public float Highest { get; init; } = .7f;

    /// <summary>How far the hips move towards the leg that carries the weight.</summary>
    public float Sway { get; init; }
    public float Yaw { get; init; }
    public float Roll { get; init; }
    public float Lean { get; init; }

    /// <summary>How far the head nods after each step.</summary>
    public float Nod { get; init; }
    public float Crouch { get; init; }

    /// <summary>The distance between the feet while walking, relative to the stance.</summary>
    public float Narrow { get; init; } = 1;
    public float ArmSwing { get; init; }

    private static readonly Vector2[] s_jolt = [new(0, 0), new(.14f, 1), new(.42f, -.2f), new(.75f, 0), new(1, 0)];

    public float Cycle(BodyShape body) => Beat * MathF.Sqrt(body.Leg) * (.86f + .24f * body.Manner.Weight);

    public float Speed(BodyShape body, float direction) => 2 * Step * body.Leg * Reach(direction) / Cycle(body);

    /// <summary>The length of a step in a direction. Steps backwards and sideways are shorter.</summary>
    private static float Reach(float direction)
    {
        var forwards = MathF.Cos(direction * Angles.ToRadians);
        return forwards > 0 ? 1 - .42f * (1 - forwards * forwards) : .58f + .14f * forwards * forwards;
    }

    /// <summary>Sets the pose at a phase of the cycle. At 0 the right foot lands, and half a cycle later the left one.</summary>
    public void Apply(BodyShape body, Hold hold, ref Controls c, float phase, float direction)
    {
        var (ahead, aside) = (MathF.Cos(direction * Angles.ToRadians), MathF.Sin(direction * Angles.ToRadians));
        float leg = body.Leg, weight = body.Manner.Weight, bodyLean = body.Manner.Lean;
        float stride = 2 * Step * Ground * leg * Reach(direction), wide = .6f + .8f * weight;

        // When walking sideways, the following foot lands early, so that the feet do not cross.
        c.FootR = FootAt(body, Fraction(phase - .1f * aside), 1, aside, ahead, stride);
        c.FootL = FootAt(body, Fraction(phase + .5f + .1f * aside), -1, aside, ahead, stride);

        var step = Fraction(phase * 2);
        var bob = Curve(step, true, new(0, .25f), new(Lowest, -1), new(Highest, 1), new(1, .25f)) * Bob * (.7f + .6f * weight);
        var jolt = Curve(step, true, s_jolt) * Nod * (.6f + .7f * weight);
        var lateJolt = Curve(Fraction(step - .06f), true, s_jolt) * Nod;
        c.Body += new Vector3(
            Wave(phase - .06f) * Sway * leg * wide * MathF.Abs(ahead) + aside * .02f * leg,
            leg * (bob - Crouch),
            .03f * leg * ahead);

        // The torso leans by itself, so that an aiming clip on top of it stays level.
        var lean = Lean * ahead * (ahead < 0 ? .5f : 1);
        var into = new Vector3(lean, 0, -Lean * .6f * aside);
        c.Hip = new Vector3(bodyLean * .7f, -Wave(phase + .25f) * Yaw * ahead, Wave(phase + .02f) * Roll * wide) + into;
        c.Chest = c.Chest * .8f + into + new Vector3(jolt * 1.2f, Wave(phase + .2f) * Yaw * .75f * ahead, -Wave(phase - .06f) * Roll * .45f * wide);
        c.Head += new Vector3(jolt * .5f + lean * .25f, 0, 0);

        // Free arms swing opposite to the legs; arms with a weapon hardly swing.
        float swing = Wave(phase + .19f) * ArmSwing * ahead, hang = lean + bodyLean;
        c.ArmR.Swing += -swing * (hold.ArmedR ? .18f : 1) + hang * (hold.ArmedR ? 0 : .8f);
        c.ArmL.Swing += swing * (hold.ArmedL || hold.TwoHanded ? .18f : 1) + hang * (hold.ArmedL || hold.TwoHanded ? 0 : .8f);
        c.ArmR.Up -= lateJolt * 1.4f;
        c.ArmL.Up -= lateJolt * 1.4f;
        c.ArmR.WeaponUp -= lateJolt * 1.2f;
    }

    private Foot FootAt(BodyShape body, float phase, int side, float aside, float ahead, float stride)
    {
        var foot = new Foot
        {
            X = side * body.Manner.HalfStance * (Narrow + (1.12f - Narrow) * MathF.Abs(aside)),
            Yaw = side * body.Manner.ToeOut * .6f,
        };
        float forwards = MathF.Max(ahead, 0), backwards = MathF.Max(-ahead, 0), place;
        if (phase < Ground)
        {
            var u = phase / Ground;
            place = stride * (.5f - u);
            foot.Pitch = forwards * (-ToesUp * (1 - Smooth(0, .13f, u)) + HeelUp * MathF.Pow(Smooth(.6f, 1.12f, u), 1.3f))
                + backwards * (HeelUp * .45f * (1 - Smooth(0, .22f, u)) - ToesUp * .5f * Smooth(.75f, 1.1f, u));
        }
        else
        {
            // The foot moves forwards, fast at first. Before it lands, it has the speed of the ground again.
            float u = (phase - Ground) / (1 - Ground), u2 = u * u, u3 = u2 * u, ground = -stride * (1 - Ground) / Ground;
            place = (2 * u3 - 3 * u2 + 1) * -stride * .5f + (u3 - 2 * u2 + u) * ground + (3 * u2 - 2 * u3) * stride * .5f + (u3 - u2) * ground;
            foot.Air = 1;
            foot.Lift = Lift * body.Leg * Arc(MathF.Pow(u, .8f), .85f) * (ahead < 0 ? .8f : 1);
            float leavingForwards = HeelUp * MathF.Pow(Smooth(.6f, 1.12f, 1), 1.3f), leavingBackwards = -ToesUp * .5f * Smooth(.75f, 1.1f, 1);
            foot.Pitch = forwards * Curve(u, false, new(0, leavingForwards), new(.22f, HeelUp * 1.15f), new(.8f, -ToesUp * 1.1f), new(1, -ToesUp))
                + backwards * Curve(u, false, new(0, leavingBackwards), new(.22f, 6), new(.8f, HeelUp * .5f), new(1, HeelUp * .45f));
        }
        foot.X += place * aside;
        foot.Z = place * ahead - .02f * body.Leg;
        return foot;
    }

    private static float Curve(float at, bool loop, params ReadOnlySpan<Vector2> keys)
    {
        var track = new KeyTrack();
        foreach (var key in keys)
            track.Add(new PoseKey(key.X, [key.Y]));
        Span<float> value = stackalloc float[1];
        track.Sample(at, loop ? 1 : 0, value);
        return value[0];
    }

    private static float Wave(float cycles) => MathF.Sin(MathF.Tau * cycles);

    /// <summary>A curve that goes up and down again. Negative values are cut off, because their power is not a number.</summary>
    internal static float Arc(float u, float power) => MathF.Pow(MathF.Max(0, MathF.Sin(MathF.PI * u)), power);

    private static float Fraction(float x) => x - MathF.Floor(x);

    internal static float Smooth(float from, float to, float x)
    {
        x = Math.Clamp((x - from) / (to - from), 0, 1);
        return x * x * (3 - 2 * x);
    }
}
