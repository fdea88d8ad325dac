using OVMod.Entity;

namespace OVMod.Field;

// What the player has to do now. Automatic control, the arrow, the texts, the lights and the camera all follow this one answer.
public partial class Phase
{
    /// <summary>Within this distance from a thing to guard nothing leads a player back to it.</summary>
    private const float GuardRange = 6;

    /// <summary>How far from an ambush a switch may lie that triggers it.</summary>
    private const float SwitchReach = 1.5f;

    /// <summary>The next step is looked for from a place that lies so much nearer to the last one, so that it does not go to and fro between two.</summary>
    private const float Loyalty = 0.15f;

    /// <summary>What the player has to do now, as seen from where his unit stands. It is found anew in each tick.</summary>
    public NextStep NextStep { get; private set; }

    /// <summary>The next step in the running phase of the battle.</summary>
    public static NextStep PlayersStep =>
        Scene.Play.Instance.OrNull() is { IsPlaying: true, IsPhasePlaying: true } play ? play.PhaseController.OrNull()?.GetCurrentPhase()?.NextStep ?? default : default;

    /// <summary>How many switches the player can step on now.</summary>
    public int WaitingSwitches
    {
        get
        {
            var count = 0;
            foreach (var device in Devices)
                count += IsWaitingSwitch(device) ? 1 : 0;
            return count;
        }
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

    /// <summary>Tells a player's unit where to go under automatic control.</summary>
    public void Lead(Actor unit) => SetDestination(unit, FindNextStep(unit.Node.WorldPosition));

    /// <summary>Looks for the next step, and sends the player's unit there under automatic control.</summary>
    private void UpdateNextStep()
    {
        var unit = Scene.Play.Instance.OrNull()?.Participant?.GetActivatedCharacterEntity().OrNull();
        var from = unit?.Node.WorldPosition ?? default;
        NextStep = FindNextStep(NextStep.Kind == StepKind.None ? from : Vector3.Lerp(from, NextStep.Place, Loyalty));
        if (unit is not null)
            SetDestination(unit, NextStep);
    }

    private static void SetDestination(Actor unit, NextStep step)
    {
        if (step.Kind == StepKind.None)
            unit.ClearDestination();
        else
            unit.Destination = step.Place;
    }

    private NextStep FindNextStep(Vector3 from)
    {
        if (m_isWayOpen || IsClearPhase())
            return FindDevice(from, StepKind.Switch) ?? FindDevice(from, StepKind.Pad) ?? (GetDestination() is { } gate ? new(StepKind.Gate, gate.WorldPosition) : default);
        if (Ward is not { } ward)
            return FindFoe(from);
        // Where the phase ends by its time, no enemy leads the player away from what he guards.
        var place = ward.Node.WorldPosition;
        if (Controller is { m_phaseDuration: <= 0 } && FindFoe(place) is { Kind: not StepKind.None } foe)
            return foe;
        return Vector3.Distance(from, place) > GuardRange ? new(StepKind.Guard, place) : default;
    }

    /// <summary>The nearest enemy on the field; without one, an ambush or the switch that triggers it; before the start, the middle of all enemies.</summary>
    private NextStep FindFoe(Vector3 from)
    {
        Vector3? nearest = null, ambush = null;
        var middle = Vector3.Zero;
        foreach (var enemy in m_enemyDict.Values)
        {
            var place = enemy.Node.WorldPosition;
            middle += place / m_enemyDict.Count;
            if (enemy.Node.IsActive)
                nearest = Nearer(from, nearest, place);
        }
        if (nearest is { } foe)
            return new(StepKind.Fight, foe);
        if (!m_isStarted)
            return m_enemyDict.Count == 0 ? default : new(StepKind.Fight, middle);
        foreach (var group in m_groups)
            if (group is Entity.Group.Trigger { WaitingPlace: { } place })
                ambush = Nearer(from, ambush, place);
        if (ambush is not { } goal)
            return default;
        return FindDevice(goal, StepKind.Switch) is { } trigger && Vector3.Distance(trigger.Place, goal) < SwitchReach ? trigger : new(StepKind.Scout, goal);
    }

    /// <summary>The nearest switch that has not been used yet, or the nearest pad.</summary>
    private NextStep? FindDevice(Vector3 from, StepKind kind)
    {
        Vector3? nearest = null;
        foreach (var device in Devices)
            if (kind == StepKind.Switch ? IsWaitingSwitch(device) : device is Mover { IsOneWay: true })
                nearest = Nearer(from, nearest, device.Node.WorldPosition);
        return nearest is { } place ? new(kind, place) : null;
    }

    /// <summary>Some switches appear a moment after the last enemy has fallen. They count as soon as the way is open.</summary>
    private bool IsWaitingSwitch(Interactional device) => device is DoorController { IsWaiting: true } && (device.Node.IsActive || m_isWayOpen);

    private static Vector3 Nearer(Vector3 from, Vector3? best, Vector3 place) =>
        best is { } other && Vector3.DistanceSquared(other, from) <= Vector3.DistanceSquared(place, from) ? other : place;
}
