/// <summary>Stands still and drops its target.</summary>
public class OVAIStateWait : OVAIState
{
    public override void OnEnterState()
    {
        base.OnEnterState();
        m_actor.Target = null;
    }
}
