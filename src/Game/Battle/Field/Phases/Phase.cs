using OVMod.AI;
using OVMod.Entity;
using OVMod.Entity.Group;
using OVMod.UI;

namespace OVMod.Field;

/// <summary>One part of a stage, with its enemies, the places where the player's units start, and its gate.</summary>
public partial class Phase : Component
{
    private const float CheckInterval = 1, NoticeSeconds = 1.5f;

    /// <summary>Phases are played in the order of their ids, without a gap.</summary>
    public int m_phaseId;

    /// <summary>Seconds between the end of the phase before and the preparation of this one.</summary>
    public float m_delay;

    public Node[] m_startPosition = [];
    public PhaseGate? m_gate;

    /// <summary>When true, the phase ends without a unit walking into the gate.</summary>
    public bool m_ignoreGate;

    /// <summary>Holds the phase's units and their groups.</summary>
    public Node? m_enemiesGroup;

    public Node? m_environment;

    /// <summary>A light that stays from this phase on. Unlike another environment, it does not interrupt the fight.</summary>
    public Node? m_light;
    public Node[] m_subObjects = [];

    /// <summary>The way of the escorted unit to the gate.</summary>
    public Route? m_router;
    public NPC? m_specifyEscortObject;

    private readonly Dictionary<int, Actor> m_enemyDict = [], m_protectTargetDict = [], m_bossDict = [];
    private List<ActorGroup> m_groups = [];
    private Action<Phase>? m_clearHandler;
    private bool m_hasEnemy, m_completed, m_isStarted, m_isWayOpen;
    private int m_formationIndex, m_validSpawnerCount;
    private float m_lastCheckedTime;

    public PhaseController? Controller { get; private set; }

    public bool IsLastPhase { get; set; }

    public bool IsCompleted => m_completed;

    /// <summary>True once the enemies are gone and the gate is open.</summary>
    public bool IsWayOpen => m_isWayOpen && !m_completed;

    public Dictionary<int, Actor>.ValueCollection Enemies => m_enemyDict.Values;

    public List<Interactional> Devices { get; private set; } = [];

    public virtual void Initialize(PhaseController controller, bool active, Action<Phase> clearHandler)
    {
        Controller = controller;
        SetClearHandler(clearHandler);
        Devices = Node.GetAllBelow<Interactional>(inactiveToo: true);
        if (m_enemiesGroup is { } enemies)
        {
            enemies.SetActive(active);
            m_groups = enemies.GetAllBelow<ActorGroup>(inactiveToo: true);
            foreach (var group in m_groups)
                group.Initialize();
            foreach (var unit in enemies.GetAllBelow<Actor>(inactiveToo: true))
                Enlist(unit);
            enemies.GetBelow<DiffFilter>(inactiveToo: true)?.Node.SetActive(true);
            foreach (var spawner in enemies.GetAllBelow<Spawner>(inactiveToo: true))
            {
                m_validSpawnerCount++;
                spawner.OnActorSpawn += OnRuntimeEnemySpawn;
                spawner.OnActorSpawnCompleted += OnRuntimeEnemySpawnCompleted;
            }
        }
        Node.SetActive(active);
        ActiveEnvironment(m_environment, active);
        m_light?.SetActive(active);
        foreach (var part in m_subObjects)
            part.SetActive(active);
        m_hasEnemy = m_enemyDict.Count > 0;
    }

    /// <summary>Counts a unit as an enemy if it has an <see cref="EnemyBooster"/>. All other units of the stage must be protected.</summary>
    private void Enlist(Actor unit)
    {
        var booster = unit.Node.GetBelow<EnemyBooster>(inactiveToo: true);
        if (unit is NPC && booster is null)
        {
            m_protectTargetDict[unit.Node.Id] = unit;
            unit.OnDeathCallback += OnDestroyedTarget;
            return;
        }
        OnRuntimeEnemySpawn(unit);
        if (booster is not { m_type: NpcBooster.Type.StageBoss })
            return;
        m_bossDict[unit.Node.Id] = unit;
        unit.OnDeathCallback += OnBossEnemyDeath;
    }

    public void OnPrepare(Phase? previous)
    {
        Node.SetActive(true);
        m_enemiesGroup?.SetActive(true);
        ActiveEnvironment(m_environment, true);
        m_light?.SetActive(true);
        foreach (var part in m_subObjects)
            part.SetActive(true);
        foreach (var enemy in m_enemyDict.Values)
            if (enemy.Node.IsActive)
                enemy.Sleep();
        if (m_specifyEscortObject.Alive())
            m_specifyEscortObject.OnDeathCallback += static _ => Scene.Play.Lose("DEFEAT_WARD");
    }

    public void OnPhaseStart()
    {
        m_isStarted = true;
        // Preparing the phase has put all enemies to sleep, and no group wakes up those without a group.
        foreach (var enemy in m_enemyDict.Values.ToArray())
            if (enemy.Node.IsActive && !enemy.IsWakeUp && !enemy.Appearance(true, 0))
                enemy.WakeUp();
        foreach (var group in m_groups)
            group.ReadyToStart();
        if (!m_specifyEscortObject.Alive())
            return;
        m_specifyEscortObject.WakeUp();
        Bus.Send(Message.START_ESCORT, m_specifyEscortObject);
    }

    public void OnEnd(Phase? next)
    {
        foreach (var enemy in m_enemiesGroup?.GetAllBelow<Actor>() ?? [])
            enemy.EndFall();
        m_enemiesGroup?.SetActive(false);
        if (next?.m_environment is not null)
            ActiveEnvironment(m_environment, false);
        foreach (var part in m_subObjects)
            part.SetActive(false);
        Node.SetActive(false);
        m_gate.OrNull()?.SwitchOff();
        if (m_specifyEscortObject.Alive())
            Bus.Send(Message.STOP_ESCORT, m_specifyEscortObject);
    }

