namespace OVMod.Entity;

/// <summary>
/// What a unit does while its player holds the attack key: whom it attacks, and whether it strikes or walks on. A unit on
/// automatic control chooses by its tactics instead.
/// </summary>
public sealed class Aim(Character unit)
{
    /// <summary>For so long a target that the player has picked stays, also if the unit cannot strike it.</summary>
    private const float PickedSeconds = 3;

    /// <summary>Shots fly so much farther than the distance at which the unit would go no nearer.</summary>
    private const float ShotReserve = 1.3f;

    /// <summary>The targets that have been selected since all enemies had their turn.</summary>
    private readonly HashSet<int> m_latestTargetList = [];
    private double m_pickedUntil;
    private Predicate<Actor>? m_canStrike;

    /// <summary>Called in each tick in which the unit obeys.</summary>
    /// <param name="isHeld">The attack key is down</param>
    /// <param name="isNew">It has just been pressed. Such a press always strikes</param>
    /// <param name="isSteered">The player also walks. A blow would nail the unit to its place, so it walks until its target is within reach</param>
    public void Attack(bool isHeld, bool isNew, bool isSteered)
    {
        if (isHeld)
            Choose();
        unit.ActiveWeapon(isHeld && (isNew || !isSteered || CanStrike(unit.Target)));
    }

    /// <summary>Whether somebody is within reach and, for a weapon that shoots, not behind cover.</summary>
    public bool CanStrike(Actor? enemy) => enemy.Alive() && unit.CalculateDistanceToTarget(enemy) <= unit.ActionTable?.MaxRange
        && !(unit.Weapon is { Shoots: true } && unit.Controller!.IsBlockedForward(enemy));

    /// <summary>
    /// Whether the held attack key hurts the target from where the unit stands. Without a gun it rushes at the target, or steps
    /// ahead with each blow.
    /// </summary>
    public bool CanStrikeTarget
    {
        get
        {
            if (unit is not { Target: { } target, ActionTable: { } table })
                return false;
            var distance = unit.CalculateDistanceToTarget(target);
            if (unit.Weapon is not { Shoots: true } && distance < ActionDash.MIN_DISTANCE)
                return true;
            return (unit.Weapon is { Shoots: true } ? !IsTargetTooFar : table.CanRush) && !unit.Controller!.IsBlockedForward(target);
        }
    }

    /// <summary>Whether the target is out of reach of a shot or a blow.</summary>
    public bool IsTargetTooFar => unit is { Target: { } target, ActionTable: { } table }
        && unit.CalculateDistanceToTarget(target) > table.MaxRange * (unit.Weapon is { Shoots: true } ? ShotReserve : 1);

    /// <summary>Selects the next enemy for the player, who may want one that the unit cannot strike yet.</summary>
    public void PickNext()
    {
        SelectNext();
        m_pickedUntil = GameTime.Now + PickedSeconds;
    }

    /// <summary>Finds a target if there is none. One that the unit cannot strike makes room for the nearest enemy whom it can. So does a crate.</summary>
    private void Choose()
    {
        if (unit.Target is not { } target)
        {
            SelectNext();
            return;
        }
        if (GameTime.Now >= m_pickedUntil && (target is Item || !CanStrike(target)) && unit.FindNearestFoe(unit.m_visibility, m_canStrike ??= CanStrike) is { } other)
            unit.OnUpdateTarget(other);
    }

    /// <summary>Selects the next enemy, from near to far and crates last. Nobody is selected twice before all were.</summary>
    private void SelectNext()
    {
        if (unit.FindNearestEnemyList(unit.m_visibility) is not { } enemies)
            return;
        enemies.Sort(CompareRank);
        if (enemies.Find(enemy => enemy != unit.Target && !m_latestTargetList.Contains(enemy.Node.Id)) is not { } next)
        {
            m_latestTargetList.Clear();
            next = enemies.Find(enemy => enemy != unit.Target);
        }
        if (next is null)
            return;
        m_latestTargetList.Add(next.Node.Id);
        unit.OnUpdateTarget(next);
    }

    private int CompareRank(Actor a, Actor b) => a.Node.Layer != b.Node.Layer ? a.Node.Layer.CompareTo(b.Node.Layer)
        : unit.CalculateDistanceToTarget(a).CompareTo(unit.CalculateDistanceToTarget(b));
}
