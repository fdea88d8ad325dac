/*
 * Releases its units m_delay seconds after the last unit of the target group has died. Initialize
 * settles which group that is, counts its units and subscribes to their deaths; OnLateUpdate asks
 * IsAvailable until the count is 0 and the delay is over. m_processed ends the watch, whether
 * through the release or through Cancel.
 */
namespace OVMod.Entity.Group;

/// <summary>Reinforcements that appear some time after all units of another group have died.</summary>
public class SupportingUnit : ActorGroup
{
    public Node? m_targetGroup;
    public float m_delay;

    private readonly List<Actor> m_supporterList = [];
    private string m_targetGroupName = "";
    private int m_targetCount;
    private double m_startTime;
    private bool m_processed;

    public void SetTargetGroup(string name) => m_targetGroupName = name;

    public override void Initialize()
    {
        // Comes first because it calls OnLoadCompleted, which looks up the target group. Without a
        // group the count stays 0 and the delay begins at the first check.
        base.Initialize();
        m_targetCount = 0;
        foreach (var unit in m_targetGroup?.GetAllBelow<Actor>(inactiveToo: true) ?? [])
        {
            unit.OnDeathCallback += OnDeathTarget;
            m_targetCount++;
        }
        m_supporterList.AddRange(Members);
    }

    protected override void OnLoadCompleted()
    {
        if (Holder is { } holder)
            m_targetGroup = FindNamed<ActorGroup>(holder, m_targetGroupName)?.Node;
    }

    public override void ReadyToStart() { }

    public override void Cancel() => m_processed = true;

    public void OnDeathTarget(Actor target)
    {
        if (!m_processed && m_targetCount > 0)
            m_targetCount--;
    }

    public virtual bool IsAvailable()
    {
        if (m_processed || m_targetCount > 0)
            return false;
        // 0 means that the clock has not started. If the first check after the last death is at 40
        // s, a delay of 5 is over at 45.
        if (m_startTime == 0)
            m_startTime = GameTime.Now;
        return GameTime.Now - m_startTime >= m_delay;
    }

    protected override void OnLateUpdate()
    {
        if (m_processed || !IsAvailable())
            return;
        // ActiveActorList releases nothing unless m_spawning is set.
        m_spawning = m_processed = true;
        Release(m_supporterList);
    }
}

/// <summary>The same class under a second name.</summary>
public sealed class DelayedSupportingUnit : SupportingUnit;
