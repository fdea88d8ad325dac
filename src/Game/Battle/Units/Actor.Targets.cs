using System.Buffers;
using OVMod.Entity.Group;

namespace OVMod.Entity;

// Whom a unit sees, targets and follows, and who targets it.
public partial class Actor
{
    /// <summary>With an enemy nearer than this the unit is in a fight: the camera shows him, and no arrow leads on.</summary>
    public const float FightRange = 13;

    private readonly Dictionary<int, Actor> m_chaserTable = new(3);

    // Reused by each search.
    private readonly List<Actor> m_foundList = [];

    private ActorGroup? m_group;
    private Actor? m_target;

    /// <summary>The unit that this one fights. The setter also notifies the old and the new target, and alerts the unit's group.</summary>
    public Actor? Target
    {
        get => m_target.OrNull();
        set => OnUpdateTarget(value);
    }

    /// <summary>The unit that this one follows.</summary>
    public Actor? Commander { get; private set; }

    /// <summary>Finds the units within a radius; null when there are none. The unit's next search reuses the list.</summary>
    public List<Actor>? FindNearestActorListWithLayerMask(int layerMask, float radius)
    {
        if (m_isBlind)
            return null;
        m_foundList.Clear();
        foreach (var collider in Overlap(Node.WorldPosition, radius <= 0 ? Utils.FloatMaxValue : radius, layerMask))
            if (collider.Node != Node && collider.Get<Actor>() is { IsWakeUp: true } unit and not Item { m_isTarget: false } && unit.IsAttackable())
                m_foundList.Add(unit);
        return m_foundList.Count > 0 ? m_foundList : null;
    }

    /// <summary>The enemies in reach, in no order. Crates are among them, whatever <paramref name="withoutItem"/> says.</summary>
    public List<Actor>? FindNearestEnemyList(float radius, bool withoutItem = false) =>
        (m_primaryHostileLayerMask > 0 ? FindNearestActorListWithLayerMask(m_primaryHostileLayerMask, radius) : null)
        ?? FindNearestActorListWithLayerMask(m_hostileLayerMask, radius);

    public Actor? FindNearestEnemy(float radius) =>
        FindNearestEnemyList(radius) is { } enemies ? OVTactics.FindProper(this, enemies) : null;

    public Actor? FindNearestEnemy() =>
        m_isBlind ? null : FindNearestEnemy(Scene.Play.GlobalVisibility ? Utils.FloatMaxValue : m_visibility);

    /// <summary>The nearest enemy for whom the condition holds. Crates are no enemies here.</summary>
    public Actor? FindNearestFoe(float radius, Predicate<Actor>? holds = null)
    {
        var (nearest, least) = (default(Actor), float.MaxValue);
        if (FindNearestEnemyList(radius) is { } enemies)
            foreach (var enemy in enemies)
                if (enemy is not Item && CalculateDistanceToTarget(enemy) is var distance && distance < least && holds?.Invoke(enemy) != false)
                    (nearest, least) = (enemy, distance);
        return nearest;
    }

    public List<Actor>? FindNearestFriend(float radius) => FindNearestActorListWithLayerMask(m_amicableLayerMask, radius);

    public List<Actor>? FindNearestFriend() => FindNearestFriend(m_visibility);

    /// <summary>Looks for a target if the unit has none. Returns true when it found one.</summary>
    public virtual bool VerifyTarget(float range)
    {
        if (Target is not null || FindNearestEnemy(range <= 0 ? m_visibility : range) is not { } enemy)
            return false;
        OnUpdateTarget(enemy);
        return true;
    }

    public void OnTargetInvalidated(Actor unit) => OnUpdateTarget(FindNearestEnemy());

    public virtual void OnUpdateTarget(Actor? newTarget)
    {
        if (Target is { } old && old.IsAttackable())
            old.OnCanceledTargetByChaser(this);
        m_target = newTarget;
        if (newTarget.Alive())
        {
            newTarget.OnTargetedByChaser(this);
            AlertGroup(newTarget);
        }
        OnUpdateTargetCallback?.Invoke(this, newTarget);
    }

    public virtual void OnTargetedByChaser(Actor chaser) => m_chaserTable.TryAdd(chaser.Node.Id, chaser);

    public virtual void OnCanceledTargetByChaser(Entity chaserEntity) => m_chaserTable.Remove(chaserEntity.Node.Id);

    /// <summary>Makes all units that target this one look for another target.</summary>
    protected void ReleaseChasers()
    {
        if (m_chaserTable.Count == 0)
            return;
        var count = 0;
        var chasers = ArrayPool<Actor>.Shared.Rent(m_chaserTable.Count);
        foreach (var (_, chaser) in m_chaserTable)
            chasers[count++] = chaser;
        m_chaserTable.Clear();
        for (var i = 0; i < count; i++)
            if (chasers[i].Alive())
                chasers[i].OnTargetInvalidated(this);
        ArrayPool<Actor>.Shared.Return(chasers, clearArray: true);
    }

    /// <summary>Sets the unit to follow and returns the previous one.</summary>
    public Actor? SetCommander(Actor? commander)
    {
        var previous = Commander;
        previous.OrNull()?.OnCanceledTargetByChaser(this);
        Commander = commander;
        commander?.OnTargetedByChaser(this);
        OnUpdateCommander(commander);
        return previous;
    }

    public virtual void OnUpdateCommander(Actor? commander) { }

    public void SetGroup(ActorGroup? group) => m_group = group;

    /// <summary>Sets the rule for choosing targets and drops the current target.</summary>
    public void SetTactics(OVTactics.Type tactics)
    {
        m_tactics = tactics;
        OnUpdateTarget(null);
    }

    private void AlertGroup(Actor target)
    {
        if (m_group is { IsDestroyed: false, IsInvalid: false } group)
            group.SetTarget(target, this);
    }
}
