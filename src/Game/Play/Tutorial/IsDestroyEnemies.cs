/*
 * Collects the units below m_enemyRoot once, on entering, and strikes each off when its death
 * callback comes. The action is done when none is left, or at once if there was none.
 */
using OVMod.Entity;

namespace OVMod.ScriptActions;

/// <summary>Waits until all units below an object are dead.</summary>
public sealed class IsDestroyEnemies : ScriptAction
{
    public Node? m_enemyRoot;
    public string m_finishEvent = "";

    private readonly HashSet<Actor> m_targetArray = [];

    protected override void OnEnter()
    {
        m_targetArray.UnionWith(m_enemyRoot.OrNull()?.GetAllBelow<Actor>(inactiveToo: true) ?? []);
        foreach (var unit in m_targetArray)
            unit.OnDeathCallback += OnDeath;
        if (m_targetArray.Count == 0)
            Done();
    }

    protected override void OnExit()
    {
        foreach (var unit in m_targetArray)
            unit.OnDeathCallback -= OnDeath;
        m_targetArray.Clear();
    }

    private void OnDeath(Actor unit)
    {
        if (m_targetArray.Remove(unit) && m_targetArray.Count == 0)
            Done();
    }

    private void Done()
    {
        Send(m_finishEvent);
        // The event may already have led to another state and ended this action, so Finish is
        // called only if it still runs.
        if (IsRunning)
            Finish();
    }
}
