namespace OVMod.UI;

/// <summary>Lists what something takes.</summary>
public abstract partial class ConsumeDialog : Dialog
{
    public void ClearMaterials() => NotBuilt.Yet();

    public void AddMaterial(string itemId, uint count) => NotBuilt.Yet();

    /// <summary>True when all of it is there.</summary>
    public bool UpdateMaterialList() => NotBuilt.Yet(false);

    public bool IsEnoughMaterials() => NotBuilt.Yet(false);

    protected virtual float CalculateStartOffset() => NotBuilt.Yet(0f);
}
