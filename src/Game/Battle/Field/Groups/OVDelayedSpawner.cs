/*
 * Creates up to m_maxSpawnCount units at random spawn points, with a short wait after each.
 * OnCreate leaves the component disabled, so Activate has to come first; OnLateUpdate then counts
 * m_delayTime down once all spawners in m_precedenceSpawner have completed, and StartSpawn runs
 * SpawnAll. A direct call of StartSpawn skips both the countdown and the predecessors. Each unit
 * reports its death to OnDeathSpawnedNPC, which completes this spawner and so lets those that wait
 * for it go on.
 */
using OVMod.Engine.Templates;
using OVMod.Entity;

/// <summary>Spawns a number of units, one right after another, when its countdown is over. It belongs to no phase.</summary>
public sealed class OVDelayedSpawner : Component
{
    private const float Interval = 0.15f;

    public OVDelayedSpawner[] m_precedenceSpawner = [];
    public NodeTemplate? m_prefab;
    public int m_maxSpawnCount = 1;
    /// <summary>Seconds until the first unit. At 0 it waits for <see cref="StartSpawn"/>.</summary>
    public float m_delayTime;

    private List<OVSpawnPoint> m_spawnPoints = [];
    private Action<Actor>? m_spawnCallback;
    private System.Action? m_spawnCompletedCallback;
    private bool m_isSpawned, m_precedenceCompleted;

    public int SpawnedCount { get; private set; }

    public bool IsCompleted { get; private set; }

    public void Activate() => Enabled = true;

    public void Inacivate() => Enabled = false;

    public void SetSpawnCallback(Action<Actor>? callback) => m_spawnCallback = callback;

    public void AddSpawnCompletedCallback(System.Action callback) => m_spawnCompletedCallback += callback;

    public void OnPrecedenceSpawnedCompleted() => m_precedenceCompleted = Array.TrueForAll(m_precedenceSpawner, static spawner => spawner.IsCompleted);

    public void StartSpawn()
    {
        m_isSpawned = true;
        Run(SpawnAll());
    }

    public void Spawn(Vector3 position, NodeTemplate? template)
    {
        // Units go below the parent, because this spawner's own node is switched off when it is
        // done and would take them with it.
        if (template?.Instantiate(Node.Parent) is not { } node || node.Get<Actor>() is not { } unit)
            return;
        (node.WorldPosition, node.WorldRotation) = (position, Quaternion.Identity);
        unit.m_visibility = 0;
        unit.OnDeathCallback += OnDeathSpawnedNPC;
        unit.Appearance(true, 0);
        SpawnedCount++;
        m_spawnCallback?.Invoke(unit);
    }

    /// <summary>Completes the spawner at the first death after all its units have appeared.</summary>
    public void OnDeathSpawnedNPC(Actor unit)
    {
        if (SpawnedCount < m_maxSpawnCount || IsCompleted)
            return;
        // Has to be set before the callback, in which waiting spawners read it.
        IsCompleted = true;
        Node.SetActive(false);
        m_spawnCompletedCallback?.Invoke();
    }

    protected override void OnCreate()
    {
        Enabled = false;
        m_spawnPoints = Node.GetAllBelow<OVSpawnPoint>(inactiveToo: true);
        foreach (var spawner in m_precedenceSpawner)
            spawner.AddSpawnCompletedCallback(OnPrecedenceSpawnedCompleted);
        // Without predecessors no callback would ever come; TrueForAll is true for an empty array
        // and opens the way at once.
        OnPrecedenceSpawnedCompleted();
        Bus.Listen(Message.LEVEL_CLEAR, Inacivate);
        Bus.Listen(Message.LEVEL_FAILED, Inacivate);
    }

    protected override void OnLateUpdate()
    {
        // The order of the tests keeps the time from running before the predecessors are done.
        // With 0.5 s left and frames of 0.2 s, spawning starts in the third.
        if (!m_isSpawned && m_precedenceCompleted && m_delayTime > 0 && (m_delayTime -= GameTime.Delta) <= 0)
            StartSpawn();
    }

    private IEnumerator<Wait> SpawnAll()
    {
        for (var turn = 0; turn < m_maxSpawnCount && m_spawnPoints.Count > 0; turn++)
        {
            // Once disabled, it uses up the turns that are left without waiting, so the loop ends
            // and the node is switched off.
            if (!Enabled)
                continue;
            Spawn(m_spawnPoints[GameRandom.Range(0, m_spawnPoints.Count)].Position, m_prefab);
            yield return Wait.Seconds(Interval);
        }
        Node.SetActive(false);
    }
}
