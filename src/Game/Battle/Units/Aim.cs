namespace OVMod.Entity;

/// <summary>
/// What a unit does while its player holds the attack key: whom it attacks, and whether it strikes or walks on. A unit on
/// automatic control chooses by its tactics instead.
/// </summary>
public sealed class Aim(Character unit)
{
    /// <summary>For so long a unit that stands strikes in vain at a target that the player has picked.</summary>
    private const float PickedSeconds = 3;

    /// <summary>The targets that have been selected since all enemies had their turn.</summary>
    private readonly HashSet<int> m_latestTargetList = [];
    private Actor? m_picked;
    private double m_pickedUntil;
    private Predicate<Actor>? m_canStrike;

    /// <summary>Called in each tick in which the unit obeys.</summary>
    /// <param name="isHeld">The attack key is down</param>
    /// <param name="isNew">It has just been pressed. Such a press always strikes</param>
    /// <param name="isSteered">The player also walks. A blow in vain would nail the unit to its place, so it walks on until it can strike its target</param>
    public void Attack(bool isHeld, bool isNew, bool isSteered)
    {
        if (isSteered || !isHeld)
            m_pickedUntil = GameTime.Now + PickedSeconds; // the player may be on his way there
        if (isHeld)
            Choose();
        unit.ActiveWeapon(isHeld && (isNew || !isSteered || CanStrike(unit.Target)));
    }

    /// <summary>
    /// Whether the held attack key hurts an enemy from where the unit stands. Without a gun it rushes at him, or steps ahead
    /// with each blow.
    /// </summary>
    public bool CanStrike(Actor? enemy)
    {
        if (!enemy.Alive() || unit.ActionTable is not { } table)
            return false;
        if (unit.Weapon is not { Shoots: true } && unit.CalculateDistanceToTarget(enemy) < ActionDash.MIN_DISTANCE)
            return true;
        return (unit.Weapon is { Shoots: true } ? !IsTooFar(enemy) : table.CanRush) && !unit.Controller!.IsBlockedForward(enemy);
    }

    /// <summary>Whether an enemy is out of reach of a shot or a blow.</summary>
    public bool IsTooFar(Actor enemy) => unit.ActionTable is { } table
        && unit.CalculateDistanceToTarget(enemy) > table.MaxRange * (unit.Weapon is { Shoots: true } ? ActionRange.RangeFactor : 1);

    /// <summary>Selects the next enemy for the player: from near to far, crates last, and nobody twice before all had their turn.</summary>
    public void PickNext()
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
        (m_picked, m_pickedUntil) = (next, GameTime.Now + PickedSeconds);
        unit.OnUpdateTarget(next);
    }

    /// <summary>A target out of reach or behind cover makes room for the nearest enemy whom the unit can strike. So does a crate.</summary>
    private void Choose()
    {
        if (unit.Target is not { } target || target == m_picked && GameTime.Now < m_pickedUntil)
            return;
        if ((target is Item || IsTooFar(target) || !CanStrike(target)) && unit.FindNearestFoe(unit.m_visibility, m_canStrike ??= CanStrike) is { } other && other != target)
            unit.OnUpdateTarget(other);
    }

    private int CompareRank(Actor a, Actor b) => a.Node.Layer != b.Node.Layer ? a.Node.Layer.CompareTo(b.Node.Layer)
        : a is Item != b is Item ? (a is Item).CompareTo(b is Item)
        : unit.CalculateDistanceToTarget(a).CompareTo(unit.CalculateDistanceToTarget(b));
}
