using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod;

/// <summary>An offer for a short time.</summary>
public class OVUILimitedProductDialog : StoreBaseDialog
{
    protected override void UpdateList(IReadOnlyList<Store.Product> products) { }
}
