namespace OVMod.UI;

/// <summary>How many of an item.</summary>
public partial class ItemCountPanel : Panel
{
    /// <summary>Hears the item and the count.</summary>
    public Action<Instance.Item?, uint>? OnConfirmCallback { get; set; }

    public void SetItem(Data.Item? row, Instance.Item? item, uint startCount) => NotBuilt.Yet();

    public uint GetCurrentValue() => NotBuilt.Yet(0u);
}
