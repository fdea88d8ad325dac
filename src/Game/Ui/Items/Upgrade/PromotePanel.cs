using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A panel for a promotion, with a preview of the result. It compares no stats unless a subclass supplies them.</summary>
public abstract class PromotePanel<TAsset, TData> : ReproducePanel<TAsset, TData> where TAsset : Refered where TData : Reproduce
{
    /// <summary>The result of the promotion as a preview; it is in no inventory.</summary>
    protected TAsset? m_afterItem;

    protected override Stats.Collection? GetReproducedStatList() => null;
}
