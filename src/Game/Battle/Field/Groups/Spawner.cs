/*
 * Keeps up to m_maxMaintainCount units alive at its spawn points until m_maxSpawnCount is reached.
 * Initialize resets the state through Recycle but stays disabled until ReadyToStart; OnLateUpdate
 * then waits for the predecessors and the delay and fills the gaps. Spawn registers each unit with
 * the group, so its death leads to OnDeath, where the live count falls and the round may complete.
 * Completion raises OnActorSpawnCompleted, on which waiting spawners check their predecessors
 * again, and Recycle can start another round.
 */
using OVMod.Engine.Templates;

namespace OVMod.Entity.Group;

/// <summary>Replaces fallen units by new ones, until it has spawned its whole number.</summary>
public class Spawner : ActorGroup
{
    /// <summary>Seconds before the first unit, counted from the end of the spawners before this one.</summary>
    public float m_delay;

    public Spawner[] m_precedenceSpawner = [];
    public NodeTemplate? m_prefab;
    public int m_maxMaintainCount = 1;

    /// <summary>Units to spawn in all; 0 or less for no limit.</summary>
    public int m_maxSpawnCount = 1;

    public bool m_useRandomSpawnPosition = true;

    /// <summary>How much stronger the units get with each new round.</summary>
    public float m_upgradeRate = 1;

    private List<OVSpawnPoint> m_spawnPoints = [];
    private int m_recycleStep, m_spawnPositionIndex, m_maintainCount;
    private float m_delayTime;
    private bool m_precedenceCompleted;

    public event Action<Actor>? OnActorSpawn;

    public event System.Action? OnActorSpawnCompleted;

    public int SpawnedCount { get; private set; }

    public bool IsCompleted { get; private set; }

    public override void Initialize()
    {
        m_spawnPoints = Node.GetAllBelow<OVSpawnPoint>(inactiveToo: true);
        foreach (var spawner in m_precedenceSpawner)
            spawner.OnActorSpawnCompleted += OnPrecedenceSpawnedCompleted;
        Recycle(0);
        // Has to follow Recycle, which enables the component.
        Enabled = false; // until the phase starts
        Bus.Listen(Message.LEVEL_CLEAR, Inacivate);
        Bus.Listen(Message.LEVEL_FAILED, Inacivate);
    }

    public void Recycle(int step)
    {
        IsCompleted = false;
        SpawnedCount = m_maintainCount = m_spawnPositionIndex = 0;
        m_recycleStep = step;
        m_delayTime = m_delay;
        // Does not look at IsCompleted, which may still be true from the predecessors' last round;
        // they have to finish again.
        m_precedenceCompleted = m_precedenceSpawner.Length == 0;
        Enabled = true;
        // OnDeath switches the node off at the end of a round, so a new one has to switch it on.
        Node.SetActive(true);
    }

    public override void ReadyToStart() => Enabled = true;

    public void Inacivate() => Enabled = false;

    public override void Cancel() => Inacivate();

    public void OnPrecedenceSpawnedCompleted() => m_precedenceCompleted = Array.TrueForAll(m_precedenceSpawner, static spawner => spawner.IsCompleted);

    protected override void OnStart() { }

    protected override void OnLateUpdate()
    {
        if (!m_precedenceCompleted || IsCompleted)
            return;
        if (m_delayTime > 0)
        {
            m_delayTime = Math.Max(0, m_delayTime - GameTime.Delta);
            return;
        }
        // The test for points also keeps the random range from being empty and the remainder from
        // dividing by 0.
        while (m_maintainCount < m_maxMaintainCount && m_spawnPoints.Count > 0)
        {
            var index = m_useRandomSpawnPosition ? GameRandom.Range(0, m_spawnPoints.Count) : m_spawnPositionIndex++ % m_spawnPoints.Count;
            var unit = Spawn(m_spawnPoints[index].Position, m_prefab);
            SpawnedCount++;
            if (m_maxSpawnCount > 0 && SpawnedCount >= m_maxSpawnCount)
            {
                // Only spawning ends here; the round completes in OnDeath, when the last living
                // unit has fallen.
                Enabled = false;
                return;
            }
            // A failed spawn leaves m_maintainCount as it was. Returning tries again in the next
            // frame, whereas looping on would never end without a spawn limit.
            if (unit is null)
                return;
        }
    }

    public Actor? Spawn(Vector3 position, NodeTemplate? template)
    {
        if (template?.Instantiate(Node.Parent) is not { } node || node.Get<Actor>() is not { } unit)
            return null;
        (node.WorldPosition, node.WorldRotation) = (position, Quaternion.Identity);
        node.Jump();
        unit.SetControlType(m_controlType);
        unit.m_visibility = 0;
        // Round 2 at a rate of 1.5 gives Upgrade(3); units of round 0 get no upgrade.
        if (m_recycleStep > 0)
            unit.OnStartCallback += started => started.Upgrade(m_recycleStep * m_upgradeRate);
        Register(unit);
        unit.Appearance(m_autoWakeUp, 0);
        m_maintainCount++;
        OnActorSpawn?.Invoke(unit);
        return unit;
    }

    protected override void OnDeath(Actor unit)
    {
        base.OnDeath(unit);
        // The count has to fall at each death, so it comes first in the test. With a limit of 3
        // and one unit at a time, the first two deaths also reach 0, but only the third completes
        // the round. Without a limit it never completes.
        if (--m_maintainCount > 0 || m_maxSpawnCount <= 0 || SpawnedCount < m_maxSpawnCount)
            return;
        IsCompleted = true;
        Node.SetActive(false);
        OnActorSpawnCompleted?.Invoke();
    }
}
