using OVMod.Engine.Motion;
using OVMod.Engine.Templates;

namespace OVMod.Entity;

/// <summary>A unit's last action: it dies and leaves a bomb.</summary>
public class ActionBombing : Action
{
    public NodeTemplate? m_bombPrefab;

    /// <summary>Shows on the floor how far the bomb will reach.</summary>
    public NodeTemplate? m_markPrefab;

    /// <summary>Where the bomb explodes; the unit's own place when null.</summary>
    public Node? m_bombSpawnPoint;

    private bool m_isSelfDestruct;

    private Node Place => m_bombSpawnPoint.OrNull() ?? m_actor.Node;

    public override float CoolTime => 0;

    public override void Initialize(Actor actor, ActionOperator controller)
    {
        base.Initialize(actor, controller);
        m_isSelfDestruct = false;
    }

    protected override void OnEnterSequenceToExecute(Clip? clip)
    {
        PlayFor(clip);
        var mark = OVPoolManager.Spawn(m_markPrefab);
        mark?.Attach(Place);
        BlowMark.Announce(mark, m_bombPrefab, m_curSequenceDuration);
        m_isSelfDestruct = true;
        m_actor.SelfDestruct();
    }

    public override void OnEndAction()
    {
        // A unit that was killed during the action has died already.
        if (!m_actor.IsLive())
            return;
        m_actor.OnDeath();
        if (!m_isSelfDestruct)
            return;
        OVPoolManager.Spawn(m_bombPrefab, Place.WorldPosition, Place.WorldRotation)?.Get<OVDamager>()?.Init(m_actor, 1, false);
    }
}
