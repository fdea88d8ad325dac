using OVMod.Engine.Navigation;
using OVMod.Entity;

namespace OVMod.UI;

// Whom the player's unit attacks, and how it gets to him.
public abstract partial class UnitPlayHud
{
    /// <summary>Seconds between two looks for a better target.</summary>
    private const float AimInterval = 0.2f;

    /// <summary>Up to this distance a boss stays the target though others are nearer, and so do others who have been hit. Blows push units back.</summary>
    private const float StayRange = 4;

    /// <summary>So much nearer must another enemy be to take the target's place, so that the mark does not go to and fro between two.</summary>
    private const float NearerShare = 0.85f, NearerBy = 0.2f;

    /// <summary>So much nearer must an enemy be who attacks the unit at close quarters to take the place of a target that has been hit.</summary>
    private const float MuchNearer = 2.5f;

    /// <summary>After so many seconds in which the unit cannot strike it, or in which a boss is far away, a target that has been hit can lose its place to others.</summary>
    private const float MostMissed = 2;

    /// <summary>The cosine of the angle up to which a direction leads clearly to or away from somebody.</summary>
    private const float Clearly = 0.5f;

    /// <summary>After so many seconds at a wall nobody retreats any more. Each second of fight takes a part of that, so that a new way out is tried.</summary>
    private const float MostStuck = 0.15f, StuckKept = 0.3f, Forgetting = 0.1f;

    /// <summary>The share of its speed at which a unit gets on, and the cosine up to which a direction is still the same.</summary>
    private const float Headway = 0.3f, SameWay = 0.9f;

    /// <summary>A combination goes on against its target up to so many times the weapon's range.</summary>
    private const float ComboReach = 1.2f;

    /// <summary>After so many seconds in which a held attack button has no effect, a picked target is given up.</summary>
    private const float MostIdle = 1;

    /// <summary>From here on an enemy in the line of fire can take the place of the one behind him.</summary>
    private const float CloseRange = 3;

    /// <summary>
    /// An enemy who attacks a friend counts as so much nearer. Who is behind cover, and what cannot fight, count as so much
    /// farther away.
    /// </summary>
    private const float FriendInNeed = 0.5f, Covered = 100, Harmless = 1000;

    /// <summary>Half the width of the way that a shot needs, in metres.</summary>
    private const float ShotRadius = 0.3f;

    /// <summary>A corner of the way that is nearer than this has been passed.</summary>
    private const float LeastStep = 0.35f;

    private readonly HashSet<int> m_latestTargetList = [];

    /// <summary>
    /// The target that the player has picked himself. It stays the target wherever it is. Only if it is too far away and he
    /// stands there with the attack button held, an enemy whom the unit can strike soon takes its place.
    /// </summary>
    private Actor? m_pickedTarget;

    /// <summary>The target at the last look. When it is gone, the next look follows at once.</summary>
    private Actor? m_aimed;
    private Character? m_aimingUnit;
    private float m_aimTime, m_idleTime;

    /// <summary>For how long the target has been out of reach or behind cover, or a boss farther away than <see cref="StayRange"/>.</summary>
    private float m_missedTime;

    /// <summary>The boss whom the unit has left because he was away for long. He is the target again as soon as he is near.</summary>
    private Actor? m_leftBoss;
    private readonly List<Vector3> m_corners = [];

    /// <summary>For how long something has stopped the unit on its way, the way itself, and where the unit was in the last frame.</summary>
    private float m_stuckTime;
    private Vector3 m_steeredWay, m_lastPlace;

