namespace OVMod.Entity;

/// <summary>Something that an action can switch on and off.</summary>
public abstract class Trigger : Component
{
    public abstract void On();

    public abstract void Off();
}

/// <summary>Switches all triggers below it.</summary>
public sealed class TriggerGroup : Component
{
    public void On()
    {
        foreach (var trigger in Node.EachBelow<Trigger>())
            trigger.On();
    }

    public void Off()
    {
        foreach (var trigger in Node.EachBelow<Trigger>())
            trigger.Off();
    }
}
