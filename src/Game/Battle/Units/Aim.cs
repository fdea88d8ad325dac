namespace OVMod.Entity;

/// <summary>
/// What a unit does while its player holds the attack key: whom it attacks, and whether it strikes or walks on. A unit on
/// automatic control chooses by its tactics instead.
/// </summary>
public sealed class Aim(Character unit)
{
    /// <summary>For so long a gun fires in vain at a target that the player has picked.</summary>
    private const float PickedSeconds = 3;

    /// <summary>The size of a shot, and how far beside the unit's middle it flies, because the gun is in the right hand.</summary>
    private const float ShotRadius = 0.35f, ShotOffset = 0.15f;

    /// <summary>The targets that have been selected since all enemies had their turn.</summary>
    private readonly HashSet<int> m_latestTargetList = [];
    private double m_pickedUntil;
    private Predicate<Actor>? m_reaches;

    private bool Shoots => unit.Weapon is { Shoots: true };

    /// <summary>Called in each tick in which the unit obeys.</summary>
    /// <param name="isHeld">The attack key is down</param>
    /// <param name="isSteered">
    /// The player also walks. Blows in the air would nail a blade to its place. So it leaves a target that it does not reach for
    /// one that it does, like a gun, and otherwise goes on
    /// </param>
    public void Attack(bool isHeld, bool isSteered)
    {
        var isChoosing = Shoots || isSteered;
        if (isHeld && unit.Target is null)
            SelectNext();
        else if (isHeld && isChoosing && GameTime.Now >= m_pickedUntil && !Reaches(unit.Target)
            && unit.FindNearestFoe(unit.m_visibility, m_reaches ??= Reaches) is { } other)
            unit.OnUpdateTarget(other);
        unit.ActiveWeapon(isHeld && (Shoots || !isSteered || Reaches(unit.Target)));
    }

    /// <summary>
    /// Whether the held attack key hurts an enemy from where the unit stands. Without a gun it also steps ahead with each blow.
    /// </summary>
    public bool CanStrike(Actor? enemy) =>
        CanHit(enemy) || !Shoots && enemy.Alive() && unit.CalculateDistanceToTarget(enemy) < ActionDash.MIN_DISTANCE;

    /// <summary>
    /// Whether the held key of a unit that walks hits an enemy. A rush that has to wait for the end of a blow does not count: the
    /// blade ends its combo instead, and gets there sooner.
    /// </summary>
    private bool Reaches(Actor? enemy) => CanHit(enemy) && (unit.ActionTable!.CurAction is null or ActionDash || !IsTooFar(enemy!));

    /// <summary>Whether the next shot, blow or rush hits an enemy.</summary>
    private bool CanHit(Actor? enemy) => enemy.Alive() && unit.ActionTable is { } table
        && (Shoots ? !IsTooFar(enemy) && !IsCovered(enemy) : !IsTooFar(enemy) || table.CanRush && !IsCovered(enemy));

    /// <summary>Whether an enemy is out of reach of a shot or a blow.</summary>
    public bool IsTooFar(Actor enemy) => unit.ActionTable is { } table
        && unit.CalculateDistanceToTarget(enemy) > table.MaxRange * (Shoots ? ActionRange.RangeFactor : 1);

    /// <summary>Whether a wall stops a shot on its way to an enemy.</summary>
    private bool IsCovered(Actor enemy)
    {
        var way = Vector3.Normalize(enemy.HitPosition - unit.HitPosition);
        var start = unit.HitPosition + Vector3.Cross(Vector3.UnitY, way) * ShotOffset;
        var length = unit.CalculateDistanceToTarget(enemy) - ShotRadius;
        for (var flown = ShotRadius; flown < length; flown += ShotRadius) // what stands behind the unit stops no shot
            if (Entity.Overlap(start + way * flown, ShotRadius, OVDamager.StaticLayers).Count > 0)
                return true;
        return false;
    }

    /// <summary>Selects the next enemy for the player.</summary>
    public void PickNext()
    {
        SelectNext();
        m_pickedUntil = GameTime.Now + PickedSeconds;
    }

    /// <summary>Lets all enemies have their turn again.</summary>
    public void ForgetTurns() => m_latestTargetList.Clear();

    /// <summary>From near to far, and nobody twice before all had their turn.</summary>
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