    /// <summary>
    /// Chooses the target for a player who has not picked one: the nearest enemy, and not the first one that the unit has seen.
    /// Whom the unit fights stays its target until he is dead, unless he gets away or another one attacks the unit at close quarters.
    /// </summary>
    private void Aim(Character unit, Vector3 direction)
    {
        m_aimTime -= GameTime.Delta;
        if (m_aimingUnit != unit)
            TakeOver(unit);
        var target = unit.Target;
        if (target is not null && target == m_aimed && m_aimTime > 0 || unit.ActionTable is not { IsExclusiveAction: false } table
            || unit.FindNearestEnemyList(Scene.Play.GlobalVisibility ? Utils.FloatMaxValue : unit.m_visibility) is not { } enemies)
            return;
        m_aimTime = AimInterval;
        var isMissed = target is Boss ? unit.CalculateDistanceToTarget(target) > StayRange : IsOutOfReach(unit);
        m_missedTime = isMissed && target == m_aimed ? m_missedTime + AimInterval : 0;
        var isPicked = target is not null && target == m_pickedTarget && !(target is Item && enemies.Exists(enemy => IsFoeNear(unit, enemy)));
        if (isPicked && m_idleTime < MostIdle)
            return;
        var best = FindBest(unit, table, target, enemies);
        if (target is Boss && best != target)
            m_leftBoss = target;
        if (best is null || unit.CalculateDistanceToTarget(best) > StayRange && !(best == target && IsFought(unit, table, best)))
            best = FindLanding(unit) ?? best;
        if (!isPicked && target is not null && IsRetreat(unit, direction) && enemies.Find(enemy => IsInWay(unit, table, enemy, direction)) is { } other)
            (best, m_leftBoss) = (other, null);
        if (best != target && (!isPicked || IsNear(unit, best)))
        {
            unit.OnUpdateTarget(best);
            m_missedTime = 0;
        }
        m_aimed = unit.Target;
    }

    /// <summary>Lets a unit that has just come in attack the enemy whom the last one has fought.</summary>
    private void TakeOver(Character unit)
    {
        if (m_aimingUnit is not null && m_aimed.Alive() && m_aimed.IsAttackable() && IsFoeNear(unit, m_aimed))
            unit.OnUpdateTarget(m_aimed);
        m_aimingUnit = unit;
    }

    /// <summary>The nearest enemy who is landing right beside the unit. Nobody can hurt him yet, but the unit gets ready for him.</summary>
    private static Actor? FindLanding(Character unit)
    {
        var (nearest, least) = (default(Actor), StayRange);
        foreach (var collider in Entity.Entity.Overlap(unit.GetPosition(), StayRange, unit.m_hostileLayerMask))
            if (collider.Get<Actor>() is { IsLanding: true } enemy && unit.CalculateDistanceToTarget(enemy) is var distance && distance < least)
                (nearest, least) = (enemy, distance);
        return nearest;
    }

    /// <summary>
    /// The enemy to attack next. A boss who has been hit stays the target as far as a fight reaches, unless he is away for long and
    /// another one attacks the unit at close quarters.
    /// </summary>
    private Actor? FindBest(Character unit, ActionOperator table, Actor? target, List<Actor> enemies)
    {
        if (m_leftBoss is { } boss && target is not Boss && enemies.Contains(boss) && unit.CalculateDistanceToTarget(boss) <= StayRange)
            return boss;
        var (best, least, isFought) = (target, Utils.FloatMaxValue, false);
        if (target is not null)
        {
            var distance = unit.CalculateDistanceToTarget(target);
            isFought = IsFought(unit, table, target);
            if (target is Boss && (distance <= StayRange || isFought && m_missedTime < MostMissed)
                || target is not Item && distance <= table.MaxRange * ComboReach && table.CurAction is ActionMelee)
                return target;
            least = isFought ? distance - MuchNearer : CountedDistance(unit, target) * NearerShare - NearerBy;
        }
        foreach (var enemy in enemies)
            if (enemy != target && (!isFought || IsAssailant(unit, enemy)) && CountedDistance(unit, enemy) is var distance && distance < least)
                (best, least) = (enemy, distance);
        return best is not null && best != target && unit.WeaponType.StartsWith('R') ? FirstInLine(unit, best, enemies) : best;
    }

