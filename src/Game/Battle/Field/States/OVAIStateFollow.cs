/// <summary>Follows the unit's commander.</summary>
public class OVAIStateFollow : OVAIState
{
    private const float NearEnough = 3;

    public OVAIState? m_stateCatchTarget, m_stateDetectedHostile, m_stateLostCommander;

    private Vector3 m_latestDstPosition;

    public override void OnEnterState()
    {
        base.OnEnterState();
        // Without a commander nothing is ordered here; UpdateState deals with that case.
        if (m_actor.Commander.OrNull() is { } commander)
            GoTo(commander.Node.WorldPosition);
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        // Enemies come before the commander, so the unit turns to fight even when the commander is
        // gone or near.
        if (IsOpen(m_stateDetectedHostile) && m_actor.FindNearestEnemy(m_actor.m_visibility) is { } enemy)
        {
            m_actor.Target = enemy;
            m_controller.SetState(m_stateDetectedHostile);
            return false;
        }
        if (m_actor.Commander.OrNull() is not { } commander)
        {
            if (m_stateLostCommander is not null)
                m_controller.SetState(m_stateLostCommander);
            else
                m_controller.SetDefaultState();
            return false;
        }
        var place = commander.Node.WorldPosition;
        if (Vector3.Distance(place, m_transform.WorldPosition) <= NearEnough)
        {
            m_controller.SetState(m_stateCatchTarget);
            return false;
        }
        // Only a commander that has moved causes a new order; one that stands still leaves the
        // walk under way.
        if (place != m_latestDstPosition)
            GoTo(place);
        return true;
    }

    private void GoTo(Vector3 place)
    {
        // Kept for the comparison in UpdateState, so walk orders in this state must go through
        // here.
        m_latestDstPosition = place;
        m_actor.MoveToPosition(place);
    }
}
