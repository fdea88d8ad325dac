using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Carries out one recipe on a thing, and closes.</summary>
public abstract class ReproducePanel<TAsset, TData> : ConsumePanel<TAsset> where TAsset : Refered where TData : Reproduce
{
    public void OnExecute()
    {
        if (m_sourceAsset is not { } asset || FindReproducingInfo(asset) is not { } recipe)
            return;
        if (PlayerManager.LocalPlayer?.HaveAsset(recipe.Currency, recipe.Cost) == true)
            ExecuteReproduce(asset);
        else
            DialogManager.OptionalMessage("NOT_ENOUGH_" + recipe.Currency, () => Close());
    }

    protected override void UpdateInfo(TAsset asset)
    {
        var recipe = FindReproducingInfo(asset);
        var materials = new List<MaterialInfo>();
        foreach (var material in recipe?.MaterialList ?? [])
            ConsumeDialog.AddMaterial(materials, material.id, material.count);
        var refusal = GetInvalidCoverMessage(asset);
        ShowWork(recipe?.Currency ?? EPOINT_TYPE.GAME_POINTS, recipe?.Cost ?? 0, materials, GetReproducedStatList(asset, recipe), refusal);
        m_executeButton.Allow(recipe is not null && refusal is null && ConsumeDialog.IsEnoughMaterials(materials));
    }

    protected abstract TData? FindReproducingInfo(TAsset asset);

    protected abstract Stats.Collection? GetReproducedStatList(TAsset asset, TData? recipe);

    /// <summary>Null for a thing that meets the recipe's condition.</summary>
    protected abstract string? GetInvalidCoverMessage(TAsset asset);

    protected abstract void ExecuteReproduce(TAsset asset);

    protected void OnAnswer(IRecv answer)
    {
        if (Prompt.IsGranted(answer) && this.Alive())
            Close();
    }
}
