namespace OVMod.Entity;

/// <summary>A battleship in a battle.</summary>
public partial class Ship : Actor
{
    /// <summary>Binds the model to an owned battleship.</summary>
    public bool SetInstance(Instance.Ship shipInstance) => NotBuilt.Yet(true);

    /// <summary>Where weapons of a type sit; none without a place for modules.</summary>
    public Node[]? GetSpawnPointList(ESHIP_W_MODULE_TYPE weaponType) => NotBuilt.Yet<Node[]?>(null);

    public void ApplyDurability(float durability) => NotBuilt.Yet();
}
