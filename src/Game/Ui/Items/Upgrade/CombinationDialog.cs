using OVMod.Data;

namespace OVMod.UI;

/// <summary>A recipe that makes something of the catalogue from parts.</summary>
public abstract class CombinationDialog<TAsset> : RecipeDialog<Combination> where TAsset : Row
{
    protected TAsset? m_sourceAsset;

    public void SetSource(TAsset row)
    {
        m_sourceAsset = row;
        SetRecipe(FindCombinationInfo(row));
    }

    protected abstract Combination? FindCombinationInfo(TAsset row);
}