    /// <summary>Whether the unit has hit its target and can go on with it.</summary>
    private bool IsFought(Character unit, ActionOperator table, Actor target) =>
        target is not Item && target.Life < target.MaxLife && (target is Boss || m_missedTime < MostMissed)
        && unit.CalculateDistanceToTarget(target) <= (target is Boss ? Actor.FightRange : Math.Max(table.MaxRange, StayRange));

    /// <summary>Whether an enemy attacks the unit at close quarters.</summary>
    private static bool IsAssailant(Character unit, Actor enemy) => enemy.Target == unit && unit.CalculateDistanceToTarget(enemy) < CloseRange;

    private static bool IsFoeNear(Character unit, Actor enemy) => enemy is not Item && IsNear(unit, enemy);

    /// <summary>Whether the unit is steered towards an enemy whom it can strike at once.</summary>
    private static bool IsInWay(Character unit, ActionOperator table, Actor enemy, Vector3 direction) =>
        enemy is not Item && unit.CalculateDistanceToTarget(enemy) <= table.MaxRange && CosineTo(unit, enemy, direction) > Clearly;

    /// <summary>
    /// Whether a unit that cannot walk while it strikes is steered clearly away from its target. Who does that wants to get
    /// away and not to begin the next blow. Slow guns still fire at whom they have left behind.
    /// </summary>
    private bool IsRetreat(Character unit, Vector3 direction) =>
        direction != Vector3.Zero && m_stuckTime < MostStuck && unit is { Target: { } target, ActionTable: { } table } && unit.WeaponType is not ("R_ONE" or "R_DUAL")
        && (!unit.WeaponType.StartsWith('R') || unit.CalculateDistanceToTarget(target) < table.MinRange)
        && CosineTo(unit, target, direction) < -Clearly;

    /// <summary>Finds out whether the unit gets on in the direction in which it is steered.</summary>
    private void WatchHeadway(Character unit, Vector3 direction)
    {
        var step = Vector3.Dot(unit.GetPosition() - m_lastPlace, direction);
        if (Vector3.Dot(direction, m_steeredWay) < SameWay)
            m_stuckTime = 0;
        else if (unit.ActionTable is { IsProgress: true })
            m_stuckTime -= Forgetting * GameTime.Delta;
        else
            m_stuckTime = step < Headway * unit.MovementSpeed * GameTime.Delta ? Math.Min(StuckKept, m_stuckTime + GameTime.Delta) : 0;
        (m_steeredWay, m_lastPlace) = (direction, unit.GetPosition());
    }

    /// <summary>1 where the direction leads straight to the enemy, -1 where it leads straight away from him.</summary>
    private static float CosineTo(Character unit, Actor enemy, Vector3 direction) =>
        (enemy.GetPosition() - unit.GetPosition()) with { Y = 0 } is var way && way.Length() is > 0.01f and var length ? Vector3.Dot(way, direction) / length : 0;

    /// <summary>Whether a unit whose attack button is held strikes at the enemy. Without anybody near it rests.</summary>
    private static bool IsNear(Character unit, Actor? enemy) =>
        enemy is not null && unit.CalculateDistanceToTarget(enemy) <= Math.Max(Actor.FightRange, unit.ActionTable?.MaxRange ?? 0);

    private static float CountedDistance(Character unit, Actor enemy) =>
        unit.CalculateDistanceToTarget(enemy) - (enemy.Target is NPC ? FriendInNeed : 0) + (IsCovered(unit, enemy) ? Covered : 0) + (enemy is Item ? Harmless : 0);

    /// <summary>Whether an obstacle would stop the unit's shots at the enemy.</summary>
    private static bool IsCovered(Character unit, Actor enemy) =>
        unit.WeaponType.StartsWith('R') && unit.Controller is { } controller && controller.IsBlockedForward(enemy);

