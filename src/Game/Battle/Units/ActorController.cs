namespace OVMod.Entity;

public enum ControlType
{
    /// <summary>The computer controls the unit.</summary>
    AI = 0,

    /// <summary>A player controls the unit.</summary>
    MANUAL = 1,

    /// <summary>Nobody controls the unit.</summary>
    NONE = 2,
}

/// <summary>
/// Decides what a unit does: it runs one state of behaviour at a time, and the action table. A running action is never cut
/// short by a change of state.
/// </summary>
public class ActorController : Component
{
    private const float ShotLaneHalfWidth = 0.7f, ShotLaneMargin = 0.8f, SameSpot = 0.5f;

    /// <summary>How many metres behind the unit's centre a shot may start, because a long gun's rear end can be there.</summary>
    private const float ShotLaneBack = 0.4f;

    private static readonly Vector3 s_obstacleHeight = new(0, 0.25f, 0);

    /// <summary>Layers of the obstacles that block shots and paths.</summary>
    public int m_obstacleLayer;

    public OVAIState? m_aiDefState, m_manualDefState, m_chaosState;

    private OVMovementMotor? m_actorMotor;
    private ActionOperator? m_actionTable;
    private OVAIState? m_curState, m_resState;
    private Vector3 m_resStateParam;
    private bool m_enabledActionTable;

    public Actor Actor { get; private set; } = null!;

    public ControlType ControlType { get; private set; }

    public bool IsPaused { get; private set; }

    public bool IsWakeUp { get; private set; }

    public ActionOperator? ActionTable => m_actionTable.OrNull();

    public OVAIState? CurState => m_curState.OrNull();

    public float MaxRange => ActionTable?.MaxRange ?? Utils.FloatMinValue;

    public bool IsAIControl => ControlType == ControlType.AI;

    private bool IsActing => ActionTable is { IsProgress: true };

    /// <summary>Starts asleep, until the unit wakes the controller up. On an object of its own it is moved to a layer that searches ignore.</summary>
    protected override void OnCreate()
    {
        if (Get<Actor>() is null)
            Node.SetLayer(Layers.Index("Default"), below: false);
        Enabled = IsWakeUp;
    }

    public void Initialize(Actor actor)
    {
        Actor = actor;
        if (m_obstacleLayer == 0)
            m_obstacleLayer = Layers.Mask("Static");
        m_actorMotor = actor.MovementMotor;
        m_actionTable = Node.GetBelow<ActionOperator>(true);
        foreach (var state in Node.EachBelow<OVAIState>(true))
            state.Initialize(this);
        if (m_chaosState is null)
        {
            m_chaosState = Node.Add<OVAIStateChaos>();
            m_chaosState.Initialize(this);
        }
    }

    public void AddAction(Action action) => ActionTable?.Register(action);

    public void AddAction(TechBooster techBooster)
    {
        foreach (var action in techBooster.ActionList)
            AddAction(action);
    }

    public void UpdateActionTable() => ActionTable?.Initialize(Actor);

    public void ClearActionTable(bool includeDefAction) => ActionTable?.Clear(includeDefAction);

    /// <summary>Decides whether the action table may choose actions by itself.</summary>
    public void EnableActionTable(bool enable) => m_enabledActionTable = enable;

    public ControlType GetControlType() => ControlType;

    /// <summary>Sets the control type and returns the previous one.</summary>
    public ControlType SetControlType(ControlType type)
    {
        var previous = ControlType;
        if (type != previous)
            OnUpdateControlType(type);
        return previous;
    }

    protected virtual void OnUpdateControlType(ControlType type)
    {
        ControlType = type;
        SetDefaultState();
    }

    public OVAIState? GetDefaultState() => IsAIControl ? m_aiDefState : m_manualDefState;

    public void SetDefaultState() => SetState(GetDefaultState());

    public void SetState(OVAIState? state) => SetState(state, Vector3.Zero);

    /// <summary>Changes the state now, or when the running action ends.</summary>
    public void SetState(OVAIState? state, Vector3 param)
    {
        (m_resState, m_resStateParam) = (state, param);
        if (IsActing && !ActionTable!.Cancelable)
            return;
        ActionTable?.CancelCurAction(false);
        ApplyReservedState();
    }

    public bool ApplyReservedState()
    {
        if (m_resState is not { } state)
            return false;
        m_resState = null; // cleared first, because the new state may request the next one
        ApplyState(state, m_resStateParam);
        return true;
    }

