namespace OVMod.Engine.Motion;

/// <summary>
/// Mixes idle, walk and run clips to match the mech's velocity. The clips of two neighbouring directions, walking and
/// running, share one phase, so that their footsteps coincide. Legs follow the velocity at once, arms more slowly.
/// </summary>
internal sealed class GaitMixer
{
    /// <param name="Heading">The last velocity that was fast enough for a step</param>
    private readonly record struct Moment(Vector2 Velocity, Vector2 Heading, float Phase, float Idle, float Legs, float Arms, float ArmsRun);

    private readonly record struct Shares(SampledClip WalkA, SampledClip WalkB, SampledClip RunA, SampledClip RunB, float Side, float Run, float Rate);

    /// <summary>The phase in which the right foot has just left the ground.</summary>
    private const float FirstStep = .62f;

    private static readonly bool[] s_isUpper = [.. Enumerable.Range(0, Skeleton.Count).Select(bone => Skeleton.IsUnder(bone, (int)Bone.Torso))];

    private readonly SampledClip m_idle;
    private readonly SampledClip[]? m_walk, m_run; // forwards, right, backwards, left
    private readonly float[] m_weights = new float[Skeleton.Count];
    private Moment m_now, m_before;

    public GaitMixer(MotionSet set)
    {
        m_idle = set["idle"] ?? throw new ArgumentException($"{set.Body.Name}, {set.Hold.Name}: no idle clip");
        m_walk = Four("walk_f", "walk_r", "walk_b", "walk_l");
        m_run = Four("run_f", "run_r", "run_b", "run_l") ?? m_walk;

        SampledClip[]? Four(string ahead, string right, string back, string left)
            => set[ahead] is { } f && set[right] is { } r && set[back] is { } b && set[left] is { } l ? [f, r, b, l] : null;
    }

    /// <summary>True for idle and gait clips, which this class mixes itself.</summary>
    public bool Knows(Clip clip) => clip == m_idle || clip.Speed != default;

    /// <summary>Metres per second, in the mech's own scale.</summary>
    public float Speed => m_now.Velocity.Length();

    /// <summary>Advances by a tick. Returns 1 when the right foot has landed, -1 for the left, else 0.</summary>
    /// <param name="ready">The weapon is in use, so the arms leave their running pose</param>
    public int Advance(float seconds, Vector2 velocity, bool ready)
    {
        m_before = m_now;
        var v = m_now.Velocity + (velocity - m_now.Velocity) * (1 - MathF.Exp(-seconds * 14));
        if ((velocity - v).Length() < .02f)
            v = velocity;
        float speed = v.Length(), phase = m_now.Phase, run = 0;
        var walks = Math.Clamp(speed / .45f, 0, 1);
        var heading = speed > .05f ? v : m_now.Heading;
        var landed = 0;
        if (m_walk != null && heading != default && (speed > .05f || m_now.Legs > 0))
        {
            if (m_now.Legs <= 0)
                m_before = m_before with { Phase = phase = phase < .5f ? FirstStep : FirstStep - .5f }; // starts with the other foot than last time
            var shares = Share(heading);
            run = shares.Run;
            var next = phase + seconds * shares.Rate;
            landed = next >= 1 ? 1 : phase < .5f && next >= .5f ? -1 : 0;
            phase = next;
        }
        m_now = new Moment(v, heading, phase, m_now.Idle + seconds,
            Towards(m_now.Legs, walks, seconds / .14f),
            Towards(m_now.Arms, walks, seconds / .22f),
            Towards(m_now.ArmsRun, ready ? 0 : run, seconds / (ready ? .1f : .28f)));
        if (phase >= 1)
        {
            m_now = m_now with { Phase = phase - MathF.Floor(phase) };
            m_before = m_before with { Phase = m_before.Phase - MathF.Floor(phase) };
        }
        return landed;

        static float Towards(float from, float to, float most) => from + Math.Clamp(to - from, -most, most);
    }

    /// <summary>Weights the clips so that their steps add up to the velocity's direction. Rate is the phase's speed in cycles per second.</summary>
    private Shares Share(Vector2 velocity)
    {
        int ahead = velocity.Y >= 0 ? 0 : 2, aside = velocity.X >= 0 ? 1 : 3;
        SampledClip walkA = m_walk![ahead], walkB = m_walk[aside], runA = m_run![ahead], runB = m_run[aside];
        var speed = velocity.Length();
        float a = MathF.Abs(velocity.Y) / walkA.Speed.Length(), b = MathF.Abs(velocity.X) / walkB.Speed.Length(), side = b / (a + b);
        float walking = Mix(walkA.Speed.Length(), walkB.Speed.Length(), side) * 1.15f, running = Mix(runA.Speed.Length(), runB.Speed.Length(), side) * .9f;
        var run = Math.Clamp((speed - walking) / MathF.Max(running - walking, 1e-3f), 0, 1);
        var made = Vector3.Lerp(Vector3.Lerp(walkA.Speed, walkB.Speed, side), Vector3.Lerp(runA.Speed, runB.Speed, side), run);
        var cycle = Mix(Mix(walkA.Length, walkB.Length, side), Mix(runA.Length, runB.Length, side), run);
        return new Shares(walkA, walkB, runA, runB, side, run, Math.Clamp(speed / made.Length(), .55f, 1.5f) / cycle);

        static float Mix(float from, float to, float share) => from + (to - from) * share;
    }

    /// <param name="share">0: as it was a tick ago, 1: now</param>
    public void Mix(PoseMixer mixer, ClipTarget target, float share)
    {
        var heading = Vector2.Lerp(m_before.Heading == default ? m_now.Heading : m_before.Heading, m_now.Heading, share);
        float Between(float before, float now) => before + (now - before) * share;
        float arms = Between(m_before.Arms, m_now.Arms), run = Between(m_before.ArmsRun, m_now.ArmsRun), phase = Between(m_before.Phase, m_now.Phase);
        float idle = Between(m_before.Idle, m_now.Idle), legs = m_walk == null ? 0 : Between(m_before.Legs, m_now.Legs);
        phase -= MathF.Floor(phase);

        Add(m_idle, idle - MathF.Floor(idle / m_idle.Length) * m_idle.Length, 1 - legs, 1 - arms);
        if (heading != default && (legs > 0 || arms > 0))
        {
            var s = Share(heading);
            Add(s.WalkA, phase * s.WalkA.Length, legs * (1 - s.Side) * (1 - s.Run), arms * (1 - s.Side) * (1 - run));
            Add(s.WalkB, phase * s.WalkB.Length, legs * s.Side * (1 - s.Run), arms * s.Side * (1 - run));
            Add(s.RunA, phase * s.RunA.Length, legs * (1 - s.Side) * s.Run, arms * (1 - s.Side) * run);
            Add(s.RunB, phase * s.RunB.Length, legs * s.Side * s.Run, arms * s.Side * run);
        }
        mixer.EndLayer();

        void Add(SampledClip clip, float time, float lower, float upper)
        {
            if (lower + upper < 1e-3f)
                return;
            for (var i = 0; i < m_weights.Length; i++)
                m_weights[i] = s_isUpper[i] ? upper : lower;
            mixer.Add(clip, target, time, 1, m_weights);
        }
    }

    /// <summary>Stands still, with the idle clip at the given second. Different seconds keep a row of mechs from moving in step.</summary>
    public void Reset(float idle) => m_now = m_before = new Moment(default, default, 0, idle, 0, 0, 0);
}
