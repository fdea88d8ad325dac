/*
 * Keeps the animation side of a character and replaces its late update and additional action table
 * with empty bodies, so the base versions do not run.
 */
using OVMod.Engine.Motion;
using OVMod.Entity.Ani;

namespace OVMod.Entity;

/// <summary>A unit on display in another player's profile. It plays idle clips and does not fight.</summary>
public class SampleCharacter : Character
{
    public Clip?[] m_additionalAniClips = [];

    protected override void OnLateUpdate() { }

    public override void UpdateAdditionalActionTable() { }

    public override void UpdateAnimationController()
    {
        base.UpdateAnimationController();
        foreach (var clip in m_additionalAniClips)
            m_animationController.OrNull()?.SetAnimationClip(clip, EntityAnimation.OVANIMATION_TOPMOST_LAYER, 1, WrapMode.Default);
    }

    /// <summary>
    /// Gives 0 when there is no living controller or it is not a SampleAnimation.
    /// </summary>
    public float StartReaction() => (m_animationController.OrNull() as SampleAnimation)?.Reaction(false) ?? 0;

    public float StopReaction() => (m_animationController.OrNull() as SampleAnimation)?.Reaction(true) ?? 0;
}
