namespace OVMod.Entity;

/// <summary>
/// The action table of a unit. It runs one action at a time, chooses actions for computers, starts those that players ask
/// for, strings attacks to combos, and passes the clips' trigger events to the running action.
/// </summary>
public sealed class ActionOperator : Component
{
    /// <summary>A smart computer drops a combo's next attack when the target is farther away than the attack's range times this.</summary>
    private const float ComboReach = 1.5f;

    /// <summary>Seconds that a computer waits after an action before it chooses the next one.</summary>
    public float m_defActionInterval;

    /// <summary>When true, the actions on the table's own object are included.</summary>
    public bool m_importIncludedActions = true;

    private readonly List<Action> m_actionList = [], m_addedActionList = [], m_availableActionList = [], m_independentActionList = [];
    private readonly Dictionary<string, Action> m_namedActionTable = [], m_manualActionTable = [];
    private Actor m_actor = null!;
    private Action? m_curAction, m_reservedAction;
    private Stats.Technique? m_reservedTechnique, m_invokedTechnique;

    // The technique whose action was picked to run next. It is invoked when that action starts, and stays ready if the action is dropped.
    private Stats.Technique? m_chosenTechnique;
    private double m_latestActionTime;
    private bool m_isActive, m_isEnding;

    public IReadOnlyList<Action> ActionList => m_actionList;

    public Action? CurAction => m_curAction.OrNull();

    public float MinRange { get; private set; } = Utils.FloatMaxValue;

    public float MaxRange { get; private set; } = Utils.FloatMinValue;

    public bool IsProgress => m_curAction.Alive();

    public bool IsMovable => CurAction?.IsMovable ?? true;

    public bool Cancelable => CurAction?.IsCancelable ?? true;

    public bool IsExclusiveAction => CurAction?.IsExclusive ?? false;

    public bool IsDirectivity => CurAction?.IsDirectivity ?? false;

    /// <summary>Adds an action. Call <see cref="Initialize"/> afterwards.</summary>
    public void Register(Action action)
    {
        if (!m_addedActionList.Contains(action))
            m_addedActionList.Add(action);
        if (!m_actionList.Contains(action))
            m_actionList.Add(action);
    }

    public void Initialize(Actor actor)
    {
        m_actor = actor;
        m_latestActionTime = GameTime.Now;
        m_independentActionList.Clear();
        m_actionList.RemoveAll(static action => action.IsDestroyed);
        if (m_importIncludedActions)
            for (var i = 0; i < Node.Components.Count; i++)
                if (Node.Components[i] is Action { IsDestroyed: false } action && !m_actionList.Contains(action))
                    m_actionList.Add(action);
        m_availableActionList.EnsureCapacity(m_actionList.Count);
        (MinRange, MaxRange) = (Utils.FloatMaxValue, Utils.FloatMinValue);
        m_manualActionTable.Clear();
        foreach (var action in m_actionList)
            File(action);
        foreach (var action in m_actionList)
            if (action.HasNextAction && FindAction(action.m_nextAction) is { } follower)
                follower.m_manualType = true;
    }

    private void File(Action action)
    {
        action.Initialize(m_actor, this);
        if (action.m_manualType)
        {
            if (!m_manualActionTable.TryAdd(action.m_name, action))
                Logger.Error("[OVERROR] ALREADY EXIST IN ACTION_TABLE - NAME: " + action.m_name);
        }
        else
        {
            MaxRange = Math.Max(MaxRange, action.m_maxRange);
            MinRange = Math.Min(MinRange, action.m_minRange);
            if (!IsFollower(action))
                m_independentActionList.Add(action);
        }
        if (action.m_name.Length == 0)
            return;
        if (!m_namedActionTable.TryGetValue(action.m_name, out var known) || known.IsDestroyed)
            m_namedActionTable[action.m_name] = action;
        else if (known != action)
            Logger.Error("ALREADY EXIST IN ACTION_TABLE - NAME: " + action.m_name);
    }

    private bool IsFollower(Action action)
    {
        foreach (var other in m_actionList)
            if (other.m_nextAction.Length > 0 && other.m_nextAction == action.m_name)
                return true;
        return false;
    }

