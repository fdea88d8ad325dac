/*
 * Extends the common clip set of a unit with those of a mech: tagging in and out, victory, defeat,
 * reactions and a guard pose. InitAnimations selects the weapon first and then registers the
 * clips, and the other methods play them through PlayOwn, which gives 0 for a clip that isn't set.
 * SetMovingType decides whether a special move is shown as walking with the guard pose on top.
 * Victory and Defeat share Pose, which can also start a camera crane.
 */
using OVMod.Cam;
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Entity;
using OVMod.Entity.Ani;

namespace KW.Entity.Ani;

/// <summary>The clips of a mech for one type of weapon.</summary>
public class KWMechAnimation : ActorAnimation
{
    /// <summary>The weapon type, for example "M_TWO". Each type has its own clips under the same names.</summary>
    public string m_weapon = "M_UNARMED";

    public Clip? m_tagInAnimationClip;
    public Clip? m_tagOutAnimationClip;
    public Clip? m_victoryAnimationClip;
    public Clip? m_defeatAnimationClip;
    public Clip? m_touchReactionClip;
    public Clip? m_dispatchClip;

    /// <summary>Played on the upper body while a defender guards.</summary>
    public Clip? m_guardClip;

    public Jimmyjib? m_victoryJimmyjib;
    public Jimmyjib? m_defeatJimmyjib;

    public override bool InitAnimations()
    {
        // The weapon must be set before the base class registers any clip, because the clips of
        // all weapon types share the same names.
        if (m_animation.OrNull() is MechAnimation mech)
            mech.Weapon = m_weapon;
        if (!base.InitAnimations())
            return false;
        SetAnimationClip(m_tagInAnimationClip, OVANIMATION_TOPMOST_LAYER, 1, WrapMode.Once);
        SetAnimationClip(m_tagOutAnimationClip, OVANIMATION_TOPMOST_LAYER, 1, WrapMode.Once);
        SetAnimationClip(m_victoryAnimationClip, OVANIMATION_TOPMOST_LAYER, 1, WrapMode.Hold);
        SetAnimationClip(m_defeatAnimationClip, OVANIMATION_TOPMOST_LAYER, 1, WrapMode.Hold);
        SetAnimationClip(m_touchReactionClip, OVANIMATION_TOPMOST_LAYER, 0, WrapMode.Once);
        SetAnimationClip(m_dispatchClip, OVANIMATION_TOPMOST_LAYER, 0, WrapMode.Hold);
        SetAnimationClip(m_guardClip, OVANIMATION_MIX_LAYER, 1, WrapMode.Hold);
        // Must follow the registration of the guard clip, whose state it looks up. If the owner is
        // no Actor or has no such mount, the call returns false and the guard clip stays on its
        // layer without the limit.
        SetAnimationMix((m_owner as Actor)?.FindMountTransform("MIX_TRANSFORM"), m_guardClip);
        return true;
    }

    /// <summary>A guarding defender keeps walking during its special move; all other units glide.</summary>
    public override void SetMovingType(MovingType type)
    {
        // All three conditions must hold. A defender with a guard clip that gets Specify passes
        // Normal to the base class and plays the guard; any other vocation passes Specify on
        // unchanged.
        var guards = type == MovingType.Specify && m_guardClip is not null && (m_owner.OrNull() as Actor)?.VOCATION == "DEFENDER";
        base.SetMovingType(guards ? MovingType.Normal : type);
        if (guards)
            Play(m_guardClip!.Name, WrapMode.Hold);
        else if (m_guardClip is not null)
            Stop(m_guardClip.Name);
    }

    public override float TagIn() => PlayOwn(m_tagInAnimationClip);

    public override float TagOut() => PlayOwn(m_tagOutAnimationClip);

    public override void Victory(Camera? mainCamera, bool usingCameraAction) =>
        Pose(m_victoryAnimationClip, m_victoryJimmyjib, mainCamera, usingCameraAction);

    public override void Defeat(Camera? mainCamera, bool usingCameraAction) =>
        Pose(m_defeatAnimationClip, m_defeatJimmyjib, mainCamera, usingCameraAction);

    private void Pose(Clip? clip, Jimmyjib? crane, Camera? mainCamera, bool usingCameraAction)
    {
        PlayOwn(clip);
        // The pose plays in any case; only the crane depends on the caller's wish and on one being
        // assigned. It gets its camera before it is activated.
        if (!usingCameraAction || !crane.Alive())
            return;
        crane.Set(mainCamera, null);
        crane.Activate();
    }

    public void TouchReaction() => PlayOwn(m_touchReactionClip);

    public void Dispatch() => PlayOwn(m_dispatchClip);
}
