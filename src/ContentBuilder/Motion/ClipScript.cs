using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Motion;

namespace OVMod.ContentBuilder.Motion;

/// <summary>The game moves the mech forwards during a clip: from one time to another, by so many legs.</summary>
public readonly record struct Push(float From, float To, float Distance);

/// <summary>A clip before baking: a gait or key poses, and the rules for the movements between them.</summary>
public sealed class ClipScript
{
    private readonly KeyTrack?[] m_tracks = new KeyTrack?[Channels.Count];

    public required string Name { get; init; }
    public required Hold Hold { get; init; }

    /// <summary>The pose at the start and the end of the clip, also used for channels without keys.</summary>
    public required IReadOnlyDictionary<Channel, float[]> Stance { get; init; }

    public float Length { get; init; }

    /// <summary>The time from which a following clip may take over. The rest of the clip returns to the stance.</summary>
    public float Chain { get; set; }
    public bool Loop { get; init; }

    /// <summary>The clip is added to other clips, as its difference from its first frame.</summary>
    public bool Additive { get; init; }

    /// <summary>The clip starts without a fade.</summary>
    public bool Cut { get; init; }

    public Gait? Gait { get; init; }

    /// <summary>The direction of a gait, in degrees to the right.</summary>
    public float Direction { get; init; }

    public List<Push> Pushes { get; } = [];
    public List<ClipEvent> Events { get; } = [];

    public float LengthFor(BodyShape body) => Gait?.Cycle(body) ?? Length;

    public void Key(Channel channel, float time, float[] values, bool hit = false)
        => (m_tracks[(int)channel] ??= new KeyTrack()).Add(new PoseKey(time, values, hit));

    /// <summary>How far the game has moved the mech so far, in legs. The feet take it into account, so they do not slide.</summary>
    private float Travelled(float time)
    {
        float way = 0;
        foreach (var push in Pushes)
            way += push.Distance * Math.Clamp((time - push.From) / (push.To - push.From), 0, 1);
        return way;
    }

    private void Sample(Channel channel, float time, Span<float> into)
    {
        if (m_tracks[(int)channel] is not { } track)
        {
            Stance[channel].CopyTo(into);
            return;
        }
        time += channel.Lead() * (Loop ? 1 : Math.Clamp(time / .12f, 0, 1));
        track.Sample(time, Loop ? Length : 0, into);
    }

    private Vector3 Sample3(Channel channel, float time)
    {
        Span<float> v = stackalloc float[Channels.MostValues];
        Sample(channel, time, v);
        return new Vector3(v[0], v[1], v[2]);
    }

    /// <summary>The clip's pose at a time, as a key for another clip.</summary>
    public float[] KeyAt(Channel channel, float time)
    {
        if (channel.IsFoot() && m_tracks[(int)channel] is { } track)
        {
            var key = track[track.KeyAt(time)];
            float[] values = [.. key.Values];
            values[1] += Travelled(key.Time) - Travelled(time);
            values[3] = values[4] = 0;
            return values;
        }
        var result = new float[channel.Size()];
        Sample(channel, time, result);
        return result;
    }

    public Controls Evaluate(BodyShape body, float time)
    {
        var c = new Controls();
        var manner = body.Manner;
        var leg = body.Leg;
        var place = Sample3(Channel.Body, time);
        c.Tilt = Sample3(Channel.Tilt, time);
        c.Chest = Sample3(Channel.Chest, time) + new Vector3(manner.Lean, 0, 0);
        c.Head = Sample3(Channel.Head, time);
        // The hips move before the chest and take over some of its rotation.
        c.Hip = Sample3(Channel.Hip, time) + Sample3(Channel.Chest, time + (Loop ? 0 : .03f)) * new Vector3(.15f, .38f, .3f)
            + new Vector3(manner.Lean * .7f, 0, 0);
        c.ArmR = ArmAt(Channel.HandR, Channel.WeaponR, time);
        c.ArmL = ArmAt(Channel.HandL, Channel.WeaponL, time);

        Span<float> values = stackalloc float[2];
        Sample(Channel.Help, time, values);
        c.Help = values[0];
        Sample(Channel.Rise, time, values);
        var rise = values[0];
        c.Rise = rise * leg;
        c.Slide = values[1] * leg;
        c.Body = new Vector3(0, body.Sole + leg * (manner.Stand + place.Y) - body[Bone.HipR].Y, 0);

        if (Gait != null)
        {
            c.Body += new Vector3(place.X * leg * .3f, 0, place.Z * leg * .3f);
            Gait.Apply(body, Hold, ref c, time / Gait.Cycle(body), Direction);
            var (sin, cos) = MathF.SinCos(Direction * Angles.ToRadians);
            c.Travelled = new Vector3(sin, 0, cos) * Gait.Speed(body, Direction) * time;
            return c;
        }

        c.FootR = FootAt(body, Channel.FootR, time, out var weightR);
        c.FootL = FootAt(body, Channel.FootL, time, out var weightL);
        var hanging = 32 * Gait.Smooth(.02f, .35f, rise);
        c.FootR.Pitch += hanging;
        c.FootL.Pitch += hanging;

        // The hips move towards the foot that carries the weight.
        float carry = weightR + weightL, x = (c.FootR.X * weightR + c.FootL.X * weightL) / carry, z = (c.FootR.Z * weightR + c.FootL.Z * weightL) / carry;
        float middleX = (c.FootR.X + c.FootL.X) / 2, middleZ = (c.FootR.Z + c.FootL.Z) / 2;
        c.Body += new Vector3(middleX + (x - middleX) * .45f + place.X * leg, -Sink(body, time), middleZ + (z - middleZ) * .45f + place.Z * leg);
        c.Travelled = new Vector3(0, 0, Travelled(time) * leg);
        return c;
    }

