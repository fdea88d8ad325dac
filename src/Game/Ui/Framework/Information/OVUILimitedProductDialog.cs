using OVMod.SubSystem;
using OVMod.UI;

namespace OVMod;

/// <summary>Shows an offer of limited duration.</summary>
public class OVUILimitedProductDialog : StoreBaseDialog
{
    protected override void UpdateList(IReadOnlyList<Store.Product> products) { }
}
