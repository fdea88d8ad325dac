/// <summary>For previews: does nothing by itself, and passes clip events to actions that other code has started.</summary>
public class OVAIStateAttackSimulator : OVAIState
{
    public override bool OnAETrigger(float time)
    {
        var result = base.OnAETrigger(time);
        if (result)
            m_actor.Stop();
        return result;
    }
}
