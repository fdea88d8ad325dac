namespace OVMod.Entity;

/// <summary>A battleship in a battle.</summary>
public partial class Ship : Actor
{
    public void ApplyDurability(float durability) => NotBuilt.Yet();
}
