using OVMod.Entity;

namespace OVMod.UI;

// The player always sees his unit and its target, also behind other things.
public abstract partial class UnitPlayHud
{
    /// <summary>The colours of the ring under the player's unit and of the corners around its target. The target's lower alpha keeps it from being painted over the unit.</summary>
    private static readonly Color s_ownColour = new(0.05f, 0.63f, 1), s_targetColour = new(1, 0.43f, 0.03f, 0.9f);

    /// <summary>Shows what is hidden of both, except while a technique or the battle's end has the camera.</summary>
    private void KeepInSight()
    {
        if (m_playScene.OrNull() is not { IsPlaying: true, Participant.FollowedUnit: { } unit } || Cam.Controller.Active is not { Enabled: true } || !unit.IsLive())
            return;
        Silhouette.Show(unit, s_ownColour);
        if (unit.Target is { } target && target.IsLive())
            Silhouette.Show(target, s_targetColour);
    }
}
