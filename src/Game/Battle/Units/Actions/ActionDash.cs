using OVMod.Engine.Motion;

namespace OVMod.Entity;

/// <summary>Rushes to the target, then strikes.</summary>
public class ActionDash : ActionMelee
{
    /// <summary>Nearer than this a unit strikes instead of rushing.</summary>
    public const float MIN_DISTANCE = 3;

    private const float MAX_DISTANCE = 10, DASH_SPEED_FACTOR = 3.5f, RestTime = 3;

    private float m_dashTime;
    private double m_dashStartTime;

    public override void Initialize(Actor actor, ActionOperator controller)
    {
        base.Initialize(actor, controller);
        m_coolTime = RestTime;
    }

    public override bool IsAvailable() => m_actor.Target is not null && base.IsAvailable();

    public override bool IsAvailable(float distance) => distance >= MIN_DISTANCE && IsAvailable();

    /// <summary>Returns false while the dash cools, so that a computer chases its target instead of waiting for the next dash.</summary>
    public override bool IsValidDistance(float distance) =>
        distance >= MIN_DISTANCE && (m_manualType || distance <= MAX_DISTANCE) && IsAvailable();

    public override bool IsEndCurSequence => m_curSequence == Sequence.START
        ? GameTime.Now - m_dashStartTime >= m_dashTime
        : base.IsEndCurSequence;

    protected override void OnEnterSequenceToStart(Clip? clip)
    {
        base.OnEnterSequenceToStart(clip);
        (m_dashTime, m_dashStartTime) = (0, GameTime.Now);
        if (m_actor.Target is not { } target)
            return;
        var way = (target.Node.WorldPosition - m_actor.Node.WorldPosition) with { Y = 0 };
        var distance = way.Length() - m_maxRange / 2;
        var speed = m_actor.MovementSpeed * DASH_SPEED_FACTOR;
        if (distance <= 0 || speed <= 0)
            return;
        m_dashTime = distance / speed;
        m_actor.RelativeMove(Vector3.Normalize(way), distance, speed);
        m_actor.ActiveDash(true);
    }

    protected override void OnEnterSequenceToExecute(Clip? clip)
    {
        m_actor.ActiveDash(false);
        base.OnEnterSequenceToExecute(clip);
    }

    /// <summary>Switches off the thrusters of a dash that was stopped on its way.</summary>
    public override void OnEndAction()
    {
        if (m_curSequence == Sequence.START)
            m_actor.ActiveDash(false);
        (m_dashTime, m_dashStartTime) = (0, 0);
    }

    public override void OnInterrupted() => OnEndAction();
}
