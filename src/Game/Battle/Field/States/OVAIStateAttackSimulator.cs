/// <summary>Shows actions that somebody else starts, as for previews.</summary>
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