    /// <summary>Removes the registered actions. With <paramref name="includeDefAction"/> the table's own actions are destroyed too.</summary>
    public void Clear(bool includeDefAction)
    {
        if (includeDefAction)
        {
            m_importIncludedActions = false;
            foreach (var action in m_actionList)
            {
                Forget(action);
                action.Destroy();
            }
            m_actionList.Clear();
        }
        foreach (var action in m_addedActionList)
        {
            Forget(action);
            m_actionList.Remove(action);
        }
        m_manualActionTable.Clear();
        m_addedActionList.Clear();
    }

    // A destroyed component stays until the end of the frame, but a new action may need its name before that.
    private void Forget(Action action)
    {
        if (m_namedActionTable.GetValueOrDefault(action.m_name) == action)
            m_namedActionTable.Remove(action.m_name);
    }

    public Action? FindAction(string name) => m_namedActionTable.GetValueOrDefault(name).OrNull();

    /// <summary>Whether a rush is ready, also if a running action comes first, or under way.</summary>
    public bool CanRush
    {
        get
        {
            foreach (var action in m_independentActionList)
                if (action is ActionDash && !action.IsDestroyed && (action == CurAction || action.IsAvailable()))
                    return true;
            return false;
        }
    }

    /// <summary>True when some action reaches the target.</summary>
    public bool HasValidAction()
    {
        if (m_actor.Target is not { } target)
            return false;
        var distance = m_actor.CalculateDistanceToTarget(target);
        foreach (var action in m_actionList)
            if (!action.IsDestroyed && !action.m_manualType && action.IsValidDistance(distance))
                return true;
        return false;
    }

    /// <summary>Called once a frame. Runs the current action or chooses a new one.</summary>
    public void UpdateTable()
    {
        if (CurAction is not { } running)
        {
            m_curAction = null;
            if (m_actor.IsAIMode && !m_actor.IsMoving && GameTime.Now - m_latestActionTime >= m_defActionInterval)
                ExecuteAvailableAction();
            return;
        }
        running.OnUpdateAction(m_actor.Target);
        if (m_actor.IsAIMode && m_actor.IsMoving && !running.IsMovable && running.IsCancelable)
        {
            CancelCurAction(false);
            return;
        }
        if (!running.IsEndAction || m_curAction != running)
            return;
        if (OnEndCurAction() is not { } next || !m_actor.IsControlable || m_actor.IsAIMode && m_actor.IsMoving)
            return;
        if (m_actor.Target is null)
            m_actor.VerifyTarget(-1);
        if (!m_actor.IsAIMode || m_actor.Target is not null)
            OnStartAction(next);
    }

    private bool ExecuteAvailableAction()
    {
        if (!m_actor.IsControlable || m_actor.Target is not { } target)
            return false;
        var chosen = m_actor.IsAIMode ? CheckManualAction() : null;
        if (chosen is null)
        {
            m_availableActionList.Clear();
            var distance = m_actor.CalculateDistanceToTarget(target);
            foreach (var action in m_actionList)
                if (!action.IsDestroyed && !action.m_manualType && action.IsAvailable(distance))
                    m_availableActionList.Add(action);
            if (m_availableActionList.Count == 0)
                return false;
            chosen = m_availableActionList[GameRandom.Range(0, m_availableActionList.Count)];
        }
        OnStartAction(chosen);
        return true;
    }

    /// <summary>Ends the running action and returns the one that follows, if any.</summary>
    private Action? OnEndCurAction()
    {
        var ended = m_curAction!;
        EndTechnique(ended);
        m_isEnding = true;
        ended.OnEndAction();
        m_isEnding = false;
        var next = CheckManualAction();
        m_reservedAction = null;
        if (next is null && (m_isActive || m_actor.IsAIMode) && ended.HasNextAction)
            next = FindFollower(ended);
        m_curAction = null;
        m_latestActionTime = GameTime.Now;
        return next;
    }

    private Action? FindFollower(Action ended)
    {
        var next = FindAction(ended.m_nextAction);
        if (m_actor.Target is null)
        {
            if (Scene.Play.GlobalVisibility)
                m_actor.VerifyTarget(-1);
            else if (next is not null)
                m_actor.VerifyTarget(next.m_maxRange);
        }
        if (next is null || !m_actor.IsAIMode || !m_actor.IsSmartType)
            return next;
        return m_actor.Target is { } target && m_actor.CalculateDistanceToTarget(target) <= next.m_maxRange * ComboReach ? next : null;
    }

