/*
 * Chains three optional clips on the first animation of the effect. Play starts the unfolding clip
 * and delays the staying clip by its length; Stop drops that delay and folds the effect up.
 */
using OVMod.Engine.Motion;

/// <summary>An effect with three clips: it unfolds, stays, and folds up again when it is stopped.</summary>
public class EffectWithMeshAnimation : OVEffect
{
    public Clip? m_activateAnimationClip, m_activeAnimationClip, m_inactivateAnimationClip;

    private ClipAnimation? Player => m_animation.Count > 0 ? m_animation[0] : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var clip in (Clip?[])[m_activateAnimationClip, m_activeAnimationClip, m_inactivateAnimationClip])
            if (clip is not null)
                Player?.AddClip(clip);
    }

    public override void Play()
    {
        base.Play();
        // A restart must drop the delay of the run before, or the staying clip would cut into the
        // new unfolding.
        CancelDelay(PlayActive);
        if (m_activateAnimationClip is null)
        {
            PlayActive();
            return;
        }
        Player?.Play(m_activateAnimationClip.Name);
        Delay(m_activateAnimationClip.Length, PlayActive);
    }

    private void PlayActive()
    {
        if (m_activeAnimationClip is not null)
            Player?.Play(m_activeAnimationClip.Name);
    }

    public override float Stop()
    {
        // Stopped while unfolding, the effect would otherwise switch to the staying clip in the
        // middle of folding up.
        CancelDelay(PlayActive);
        if (m_inactivateAnimationClip is null)
        {
            ImmDestroy();
            return 0;
        }
        Player?.Play(m_inactivateAnimationClip.Name);
        // The caller gets the seconds that folding takes; the effect is not destroyed here, unlike
        // without a clip.
        return m_inactivateAnimationClip.Length;
    }

    /// <summary>
    /// Left empty so that the base class's late update does not run.
    /// </summary>
    protected override void OnLateUpdate() { }
}