    public void SetClearHandler(Action<Phase> handler) => m_clearHandler = handler;

    public Node? GetDestination() => m_gate.OrNull()?.Node;

    public virtual bool IsClearPhase() => m_enemyDict.Count == 0 && m_validSpawnerCount <= 0;

    public bool IsChangedEnvironment() => m_environment is not null || m_startPosition.Length > 0;

    public virtual void OnRuntimeEnemySpawn(Actor npc)
    {
        if (m_enemyDict.TryAdd(npc.Node.Id, npc))
            npc.OnDeathCallback += OnEnemyDeath;
    }

    public virtual void OnRuntimeEnemySpawnCompleted() => m_validSpawnerCount--;

    public bool OnArrivedAtGate(Actor unit)
    {
        if (m_completed || !IsClearPhase())
            return false;
        OnPhaseClear();
        return true;
    }

    public bool CheckArrivedAtTutorialGate() => m_completed || !IsClearPhase();

    /// <summary>Puts a player's unit at a start position and sets its destination for automatic control.</summary>
    public void SetInfoToActor(Actor unit)
    {
        if (m_startPosition.Length > 0)
        {
            var start = m_startPosition[m_formationIndex];
            m_formationIndex = (m_formationIndex + 1) % m_startPosition.Length;
            unit.SetPosition(start.WorldPosition + new Vector3(GameRandom.Range(-1f, 1f), 0, GameRandom.Range(-1f, 1f)));
            unit.SetRotation(start.WorldRotation);
        }
        if (unit.Target is { Node.IsActive: false }) // hidden with the last phase
            unit.Target = null;
        Lead(unit);
        foreach (var target in m_protectTargetDict.Values)
            SetDestination(target, GetDestination() is { } gate ? new(StepKind.Gate, gate.WorldPosition) : default);
    }

    public void KillAllEnemies()
    {
        foreach (var enemy in m_enemyDict.Values.ToArray())
            if (enemy.Alive() && enemy.IsLive())
                enemy.OnDeath();
        m_enemyDict.Clear();
        if (!m_completed)
            OnClearEnemies();
    }

    /// <summary>Finds or creates the node that holds the units of a difficulty. Returns null in a phase without enemies.</summary>
    public DiffFilter? GetDiffFilter(int diffType)
    {
        if (m_enemiesGroup is not { } enemies)
            return null;
        foreach (var found in enemies.GetAllBelow<DiffFilter>(inactiveToo: true))
            if (found.m_diffLevel == diffType)
                return found;
        var node = new Node(diffType.ToString(Utils.Culture), enemies);
        node.SetActive(false);
        var holder = new DiffFilter { m_diffLevel = diffType };
        node.Add(holder);
        return holder;
    }

    public static void ActiveEnvironment(Node? environment, bool active)
    {
        if (environment is null)
            return;
        environment.SetActive(active);
        if (active)
            environment.Get<PhaseEnvironment>()?.UpdateStatus(Scene.Scene.CurInstance?.m_mainCamera.OrNull());
    }

    protected virtual void OnClearEnemies()
    {
        if (IsLastPhase || !m_gate.Alive())
        {
            OnPhaseClear();
            return;
        }
        m_isWayOpen = true;
        UpdateNextStep();
        if (m_gate.SwitchOn() && NextStep.Kind == StepKind.Gate)
            DialogManager.Notification("CLEAR_CURRENT_PHASE", NoticeSeconds);
    }

    protected virtual void OnDestroyedAllTargets() => Scene.Play.Lose("DEFEAT_WARD");

    private void OnEnemyDeath(Actor enemy)
    {
        // OnPhaseClear has emptied the table already.
        if (m_completed)
            return;
        if (!m_enemyDict.Remove(enemy.Node.Id))
            Logger.Error("CAN'T FIND ENEMY ID FROM ENEMY DICT");
        else if (IsClearPhase())
            OnClearEnemies();
    }

    private void OnBossEnemyDeath(Actor enemy)
    {
        if (m_bossDict.Remove(enemy.Node.Id) && m_bossDict.Count == 0 && !m_completed)
            OnClearEnemies();
    }

    private void OnDestroyedTarget(Actor target)
    {
        if (!m_protectTargetDict.Remove(target.Node.Id))
            Logger.Error("CAN'T FIND ENEMY ID FROM ENEMY DICT");
        else if (m_protectTargetDict.Count == 0)
            OnDestroyedAllTargets();
    }

    /// <summary>Ends the phase: the enemies that are left die, and no others appear. Only the first call counts.</summary>
    public void OnPhaseClear()
    {
        if (m_completed)
            return;
        m_completed = true;
        foreach (var group in m_groups)
            group.Cancel();
        foreach (var enemy in m_enemyDict.Values.ToArray())
        {
            if (!enemy.Alive() || !enemy.Node.IsActive || !enemy.IsLive())
                continue;
            enemy.OnDeathCallback -= OnEnemyDeath;
            enemy.OnDeath();
        }
        m_enemyDict.Clear();
        m_clearHandler?.Invoke(this);
    }

    protected override void OnLateUpdate()
    {
        if (m_completed)
            return;
        if (m_isStarted)
            UpdateNextStep();
        if ((m_lastCheckedTime -= GameTime.Delta) > 0)
            return;
        m_lastCheckedTime = CheckInterval;
        if (m_hasEnemy && IsClearPhase() && (!m_gate.Alive() || m_ignoreGate))
            OnPhaseClear();
    }
}
