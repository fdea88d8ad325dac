/*
 * Matches a unit's clips to how it moves. InitAnimations registers the clips on their layers,
 * works out the speed and angle of each walking clip and starts the normal group. From then on
 * OnLateUpdate turns the movement direction into the unit's own space in each frame, and
 * ChooseMove picks the clip of the current group that fits it best. SetMovingType swaps that
 * group, with its idle clip and effect. The speed measured in OnLateUpdate also decides the weight
 * of the default clip.
 */
using OVMod.Engine.Motion;
using OVMod.Engine.Templates;

namespace OVMod.Entity.Ani;

/// <summary>
/// SetMovingType uses these values as indexes into m_movingGroup, so their order must match the
/// order of that array.
/// </summary>
public enum MovingType
{
    Normal = 0,
    Boosting = 1,

    /// <summary>During the special move.</summary>
    Specify = 2,
    _Max = 3,
}

/// <summary>The clips with which a unit walks in each direction, is hit and dies.</summary>
public class ActorAnimation : EntityAnimation
{
    public sealed class MoveClip
    {
        public Clip? m_clip;

        /// <summary>The velocity, in the unit's own space, for which the clip was made.</summary>
        public Vector3 m_velocity;

        internal float Speed, Angle;

        /// <summary>
        /// Must run before ChooseMove compares the clip, because Speed and Angle are not updated
        /// when m_velocity changes later.
        /// </summary>
        internal void Init()
        {
            m_velocity.Y = 0;
            Speed = m_velocity.Length();
            Angle = HorizontalAngle(m_velocity);
        }
    }

    public sealed class MovingGroup
    {
        public MovingType m_type;
        public Clip? m_idleClip;
        public MoveClip[] m_moveClips = [];

        /// <summary>An effect that is shown while the group is active.</summary>
        public NodeTemplate? m_vfxPrefab;

        internal Node? Effect;
    }

    /// <summary>
    /// LeastSpeedSquared is compared with a squared length, so a unit counts as standing up to a
    /// speed of 0.1.
    /// </summary>
    private const float DefaultHitTime = 0.25f, LeastSpeedSquared = 0.01f, CurrentClipFactor = 0.9f;

    public MovingGroup[] m_movingGroup = [new()];
    public Clip? m_destroyAniClip;
    public Clip? m_hitAnimationClip;
    public AudioClip? m_sfxCharacteristic;

    private MovingGroup? m_curMovingGroup;
    private MoveClip? m_bestAnimation;
    private float m_speed, m_angle;

    public MovingType MovingType { get; private set; }

    /// <summary>The angle between a direction and straight ahead, in degrees; positive to the right.</summary>
    public static float HorizontalAngle(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * 57.29578f;

    public override bool InitAnimations()
    {
        if (!base.InitAnimations())
            return false;
        SetAnimationClip(m_destroyAniClip, OVANIMATION_TOPMOST_LAYER, 1, WrapMode.Hold);
        SetAnimationClip(m_hitAnimationClip, OVANIMATION_HIT_LAYER, 1, WrapMode.Once);
        foreach (var group in m_movingGroup)
        {
            SetAnimationClip(group.m_idleClip, OVANIMATION_DEFAULT_LAYER, 1, m_defaultAniClipWrapMode, true);
            foreach (var move in group.m_moveClips)
            {
                move.Init();
                SetAnimationClip(move.m_clip, OVANIMATION_MOVING_LAYER, 1, WrapMode.Loop);
            }
        }
        SetMovingType(MovingType.Normal);
        return true;
    }

    public override bool ResetController()
    {
        if (!base.ResetController())
            return false;
        if (m_destroyAniClip is not null && m_animation![m_destroyAniClip.Name] is { } state)
            state.Time = 0;
        return true;
    }

    protected override float CalculateDefAnimationWeight() => m_speed <= 0 ? 1 : 0;

    public override float Invalidate() => PlayOwn(m_destroyAniClip);

    /// <summary>
    /// Returns the length of the hit clip, or DefaultHitTime if there is no clip, no animation
    /// component or no state for it.
    /// </summary>
    public override float Hit()
    {
        if (m_hitAnimationClip is not { } clip || !m_animation.Alive() || m_animation[clip.Name] is not { } state)
            return DefaultHitTime;
        // A second hit during the clip rewinds it and shows its first pose at once.
        if (state.Enabled)
        {
            state.Time = 0;
            m_animation.Sample();
        }
        else
            m_animation.Play(clip.Name);
        return state.Length;
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (!m_owner.Alive())
            return;
        // The conjugate undoes the unit's rotation. A unit that faces +X and moves along +X gets a
        // velocity along +Z, which is angle 0.
        var velocity = Vector3.Transform(m_moveDirection, Quaternion.Conjugate(m_owner.Node.WorldRotation)) with { Y = 0 };
        m_speed = velocity.LengthSquared() <= LeastSpeedSquared ? 0 : velocity.Length();
        m_angle = HorizontalAngle(velocity);
        if (m_speed <= 0)
        {
            // Forgetting the clip means that the next start is chosen without the bonus for the
            // current clip.
            m_bestAnimation = null;
            return;
        }
        if (m_curMovingGroup is not null)
            ChooseMove(m_curMovingGroup.m_moveClips);
        if (m_bestAnimation?.m_clip is not { } clip || !m_animation.Alive())
            return;
        // A clip that already has its full weight is not faded in again.
        if (m_animation[clip.Name] is not { Enabled: true, Weight: >= 1 })
            m_animation.CrossFade(clip.Name);
        if (m_rotationAnimationClip is not null && m_animation[m_rotationAnimationClip.Name] is { } rotation)
            rotation.Weight = 0;
    }

    private void ChooseMove(MoveClip[] moves)
    {
        if (moves.Length == 1)
        {
            m_bestAnimation = moves[0];
            return;
        }
        var best = float.PositiveInfinity;
        foreach (var move in moves)
        {
            // One degree weighs as much as one unit of speed, and the lowest score wins. The
            // factor stops flickering between neighbours: at 46 degrees and equal speeds, a
            // current forward clip scores 41.4 and stays ahead of a clip at 90 degrees with 44.
            var score = MathF.Abs(Angles.Difference(m_angle, move.Angle)) + MathF.Abs(m_speed - move.Speed);
            if (move == m_bestAnimation)
                score *= CurrentClipFactor;
            if (score < best)
                (m_bestAnimation, best) = (move, score);
        }
    }

    public virtual void SetMovingType(MovingType type)
    {
        MovingType = type;
        if (m_curMovingGroup is { } old)
        {
            if (old.m_idleClip is not null)
                m_animation.OrNull()?.Stop(old.m_idleClip.Name);
            old.Effect.OrNull()?.Destroy();
            old.Effect = null;
        }
        // A type without a group of its own falls back to group 0: with two groups, Specify (2)
        // selects the first.
        m_curMovingGroup = m_movingGroup.Length == 0 ? null : m_movingGroup[(int)type < m_movingGroup.Length ? (int)type : 0];
        if (m_curMovingGroup is not { } group)
            return;
        if (group.m_idleClip is not null)
        {
            m_defaultAniClip = group.m_idleClip;
            m_animation.OrNull()?.Play(group.m_idleClip.Name);
        }
        if (group.m_vfxPrefab is not null)
            group.Effect = group.m_vfxPrefab.Instantiate(Node);
    }

    /// <summary>The sound of the special move.</summary>
    public void InvokeCharacteristic() => m_owner.OrNull()?.PlaySound(m_sfxCharacteristic);
}
