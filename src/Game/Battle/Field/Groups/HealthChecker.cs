namespace OVMod.Entity.Group;

/// <summary>Appears when a watched unit has lost enough of its life.</summary>
public sealed class HealthChecker : ActorGroup
{
    public Actor? m_target;
    public float m_hpRate = 0.5f;

    private readonly List<Actor> m_surveillantList = [];
    private string m_tagetName = "";
    private NpcBooster? m_targetNpcBooster;
    private bool m_processed;

    /// <summary>Names the unit to watch; it must belong to the same difficulty.</summary>
    public void SetTarget(string name) => m_tagetName = name;

    public override void Initialize()
    {
        base.Initialize();
        m_surveillantList.AddRange(Members);
        if (m_target is null)
            return;
        m_target.AddHitCallback(OnHit);
        m_target.OnDeathCallback += fallen => OnHit(fallen, 0); // poison kills without a hit
        m_targetNpcBooster = m_target.Node.GetBelow<NpcBooster>(inactiveToo: true);
    }

    protected override void OnLoadCompleted()
    {
        if (Holder is { } holder)
            m_target = FindNamed<Actor>(holder, m_tagetName);
    }

    public override void ReadyToStart() { }

    public override void Cancel() => m_processed = true;

    public void OnHit(Actor target, int value)
    {
        if (m_processed || target.Life > m_hpRate * target.MaxLife)
            return;
        m_processed = true;
        if (m_targetNpcBooster is { m_type: NpcBooster.Type.StageBoss } && target.Life == 0)
            return;
        m_spawning = true;
        Release(m_surveillantList);
    }
}
