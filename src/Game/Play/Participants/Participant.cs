using OVMod.Engine.Rendering;
using OVMod.Entity;
using OVMod.Entity.Addon;
using OVMod.Field;
using OVMod.Instance;

namespace OVMod.Participant;

/// <summary>One side of a battle. It creates the units of its player, counts them, and reports each death to the scene.</summary>
public abstract class Participant : Component
{
    private static readonly Vector3 s_barOffset = new(0, 2.5f, 0);

    /// <summary>The layers of this side's units and of its opponents, by which units find friends and enemies.</summary>
    [Names("layer")]
    public string m_layer = "", m_opponentLayer = "";

    public bool m_usingFloatingStatusBar;
    public bool m_isLocalPlayer = true;
    public ControlType m_controlType = ControlType.MANUAL;
    public Node[] m_supportUnitPosition = [];

    protected Scene.Play? m_playScene;
    protected List<Data.Buff> m_envBuffList = [];
    protected System.Action? m_deathCallback;

    private readonly List<Actor> m_supportUnits = [];
    private int m_supportUnitSpawnIndex;

    public Player? Player { get; protected set; }

    public ControlType ControlType => m_controlType;

    /// <summary>True while the side's units are on the field.</summary>
    public virtual bool IsAvailable { get; protected set; }

    public uint AliveCount { get; protected set; }

    public uint DeadCount { get; protected set; }

    public uint RevivalCount { get; set; }

    public virtual uint CurTotalHp { get; protected set; }

    public virtual uint MaxTotalHp { get; protected set; }

    /// <summary>True while the side has a unit that can be attacked.</summary>
    public virtual bool IsValid => false;

    public virtual uint UpdateTotalHp() => Sum(m_supportUnits, static unit => unit.MaxLife);

    public virtual uint UpdateCurrentHp() => Sum(m_supportUnits, static unit => unit.Life);

    /// <summary>Prepares the player's units for the battle and returns their number.</summary>
    public abstract uint PrepareParticipant(Player player);

    public virtual void CollectBuffList(ref List<Data.Buff> list) => list.AddRange(m_envBuffList);

    public virtual void ApplyPlayerBuff(Data.Buff? buff) { }

    /// <summary>Returns false when the side has no unit left to fight. Some modes create the next unit here.</summary>
    public abstract bool CheckAvailableMember();

    public virtual void Initialize(Scene.Play playScene, List<Data.Buff> envBuffList, Player? player, System.Action? deathCallback)
    {
        (m_playScene, m_envBuffList, Player, m_deathCallback) = (playScene, envBuffList, player, deathCallback);
        RevivalCount = 0;
        if (player is null)
            return;
        AliveCount = PrepareParticipant(player);
        if (AliveCount != 0)
            ApplyBuffList(player);
    }

    public void ApplyBuffList(Player? player)
    {
        if (player is null || player.IsReadyToFight)
            return;
        var list = new List<Data.Buff>();
        CollectBuffList(ref list);
        player.ReadyToFight(list);
    }

    public virtual void Revival() => RevivalCount++;

    /// <summary>Called when the player gets control.</summary>
    public virtual void WakeUpAll() { }

    /// <summary>Called when the player loses control.</summary>
    public virtual void SleepAll() { }

    public virtual void PrepareToFirstPhase(Phase? phase, System.Action? endCallback)
    {
        if (phase is not null)
            m_playScene.OrNull()?.ResetCamera();
        endCallback?.Invoke();
    }

    public virtual void OnPreparePhase(Phase phase)
    {
        if (phase.m_phaseId > 0)
            m_playScene.OrNull()?.ResetCamera();
    }

    public virtual void OnStartPhase(Phase phase) { }

    public virtual void OnEndPhase(Phase phase) { }

    public virtual void OnMissionFail() { }

    /// <summary>The unit at an index of the team.</summary>
    public abstract Instance.Character? GetCharacter(int index);

    /// <summary>Called before the victory or defeat action. A side that has nobody left brings a unit back for the picture.</summary>
    public virtual void StandForResult() { }