    private Arm ArmAt(Channel hand, Channel weapon, float time)
    {
        Span<float> h = stackalloc float[5], w = stackalloc float[4];
        Sample(hand, time, h);
        Sample(weapon, time, w);
        return new Arm
        {
            Outwards = h[0],
            Up = h[1],
            Reach = h[2],
            Elbow = h[3],
            Swing = h[4],
            WeaponOutwards = w[0],
            WeaponUp = w[1],
            WeaponRoll = w[2],
            Plane = w[3],
        };
    }

    /// <summary>Places a foot where its last key has put it, or on its way to the next one.</summary>
    /// <param name="load">The share of the weight that the foot carries</param>
    private Foot FootAt(BodyShape body, Channel channel, float time, out float load)
    {
        var side = channel == Channel.FootR ? 1 : -1;
        load = 1;
        if (m_tracks[(int)channel] is not { } track)
            return Stand(Stance[channel], 0);

        var i = track.KeyAt(time);
        var from = track[i];
        var foot = Stand(from.Values, from.Time);
        float since = time - from.Time, lastStep = i > 0 ? Stride(body, track, i) : 0;
        if (i > 0 && IsStep(lastStep, track[i - 1], from))
        {
            load = .2f + .8f * Gait.Smooth(0, .16f, since);
            if (foot.Pitch == 0 && lastStep > .05f)
                foot.Pitch = -14 * MathF.Min(1, lastStep * 2) * (1 - Gait.Smooth(0, .07f, since)); // the heel lands first
        }
        if (i == track.Count - 1)
            return foot;

        var to = track[i + 1];
        var next = Stand(to.Values, to.Time);
        float distance = Stride(body, track, i + 1), pitch = from.Values[5];
        if (!IsStep(distance, from, to))
        {
            foot.Pitch += (next.Pitch - pitch) * Gait.Smooth(from.Time, to.Time, time);
            return foot;
        }

        var takes = to.Values[3] > 0 ? to.Values[3] : (.16f + .16f * distance) * (.85f + .25f * body.Manner.Weight);
        takes = MathF.Min(takes, to.Time - from.Time);
        float flight = time - to.Time + takes, u = flight / takes;
        var heelUp = pitch == 0 ? 24 * MathF.Min(1, distance * 3) : pitch;
        if (u <= 0)
        {
            // The heel leaves the ground first, and the weight shifts before that.
            foot.Pitch += (heelUp - pitch) * Gait.Smooth(-.09f, 0, flight);
            load = MathF.Min(load, 1 - .8f * Gait.Smooth(-.16f, 0, flight));
            return foot;
        }
        load = .2f;
        float way = u * u * (3 - 2 * u), lift = to.Values[4] > 0 ? to.Values[4] : .035f + .13f * MathF.Min(distance, 1.2f);
        var landing = next.Pitch - (next.Pitch == 0 ? 14 * MathF.Min(1, distance * 2) : 0);
        return new Foot
        {
            X = foot.X + (next.X - foot.X) * way,
            Z = foot.Z + (next.Z - foot.Z) * way,
            Yaw = foot.Yaw + (next.Yaw - foot.Yaw) * way,
            Air = Gait.Smooth(0, .1f, u) * (1 - Gait.Smooth(.95f, 1, u)),
            Lift = lift * body.Leg * Gait.Arc(MathF.Pow(u, .9f), 1.1f),
            Pitch = heelUp * (1 - Gait.Smooth(0, .5f, u)) + landing * Gait.Smooth(.35f, 1, u),
        };

        Foot Stand(float[] values, float at) => new()
        {
            X = values[0] * body.Manner.HalfStance * side,
            Z = (values[1] + Travelled(at) - Travelled(time)) * body.Leg,
            Yaw = (values[2] + body.Manner.ToeOut) * side,
            Pitch = values[5],
        };
    }

    /// <summary>False for a change that is so small that the foot turns in place instead of making a step.</summary>
    private static bool IsStep(float distance, in PoseKey from, in PoseKey to)
        => distance >= .02f || MathF.Abs(to.Values[2] - from.Values[2]) >= 3;

    /// <summary>The length of the step that ends with a key, over the ground, in legs.</summary>
    private float Stride(BodyShape body, KeyTrack track, int key)
    {
        PoseKey from = track[key - 1], to = track[key];
        return new Vector2(
            (to.Values[0] - from.Values[0]) * body.Manner.HalfStance / body.Leg,
            to.Values[1] - from.Values[1] + Travelled(to.Time) - Travelled(from.Time)).Length();
    }

    /// <summary>How far the body sinks after a foot has landed.</summary>
    private float Sink(BodyShape body, float time)
    {
        float depth = 0;
        foreach (var (landed, step, _) in Landings(body))
        {
            var u = (time - landed) / .075f;
            if (u is > 0 and < 9)
                depth += MathF.Min(step * 1.4f, 1.2f) * u * MathF.Exp(1 - u);
        }
        return depth * (.012f + .022f * body.Manner.Weight) * body.Leg;
    }

    /// <summary>The moments at which feet land after a step, with the length of the step, and 1 for the right foot or -1 for the left.</summary>
    public IEnumerable<(float Time, float Step, int Side)> Landings(BodyShape body)
    {
        for (var side = 1; side >= -1; side -= 2)
            if (m_tracks[(int)(side > 0 ? Channel.FootR : Channel.FootL)] is { } track)
                for (var i = 1; i < track.Count; i++)
                    if (Stride(body, track, i) is var step and > .05f)
                        yield return (track[i].Time, step, side);
    }
}
