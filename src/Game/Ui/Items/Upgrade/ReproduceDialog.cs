using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Applies a recipe to a unit or an item that the player owns, and compares its stats before and after.</summary>
public abstract class ReproduceDialog<TAsset, TData> : RecipeDialog<TData> where TAsset : Refered where TData : Reproduce
{
    protected ComparedStatList? m_statList;
    protected TAsset? m_sourceAsset;

    public virtual void SetSource(TAsset asset)
    {
        m_sourceAsset = asset;
        asset.UpdateReference();
        UpdateReproducingInfo(FindReproducingInfo(asset));
    }

    public virtual bool IsReproducable() => m_sourceAsset is { } asset && FindReproducingInfo(asset) is not null;

    public override void UpdateInfo()
    {
        base.UpdateInfo();
        SetStatsInfo(m_sourceAsset?.FinalStatList, GetReproducedStatList());
    }

    protected virtual void SetStatsInfo(Stats.Collection? before, Stats.Collection? after) =>
        m_statList.OrNull()?.Compare(before, after, 1);

    protected abstract TData? FindReproducingInfo(TAsset asset);

    protected abstract Stats.Collection? GetReproducedStatList();

    protected virtual void UpdateReproducingInfo(TData? row) => UpdateMaterials(row);

    protected virtual void OnReproduceCompleted(IRecv response) => CloseWithSuccess();

    /// <summary>Called after a refusal. The dialog stays open for another try.</summary>
    protected virtual void OnReproduceFailed() => m_executeButton.Allow(IsReproducable());
}
