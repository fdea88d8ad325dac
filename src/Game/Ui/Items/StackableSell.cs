using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Asks how many of a stack.</summary>
public partial class StackableSell : Dialog
{
    public delegate void onSaleCount(Node? slot, uint count);

    public onSaleCount? OnSaleCountCallback;

    public void SetItem(Item? item, Node? slot, uint maxCount) => NotBuilt.Yet();
}
