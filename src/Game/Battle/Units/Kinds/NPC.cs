using Abnormal = OVMod.Data.Buff.Abnormal;

namespace OVMod.Entity;

/// <summary>A computer-controlled unit of a stage.</summary>
public class NPC : Actor
{
    public override bool OnDeath()
    {
        if (!base.OnDeath())
            return false;
        if (!IsTagOut)
            Bus.Send(Message.NPC_DESTROYED);
        return true;
    }

    public override void OnAppearanceCompleted(bool wakeup)
    {
        if (wakeup)
            WakeUp();
    }
}

/// <summary>The boss of a stage. It cannot be stunned, and its wreck stays.</summary>
public class Boss : Actor
{
    protected override bool Ignores(Abnormal type) => true;

    public override void OnInvalidated(float invalidateTime) { }

    public override void OnAbnormalStart(Abnormal type, float intensity, float duration) { }

    public override void OnAbnormalEnd(Abnormal type) { }
}

/// <summary>An item that can be picked up.</summary>
public class Item : Actor
{
    /// <summary>When false, no unit chooses it as a target. Blows and shots that meet it still break it.</summary>
    public bool m_isTarget = true;

    public override void OnAppearanceCompleted(bool wakeup)
    {
        if (wakeup)
            WakeUp();
    }
}

/// <summary>Scenery that takes part in the battle.</summary>
public class Prop : Entity;