    public void ApplyState(OVAIState? state, Vector3 posParam)
    {
        if (m_curState is { } current && current != state)
        {
            m_curState = null;
            current.OnLeaveState();
        }
        m_curState = state;
        state?.SetParam(posParam);
        state?.OnEnterState();
    }

    public void ResetState()
    {
        var state = m_curState;
        m_curState = null;
        state?.OnLeaveState();
    }

    public void WakeUp()
    {
        IsWakeUp = Enabled = true;
        if (m_actorMotor.Alive())
            m_actorMotor.Enabled = true;
        SetDefaultState();
    }

    public void Sleep()
    {
        IsWakeUp = Enabled = false;
        if (m_actorMotor.Alive())
            m_actorMotor.Enabled = false;
        ResetState();
    }

    public void Pause()
    {
        if (IsPaused)
            return;
        IsPaused = true;
        OnPaused();
    }

    public void Resume()
    {
        if (!IsPaused)
            return;
        IsPaused = false;
        SetDefaultState();
    }

    public void OnPaused() => ActionTable?.CancelCurAction(false);

    public void OnResume() => SetDefaultState();

    public void SetChaosMode(bool enable)
    {
        if (!enable)
        {
            Resume();
            return;
        }
        Pause();
        SetChoasState();
    }

    public void SetChoasState()
    {
        if (m_chaosState is null)
        {
            Log.Info("CHAOS STATE IS NULL");
            return;
        }
        ActionTable?.CancelCurAction(false);
        SetState(m_chaosState);
    }

    public string? ActiveWeapon(bool isActive) => ActionTable?.ActiveWeapon(isActive);

    public void ActivateAction(string name) => ActionTable?.ActiveAction(name);

    public bool ActivateAction(Stats.Technique technique, bool isManual) => ActionTable?.Activate(technique, isManual) ?? true;

    /// <summary>Updates the state and the action table. The unit calls this in each frame in which it can act.</summary>
    public void ManualUpdate()
    {
        if (IsActing)
        {
            if (IsAIControl && Actor.Target is null && ActionTable!.Cancelable)
                ActionTable.CancelCurAction(false);
        }
        else if (m_resState is null)
            CurState?.UpdateState();
        if (!IsWakeUp || ControlType == ControlType.NONE)
            return;
        if (!IsActing)
            ApplyReservedState();
        if (!Actor.IsAbnormal && (m_enabledActionTable || IsActing))
            ActionTable?.UpdateTable();
    }

    /// <summary>
    /// True when an obstacle is between the unit's left or right edge and the target, or in the way of its shots. The lines to
    /// the target start one metre behind the unit, so that an obstacle that touches it counts.
    /// </summary>
    public bool IsBlockedForward(Actor? target)
    {
        if (!target.Alive())
            return false;
        var start = Node.WorldPosition + s_obstacleHeight;
        var end = target.Node.WorldPosition + s_obstacleHeight;
        // A flying enemy can hover right above the unit. There is no direction then, and an edge of the unit may be inside a wall.
        if (((end - start) with { Y = 0 }).Length() < SameSpot)
            return false;
        var side = Node.Right * (Actor.ColliderSize / 2);
        var behind = start - Node.Forward;
        return IsBlocked(behind + side, end) || IsBlocked(behind - side, end) || IsShotLaneBlocked(start, end);
    }

    /// <summary>Shots have a width and fly beside the line of sight. If they would hit the edge of a wall, the unit must move on.</summary>
    private bool IsShotLaneBlocked(Vector3 start, Vector3 end)
    {
        var way = (end - start) with { Y = 0 };
        var length = way.Length();
        if (length < 2 * ShotLaneMargin || ActionTable is not { MinRange: > 0 } || !m_actorMotor.Alive())
            return false;
        var ahead = way / length * ShotLaneMargin;
        var side = new Vector3(way.Z, 0, -way.X) / length * ShotLaneHalfWidth;
        var back = way / length * -ShotLaneBack;
        return IsEdgeBlocked(side) || IsEdgeBlocked(-side);

        bool IsEdgeBlocked(Vector3 edge) =>
            IsBlocked(start, start + edge) || IsBlocked(start + edge, end - ahead + edge) || IsBlocked(start + edge, start + edge + back);
    }

    private bool IsBlocked(Vector3 start, Vector3 end) => Physics.Linecast(start, end, m_obstacleLayer);

    public bool OnAETrigger(float time) => CurState?.OnAETrigger(time) ?? true;

    public bool OnAESoundFXSignal(int index) => CurState?.OnAESoundFXSignal(index) ?? true;

    public bool OnAEGeneral(string eventTag) => false;
}
