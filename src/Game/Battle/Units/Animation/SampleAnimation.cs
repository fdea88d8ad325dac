/*
 * Adds an idle clip, started by chance from the late update, and a reaction clip to the common
 * set. Both are registered in InitAnimations, so Initialize must run before either can play.
 */
using OVMod.Engine.Motion;

namespace OVMod.Entity.Ani;

/// <summary>A unit on display: it plays an idle clip at times, and a reaction on request.</summary>
public class SampleAnimation : EntityAnimation
{
    public const float IDLE_ANIMATION_CHECK_TIME = 2;

    public Clip? m_idleAniClip;
    public Clip? m_reactionAniClip;

    private double m_latestIdleAnimationTime;

    public override bool InitAnimations()
    {
        if (!base.InitAnimations())
            return false;
        SetAnimationClip(m_idleAniClip, OVANIMATION_DEFAULT_LAYER, 1, WrapMode.Once);
        SetAnimationClip(m_reactionAniClip, OVANIMATION_TOPMOST_LAYER, 1, WrapMode.Hold);
        return true;
    }

    public override float Invalidate() => 0;

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (m_idleAniClip is null || GameTime.Now <= m_latestIdleAnimationTime + IDLE_ANIMATION_CHECK_TIME)
            return;
        if (GameRandom.Value > 0.5f)
            PlayOwn(m_idleAniClip);
        // Also set when the draw fails; otherwise it would be repeated in each frame and soon
        // succeed, instead of at about half of the checks.
        m_latestIdleAnimationTime = GameTime.Now;
    }

    /// <summary>Plays the reaction clip, forwards or backwards.</summary>
    public float Reaction(bool isReverse)
    {
        if (m_reactionAniClip is null || PlayOwn(m_reactionAniClip) <= 0)
            return 0;
        var state = m_animation![m_reactionAniClip.Name]!;
        // Speed and time are both set each time, as the state keeps its values. Backwards must
        // begin at the end: from 0 there is nothing left to play.
        state.Speed = isReverse ? -1 : 1;
        state.Time = isReverse ? state.Length : 0;
        return state.Length;
    }
}
