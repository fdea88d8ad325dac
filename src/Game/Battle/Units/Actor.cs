namespace OVMod.Entity;

/// <summary>A unit in a battle.</summary>
public partial class Actor : Entity
{
    public void OnBuffStart(Stats.Buff buff) => NotBuilt.Yet();

    public void OnBuffEnd(Stats.Buff buff) => NotBuilt.Yet();

    public virtual void OnRegen(Stats.Type type, float value) => NotBuilt.Yet();
}
