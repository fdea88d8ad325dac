namespace OVMod.Entity;

/// <summary>A piloted mech, in a battle or on show.</summary>
public partial class Character : Actor
{
    /// <summary>Takes over the equipment and the look of its owned unit.</summary>
    public void UpdateReference() => NotBuilt.Yet();

    public void UpdateEquipments() => NotBuilt.Yet();

    public void ApplyDurability(float durability) => NotBuilt.Yet();

    public void SetSkin(Data.CharacterSkin? skin) => NotBuilt.Yet();

    public void SetDecal(Data.Decal? decal) => NotBuilt.Yet();
}
