using OVMod.Engine.Rendering;
using OVMod.Entity;

/// <summary>The player moves the unit; it only turns to its target by itself.</summary>
public class OVAIStateManual : OVAIState
{
    /// <summary>Ends a walk that was ordered before, because from now on only the player moves the unit.</summary>
    public override void OnEnterState()
    {
        base.OnEnterState();
        m_actor.MovementMotor?.Stop();
    }

    public override bool UpdateState()
    {
        if (!base.UpdateState())
            return false;
        if (Target is { } target && target.IsAttackable())
            m_actor.SetFacingToTarget(true);
        return true;
    }
}

/// <summary>The player moves the unit by touching places.</summary>
public class OVAIStateManualTouch : OVAIState
{
    protected OVMovementMotor? m_actorMotor;
    protected Camera? m_mainCamera;

    public override void Initialize(ActorController controller)
    {
        base.Initialize(controller);
        m_mainCamera = Loop.FindFirst<Camera>();
        m_actorMotor = m_actor.MovementMotor;
    }
}
