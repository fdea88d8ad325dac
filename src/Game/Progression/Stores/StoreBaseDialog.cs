using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>What all store screens share: categories, what the player owns, products to buy.</summary>
public partial class StoreBaseDialog : Dialog
{
    /// <summary>Takes over the products of the category that was chosen.</summary>
    protected virtual void UpdateList(IReadOnlyList<Store.Product> products) => NotBuilt.Yet();
}
