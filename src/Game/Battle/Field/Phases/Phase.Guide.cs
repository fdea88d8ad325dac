using OVMod.Entity;

namespace OVMod.Field;

// Where the player's unit goes under automatic control. The unit's states of behaviour only walk to the destination set here.
public partial class Phase
{
    /// <summary>Within this distance from a thing to guard nothing leads a player back to it.</summary>
    private const float GuardRange = 6;

    /// <summary>The place of the first ambush that has not been triggered yet; null when there is none.</summary>
    public Vector3? WaitingAmbush
    {
        get
        {
            foreach (var group in m_groups)
                if (m_isStarted && group is Entity.Group.Trigger { WaitingPlace: { } place })
                    return place;
            return null;
        }
    }

    /// <summary>True while the way on needs a switch or a pad. Some appear a moment after the last enemy has fallen, and count before.</summary>
    public bool NeedsDevice => FindDevicePlace(default) is not null;

    /// <summary>
    /// Tells a player's unit where to go under automatic control: to the gate or, while that is closed, to the enemy or
    /// device that keeps it closed. At the gate the unit would wait for ever.
    /// </summary>
    public void Lead(Actor unit) => SetDestination(unit, FindWayOn(unit.Node.WorldPosition));

    private Vector3? FindWayOn(Vector3 from) =>
        m_isWayOpen || IsClearPhase() ? FindDevicePlace(from) ?? GetDestination()?.WorldPosition : FindFoePlace(from);

    /// <summary>
    /// What matters now to a player whose unit stands at that place: where the phase goes on or, while something has to be
    /// guarded, the thing itself. Enemies lead him away from it only where the phase does not end by its time.
    /// </summary>
    public Vector3? FindPlayerGoal(Vector3 from)
    {
        if (m_isWayOpen || Ward is not { } ward)
            return FindWayOn(from);
        var place = ward.Node.WorldPosition;
        if (Controller is { m_phaseDuration: <= 0 })
            foreach (var enemy in m_enemyDict.Values)
                if (enemy.Node.IsActive)
                    return FindFoePlace(place);
        return Vector3.Distance(from, place) > GuardRange ? place : null;
    }

    /// <summary>What the player has to guard in this phase; null for nothing.</summary>
    public Actor? Ward
    {
        get
        {
            if (m_specifyEscortObject.Alive())
                return m_specifyEscortObject;
            foreach (var target in m_protectTargetDict.Values)
                if (target.Alive() && target.Node.IsActive)
                    return target;
            return null;
        }
    }

    private static void SetDestination(Actor unit, Vector3? place)
    {
        if (place is { } goal)
            unit.Destination = goal;
        else
            unit.ClearDestination();
    }

    /// <summary>The place of the nearest enemy on the field; without one, of a waiting ambush; before the start, the middle of all enemies.</summary>
    private Vector3? FindFoePlace(Vector3 from)
    {
        Vector3? nearest = null;
        var middle = Vector3.Zero;
        foreach (var enemy in m_enemyDict.Values)
        {
            var place = enemy.Node.WorldPosition;
            middle += place / m_enemyDict.Count;
            if (enemy.Node.IsActive && (nearest is not { } best || Vector3.DistanceSquared(place, from) < Vector3.DistanceSquared(best, from)))
                nearest = place;
        }
        return nearest ?? WaitingAmbush ?? (m_isStarted || m_enemyDict.Count == 0 ? null : middle);
    }

    /// <summary>The place of the nearest switch that has not been used yet, or of a pad.</summary>
    private Vector3? FindDevicePlace(Vector3 from)
    {
        Vector3? nearest = null;
        foreach (var device in Devices)
            if (device is DoorController { IsWaiting: true } or Mover { IsOneWay: true } && device.Node.WorldPosition is var place
                && (nearest is not { } best || Vector3.DistanceSquared(place, from) < Vector3.DistanceSquared(best, from)))
                nearest = place;
        return nearest;
    }

    /// <summary>Points the player's unit to where the phase goes on.</summary>
    public void LeadPlayer()
    {
        if (Scene.Play.Instance.OrNull()?.Participant?.GetActivatedCharacterEntity().OrNull() is { } unit)
            Lead(unit);
    }
}
