namespace OVMod.Engine.Motion;

/// <summary>
/// Moves the bones of a mech: from below, its gait, the clips of all layers, and what is laid over them. The game goes on
/// in ticks; <see cref="Sample"/> gives the pose for any moment between the last two, since a blade's tip flies at 60 m/s.
/// </summary>
public sealed class MechAnimator
{
    /// <summary>Nothing that plays at once may be seen to jump: the old pose fades out in this time.</summary>
    private const float Settle = .13f;

    private readonly PoseMixer m_mixer = new(PoseLayout.Mech);
    private readonly ClipTarget m_target = ClipTarget.ForMech(Pose.ForMech());
    private readonly Pose m_shown = Pose.ForMech(), m_offset = Pose.ForMech(), m_fresh = Pose.ForMech();
    private readonly FootLock m_feet = new();
    private GaitMixer m_gait;
    private float m_settling, m_settlingBefore;
    private bool m_started;

    public MechAnimator(MotionSet set, ClipPlayer? player = null)
    {
        Set = set;
        m_gait = new GaitMixer(set);
        Player = player ?? new ClipPlayer();
        Player.DefaultFade = .12f;
    }

    public MotionSet Set { get; private set; }

    public ClipPlayer Player { get; }

    /// <summary>Metres a second to the right (x) and forwards (y), measured in the mech's own size.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Degrees a second to the right.</summary>
    public float Turning { get; set; }

    /// <summary>Feet stay where they touch the ground. Off: the ground goes along, as on a lift or a catapult.</summary>
    public bool HoldsFeet { get; set; } = true;

    /// <summary>A foot has landed, from a gait: 1 the right one, -1 the left one. Other clips tell it by an event.</summary>
    public Action<int>? FootLanded { get; set; }

    /// <summary>Every body has clips of its own: a clip of another body stands for the one of the same name.</summary>
    public ClipState Add(Clip clip)
    {
        clip = Set[clip.Name] ?? clip;
        if (clip is not SampledClip)
            throw new ArgumentException($"\"{clip.Name}\" is no clip for a mech");
        return Player.Add(clip, m_target, m_gait.Knows(clip));
    }

    /// <summary>Another weapon or another body: clips of the same names take the place of those that are known.</summary>
    public void Use(MotionSet set)
    {
        if (set == Set)
            return;
        Set = set;
        m_gait = new GaitMixer(set);
        foreach (var state in Player.States)
        {
            state.Clip = set[state.Name] ?? state.Clip;
            state.IsGround = m_gait.Knows(state.Clip);
        }
        m_started = false; // another weapon is in the hand at once: there is nothing to blend
    }

    /// <summary>Where in its breathing the mech stands, seconds, so that a row of them does not move as one.</summary>
    public void StandAt(float idle) => m_gait.Reset(idle);

    public void Advance(float seconds)
    {
        Player.Advance(seconds);
        bool ready = false, legsFree = true, walks = m_gait.Speed > .3f;
        // An owner that has added a move clip says when the mech walks: while that clip plays and the idle clip does not
        // cover it. The gait fits direction and pace to the velocity.
        bool isLed = false, moves = false, idles = false;
        foreach (var state in Player.States)
        {
            if (state.WayBack && walks)
                state.Stop(); // whoever walks off does not wait for the blade to come home
            if (state.IsGround && state.Clip.Speed != default)
                (isLed, moves) = (true, moves || state.Enabled);
            else if (state.IsGround)
                idles |= state.Enabled && state.Weight >= 1;
            if (!state.IsShown)
                continue;
            ready |= state.Additive && state.Mask != null;
            legsFree &= state.Additive || state.Mask is { } mask && mask[(int)Bone.Pelvis] <= 0;
        }
        var landed = m_gait.Advance(seconds, isLed && (!moves || idles) ? default : Velocity, ready);
        (m_settlingBefore, m_settling) = (m_settling, MathF.Max(0, m_settling - seconds));
        if (Player.Jumps || !m_started)
            CatchJump(seconds);
        Mix(1, m_shown);
        var stepped = m_feet.Advance(m_shown, Set.Body, Velocity * seconds, Turning * seconds * Angles.ToRadians, seconds,
            stands: m_gait.Speed < .05f, holds: legsFree && HoldsFeet);
        if (landed != 0 && legsFree)
            FootLanded?.Invoke(landed);
        else if (stepped != 0)
            FootLanded?.Invoke(stepped);
    }

    /// <summary>Keeps the difference between what was shown last and what plays now, to give it back bit by bit.</summary>
    private void CatchJump(float seconds)
    {
        var cut = !m_started;
        foreach (var state in Player.States)
            cut |= state.IsShown && state.Clip.Cut && state.TimeAt(0) <= 0;
        (m_started, Player.Jumps) = (true, false);
        m_settlingBefore = m_settling = 0;
        if (cut)
            return;
        Mix(0, m_fresh);
        for (var i = 0; i < Skeleton.Count; i++)
            m_offset.Turns[i] = Quaternion.Conjugate(m_fresh.Turns[i]) * m_shown.Turns[i];
        m_offset.Vectors[0] = m_shown.Vectors[0] - m_fresh.Vectors[0];
        m_offset.Numbers[0] = m_shown.Numbers[0] - m_fresh.Numbers[0];
        (m_settlingBefore, m_settling) = (Settle, MathF.Max(0, Settle - seconds));
    }

    /// <summary>Takes what was changed since the last tick into the pose of now.</summary>
    public void Refresh()
    {
        if (Player.Jumps || !m_started)
            CatchJump(0);
        Mix(1, m_shown);
    }

    /// <summary>The pose between the last tick (0) and this one (1).</summary>
    public void Sample(float share, Pose pose)
    {
        if (share >= 1)
            pose.CopyFrom(m_shown);
        else
            Mix(share, pose);
        m_feet.Apply(pose, Set.Body, share);
        MechPose.Regrip(pose, Set.Body, Set.Hold);
    }

    private void Mix(float share, Pose pose)
    {
        m_mixer.MixLayers(Player, share, pose);
        if (m_mixer.IsOpen)
            m_gait.Mix(m_mixer, m_target, share);
        m_mixer.Finish();
        m_mixer.MixOver(Player, share);

        var left = (m_settlingBefore + (m_settling - m_settlingBefore) * share) / Settle;
        if (left <= 0)
            return;
        left = left * left * (3 - 2 * left);
        for (var i = 0; i < Skeleton.Count; i++)
            pose.Turns[i] = Quaternion.Normalize(pose.Turns[i] * PoseMixer.Share(m_offset.Turns[i], left));
        pose.Vectors[0] += m_offset.Vectors[0] * left;
        pose.Numbers[0] += m_offset.Numbers[0] * left;
    }
}
