using HttpRecvData;
using OVMod.Data;

namespace OVMod.UI;

/// <summary>Builds something of the catalogue, such as a unit, from materials.</summary>
public abstract class CombinationDialog<TAsset> : RecipeDialog<Combination> where TAsset : Row
{
    protected TAsset? m_sourceAsset;

    public void SetSource(TAsset row)
    {
        m_sourceAsset = row;
        UpdateCombinationInfo(FindCombinationInfo(row));
    }

    public virtual bool IsCombinationable() => m_sourceAsset is { } row && FindCombinationInfo(row) is not null;

    protected abstract Combination? FindCombinationInfo(TAsset row);

    protected virtual void UpdateCombinationInfo(Combination? row) => UpdateMaterials(row);

    protected virtual void OnCombinationCompleted(IRecv response) => CloseWithSuccess();

    /// <summary>Called after a refusal. The dialog stays open for another try.</summary>
    protected virtual void OnCombinationFailed() => m_executeButton.Allow(IsCombinationable());
}
