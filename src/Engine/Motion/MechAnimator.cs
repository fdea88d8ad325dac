namespace OVMod.Engine.Motion;

/// <summary>
/// Computes the pose of a mech: its gait, over it the clips of all layers, then the additive clips. The game runs in ticks,
/// but a blade's tip moves at 60 m/s, so <see cref="Sample"/> gives the pose for any moment between the last two ticks.
/// </summary>
public sealed class MechAnimator
{
    /// <summary>Seconds in which the old pose fades out when a clip starts without a fade, so that nothing is seen to jump.</summary>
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

    /// <summary>Keeps standing feet in place. Set to false while something carries the mech, such as a lift or a catapult.</summary>
    public bool HoldsFeet { get; set; } = true;

    /// <summary>Called when a foot lands in a gait or a small step: 1 for the right one, -1 for the left. Other clips have events for it.</summary>
    public Action<int>? FootLanded { get; set; }

    /// <summary>Adds a clip. A clip of another body is replaced by this body's clip of the same name.</summary>
    public ClipState Add(Clip clip)
    {
        clip = Set[clip.Name] ?? clip;
        if (clip is not SampledClip)
            throw new ArgumentException($"\"{clip.Name}\" is no clip for a mech");
        return Player.Add(clip, m_target, m_gait.Knows(clip));
    }

    /// <summary>Changes to another weapon or body. The clips added so far are replaced by those of the same name.</summary>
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
        m_started = false; // the new weapon is there at once, so nothing is blended
    }

    /// <summary>Sets the second of the idle clip. Different seconds keep a row of mechs from moving in step.</summary>
    public void StandAt(float idle) => m_gait.Reset(idle);

    public void Advance(float seconds)
    {
        Player.Advance(seconds);
        bool ready = false, legsFree = true, walks = m_gait.Speed > .3f;
        // If the owner has added a gait clip, the mech walks only while that clip plays and no idle clip covers it. The
        // direction and pace still come from the velocity.
        bool isLed = false, moves = false, idles = false;
        foreach (var state in Player.States)
        {
            if (state.WayBack && walks)
                state.Stop(); // a walking mech skips the way back of a clip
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

    /// <summary>Stores the difference between the last pose shown and the present one. <see cref="Mix"/> adds it again, fading it out.</summary>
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

    /// <summary>Recomputes the present pose after clips were changed between ticks.</summary>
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