    private void EndTechnique(Action action)
    {
        if (m_invokedTechnique is { } technique && technique.ActionName == action.m_name)
            technique.End();
        m_invokedTechnique = null;
    }

    /// <summary>Presses or releases the fire button. Returns the name of the action that this starts, or null.</summary>
    public string? ActiveWeapon(bool isActive)
    {
        m_isActive = isActive;
        if (!isActive)
        {
            if (IsProgress)
                CancelCurAction(false);
            return null;
        }
        if (IsProgress)
            return null;
        var action = CheckManualAction();
        if (action is null && !(m_actor.IsAIMode && m_actor.IsMoving))
            action = FirstIndependent();
        m_reservedAction = null;
        if (action is null)
            return null;
        OnStartAction(action);
        return action.m_name;
    }

    private Action? FirstIndependent()
    {
        foreach (var action in m_independentActionList)
            if (!action.IsDestroyed && action.IsAvailable())
                return action;
        return null;
    }

    /// <summary>Starts an action by name, or after the running one. Returns null when there is no such action.</summary>
    public Action? ActiveAction(string name)
    {
        if (!m_namedActionTable.TryGetValue(name, out var action) || action.IsDestroyed)
            return action;
        if (IsProgress)
            m_reservedAction = action;
        else
            OnStartAction(action);
        return action;
    }

    /// <summary>
    /// Starts a technique, or keeps it until the running action ends. Returns false when another technique waits or the unit
    /// does not have this one.
    /// </summary>
    public bool Activate(Stats.Technique technique, bool isManual)
    {
        if (m_reservedTechnique is not null || m_manualActionTable.GetValueOrDefault(technique.ActionName).OrNull() is not { } action)
            return false;
        if (CurAction is { } running)
        {
            CancelCurAction(false);
            if (!isManual || running.IsExclusive)
            {
                m_reservedTechnique = technique;
                return true;
            }
            running.OnInterrupted();
        }
        m_chosenTechnique = technique;
        OnStartAction(action);
        return true;
    }

    public void CancelCurAction(bool force)
    {
        if (CurAction is { } running && (force || running.IsCancelable))
            running.OnCancel();
    }

    /// <summary>Ends the running action at once. No combo or waiting action follows.</summary>
    public void StopAction()
    {
        if (m_isEnding || CurAction is not { } running)
            return;
        m_curAction = null; // listeners that hear of the end must find the unit idle
        EndTechnique(running);
        running.OnEndAction();
        m_latestActionTime = GameTime.Now;
    }

    private void OnStartAction(Action action)
    {
        if (m_actor.Target is null)
            m_actor.VerifyTarget(action.m_maxRange);
        m_curAction = action;
        var technique = m_chosenTechnique?.ActionName == action.m_name ? m_chosenTechnique : null;
        m_chosenTechnique = null;
        if (technique is not null)
        {
            m_invokedTechnique = technique;
            technique.Invoke();
        }
        action.OnStartAction(m_actor.Target);
        if (m_actor.IsAIMode && !action.IsMovable)
            m_actor.Stop();
        if (!m_actor.IsAIMode || m_actor.IsSmartType)
            m_actor.SetFacingToTarget(true);
    }

    /// <summary>Returns the action that was asked for by name or as a technique, or that a computer finds useful now.</summary>
    private Action? CheckManualAction()
    {
        m_reservedTechnique ??= m_actor.ProcessManualAction();
        if (m_reservedTechnique is not { } technique)
            return m_reservedAction.OrNull();
        m_reservedTechnique = null;
        if (m_manualActionTable.GetValueOrDefault(technique.ActionName).OrNull() is not { } action)
            return null;
        m_chosenTechnique = technique;
        return action;
    }

    public bool OnTrigger(float time)
    {
        CurAction?.OnTriggeredAction(m_actor.Target);
        return true;
    }

    public bool OnSoundFXSignal(int index)
    {
        CurAction?.OnTriggeredSoundFx(index);
        return true;
    }
}
