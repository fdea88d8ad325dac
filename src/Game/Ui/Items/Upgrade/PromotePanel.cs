using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A reproduce panel that keeps what the thing becomes. It shows no stats after the promotion unless a subclass gives them.</summary>
public abstract class PromotePanel<TAsset, TData> : ReproducePanel<TAsset, TData> where TAsset : Refered where TData : Reproduce
{
    /// <summary>A preview that belongs to no inventory.</summary>
    protected TAsset? m_afterItem;

    protected override Stats.Collection? GetReproducedStatList() => null;
}