    /// <summary>
    /// The way round what stands between a target nearby and a unit that is not steered: cover, a wall, or something to guard.
    /// Zero where no step is needed.
    /// </summary>
    private Vector3 FindWayRound(Character unit)
    {
        if (unit.Target is not { } target || unit.ActionTable is not { IsProgress: false } table || NavArea.Current is not { } grid)
            return Vector3.Zero;
        var isInRange = unit.CalculateDistanceToTarget(target) <= table.MaxRange;
        var (from, to) = (unit.GetPosition(), target.GetPosition());
        if (unit.WeaponType.StartsWith('R') ? !isInRange || !IsCovered(unit, target) : isInRange || !IsNear(unit, target))
            return Vector3.Zero;
        if (!grid.FindPath(from, to, m_corners))
            return Vector3.Zero;
        if (m_corners.Count == 1)
            return unit.WeaponType.StartsWith('R') ? StepTo(m_corners[0]) : unit.Get<NavAgent>()?.FindWayPast(to) ?? Vector3.Zero;
        if (!isInRange && Vector3.Distance(m_corners[^1], to) > table.MaxRange + target.ColliderSize)
            return Vector3.Zero; // there is no way to him
        foreach (var corner in m_corners)
            if (StepTo(corner) is var step && step != Vector3.Zero)
                return step;
        return Vector3.Zero;

        Vector3 StepTo(Vector3 corner) => (corner - from) with { Y = 0 } is var way && way.Length() > LeastStep ? Vector3.Normalize(way) : Vector3.Zero;
    }

    /// <summary>The enemy whom a shot at the target hits first.</summary>
    private static Actor FirstInLine(Character unit, Actor target, List<Actor> enemies)
    {
        var from = unit.GetPosition();
        var way = (target.GetPosition() - from) with { Y = 0 };
        var (first, least) = (target, way.Length());
        if (least < CloseRange)
            return target;
        way /= least;
        foreach (var enemy in enemies)
        {
            var place = (enemy.GetPosition() - from) with { Y = 0 };
            if (Vector3.Dot(place, way) is var ahead && ahead > 0 && ahead < least && (place - way * ahead).Length() < enemy.ColliderSize + ShotRadius)
                (first, least) = (enemy, ahead);
        }
        return first;
    }

    /// <summary>
    /// Whether there is no target, or it is too far away or behind cover. Who steers with the weapon's key held then wants to get on, but blows
    /// at the air and shots that fall short would keep the unit in place.
    /// </summary>
    private static bool IsOutOfReach(Character unit) =>
        unit.ActionTable is { IsExclusiveAction: false } table && (unit.Target is not { } target || unit.CalculateDistanceToTarget(target) > table.MaxRange || IsCovered(unit, target));

    /// <summary>Called by the player's button.</summary>
    public void OnChangeTarget()
    {
        if (m_playScene.OrNull()?.Participant?.GetActivatedCharacterEntity() is not { } unit)
            return;
        SelectNextTarget(unit);
        m_pickedTarget = unit.Target;
    }

    /// <summary>Selects the next enemy as target, from near to far. No enemy is selected twice before all were. Crates come only where nobody is near.</summary>
    private void SelectNextTarget(Character unit)
    {
        if (unit.FindNearestEnemyList(unit.m_visibility) is not { } enemies)
            return;
        if (enemies.Exists(enemy => IsFoeNear(unit, enemy)))
            enemies.RemoveAll(static enemy => enemy is Item);
        enemies.Sort((a, b) => a.Node.Layer != b.Node.Layer ? a.Node.Layer.CompareTo(b.Node.Layer)
            : unit.CalculateDistanceToTarget(a).CompareTo(unit.CalculateDistanceToTarget(b)));
        var next = enemies.Find(enemy => enemy != unit.Target && !m_latestTargetList.Contains(enemy.Node.Id));
        if (next is null)
        {
            m_latestTargetList.Clear();
            next = enemies.Find(enemy => enemy != unit.Target);
        }
        if (next is null)
            return;
        m_latestTargetList.Add(next.Node.Id);
        unit.OnUpdateTarget(next);
    }
}
