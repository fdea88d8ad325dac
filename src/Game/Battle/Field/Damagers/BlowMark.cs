using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;

/// <summary>Marks on the floor, which take their size and their time from the blow that they announce.</summary>
public static class BlowMark
{
    /// <summary>Half the width of a mech. A mark covers all places where its middle stands too near.</summary>
    private const float UnitRadius = 0.42f;

    /// <summary>A tick may pass between the time of a blow and the hit.</summary>
    private const float Tick = 0.05f;

    /// <summary>Gives a mark the size of a blow, if the object has one: a disc for an explosion, a lane for a shot.</summary>
    /// <param name="seconds">The time until the explosion or the shot. The lane stays until the shot has passed</param>
    public static void Announce(Node? mark, NodeTemplate? blow, float seconds)
    {
        if (mark?.GetBelow<DangerView>(true) is not { } view || OVPoolManager.Look(blow)?.Get<OVExplosive>() is not { } damager)
            return;
        (view.Size, view.Length, view.Seconds) = (damager.m_radius + UnitRadius, 0, seconds);
        if (damager is OVProjectile shot)
        {
            view.Length = shot.m_distance + view.Size;
            seconds += shot.m_distance / shot.m_speed;
        }
        if (mark.Get<OVEffect>() is { } effect)
            effect.m_duration = seconds + Tick;
    }
}