    public virtual void PlayVictoryAction(Camera? mainCamera) { }

    public virtual void PlayDefeatAction(Camera? mainCamera) { }

    public virtual void SetSpawnPositionArray(Node[] positions) { }

    public virtual void SetCharacterPosition(Node[] positions) { }

    public virtual void InactiveAllInstances()
    {
        foreach (var unit in m_supportUnits)
            if (unit.Alive())
                unit.Node.SetActive(false);
    }

    public virtual Entity.Character? GetActivatedCharacterEntity() => null;

    /// <summary>The unit that the player must not lose from sight; null when his units fight side by side.</summary>
    public virtual Entity.Character? FollowedUnit => GetActivatedCharacterEntity();

    public virtual void SetControlType(ControlType type) => m_controlType = type;

    public virtual void ResetSpawnPosition() { }

    public virtual void SetTactics(OVTactics.Type type) { }

    public virtual void AddBuff(Data.Buff buff)
    {
        foreach (var unit in m_supportUnits)
            unit.AddBuff(buff);
    }

    /// <summary>The support unit at an index; null beyond the end of the list.</summary>
    public Actor? GetSupportUnit(int index) => (uint)index < (uint)m_supportUnits.Count ? m_supportUnits[index] : null;

    protected bool HasSupportUnits => m_supportUnits.Count > 0;

    public virtual void OnSupporterDie(Actor actor)
    {
        m_supportUnits.Remove(actor);
        m_deathCallback?.Invoke();
    }

    /// <summary>Adds a computer-controlled unit to the side, at the given anchor or else at the next one in turn.</summary>
    public virtual Actor? AddSupportUnit(string group, string npcId, int specifySpawnIndex = -1)
    {
        var anchors = m_supportUnitPosition.Length;
        if (anchors == 0)
            return null;
        if (specifySpawnIndex < 0)
        {
            specifySpawnIndex = m_supportUnitSpawnIndex;
            m_supportUnitSpawnIndex = (m_supportUnitSpawnIndex + 1) % anchors;
        }
        if (AssetManager.Instance?.Instantiate(group + "/npc", npcId) is not { } node)
            return null;
        node.Name = npcId;
        node.Attach(m_supportUnitPosition[Math.Min(specifySpawnIndex, anchors - 1)]);
        Enlist(node);
        var unit = node.Get<Actor>();
        if (unit is not null)
        {
            unit.OnDeathCallback += OnSupporterDie;
            m_supportUnits.Add(unit);
            if (unit.ActionTable is { } table)
                table.m_defActionInterval = 0;
            unit.IsSmartType = true;
            node.GetBelow<NpcBooster>(inactiveToo: true)?.OnStart(unit);
            AttachFloatingStatusBar(unit, isGauss: true);
        }
        MaxTotalHp = UpdateTotalHp();
        return unit;
    }

    public static void AttachFloatingStatusBar(Actor actor, bool isGauss)
    {
        var bar = actor.Node.GetOrAdd<StatusBarActivator>();
        (bar.IsGauss, bar.m_activeAtStart, bar.m_barOffset) = (isGauss, true, s_barOffset);
    }

    /// <summary>Moves an object to the side's layer. A unit also learns which layers are its friends and enemies.</summary>
    protected void Enlist(Node node)
    {
        if (m_layer.Length == 0)
            return;
        node.SetLayer(Layers.Index(m_layer));
        if (node.Get<Actor>() is not { } unit)
            return;
        unit.m_amicableLayerMask = Layers.Mask(m_layer);
        if (m_opponentLayer.Length > 0)
            unit.m_hostileLayerMask = Layers.Mask(m_opponentLayer);
    }

    protected override void OnLateUpdate() => CurTotalHp = UpdateCurrentHp();

    protected static uint Sum<T>(List<T> units, Func<T, uint> value) where T : Actor
    {
        var sum = 0u;
        for (var i = 0; i < units.Count; i++)
            if (units[i].Alive())
                sum += value(units[i]);
        return sum;
    }
}
