namespace OVMod.Entity;

/// <summary>A battleship in a battle.</summary>
public partial class Ship : Actor
{
    /// <summary>Binds the model to an owned battleship.</summary>
    public bool SetInstance(Instance.Ship shipInstance) => NotBuilt.Yet(true);

    public void ApplyDurability(float durability) => NotBuilt.Yet();
}
