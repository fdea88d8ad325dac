namespace OVMod.Entity;

/// <summary>A unit in a battle.</summary>
public partial class Actor : Entity
{
    /// <summary>The unit's stats; an owned unit shares its own.</summary>
    public Stats.Controller? StatController { get; protected set; }

    public uint Life
    {
        get => StatController?.Life ?? 0;
        set
        {
            if (StatController is not null)
                StatController.Life = value;
        }
    }

    public uint MaxLife => StatController?.MaxLife ?? 0;

    public void OnBuffStart(Stats.Buff buff) => NotBuilt.Yet();

    public void OnBuffEnd(Stats.Buff buff) => NotBuilt.Yet();

    public virtual void OnRegen(Stats.Type type, float value) => NotBuilt.Yet();
}
