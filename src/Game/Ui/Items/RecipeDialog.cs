using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Carries out one recipe: it shows price and materials, and closes when the thing is made.</summary>
public abstract class RecipeDialog<TData> : ConsumeDialog where TData : Reproduce
{
    private Cost? m_executeCost;
    private Button? m_executeButton;
    private AudioClip? m_reproducingSfxClip, m_reproducingSuccessSfxClip;

    protected TData? Recipe { get; private set; }

    public virtual void UpdateInfo()
    {
        m_executeCost.OrNull()?.SetCost(Recipe?.Cost ?? 0, Recipe?.Currency ?? EPOINT_TYPE.UNKNOWN);
        m_executeButton.Allow(UpdateMaterialList() && Recipe is not null);
    }

    public void OnExecute()
    {
        if (Recipe is not { } recipe)
            return;
        if (PlayerManager.LocalPlayer?.HaveAsset(recipe.Currency, recipe.Cost) != true)
            DialogManager.OptionalMessage("NOT_ENOUGH_" + recipe.Currency, () => OpenStore(recipe.Currency));
        else if (ExecuteReproduce())
            Audio.Manager.Instance?.PlayUISfx(m_reproducingSfxClip);
    }

    /// <summary>Sends the request, whose answer goes to <see cref="OnAnswer"/>. False when nothing was sent.</summary>
    protected abstract bool ExecuteReproduce();

    /// <summary>After a refusal the dialog stays as it is.</summary>
    protected void OnAnswer(IRecv answer)
    {
        if (Prompt.IsGranted(answer) && this.Alive())
            OnReproduceCompleted(answer);
    }

    protected virtual void OnReproduceCompleted(IRecv response)
    {
        Close();
        Audio.Manager.Instance?.PlayUISfx(m_reproducingSuccessSfxClip);
    }

    protected void SetRecipe(TData? recipe)
    {
        ClearMaterials();
        Recipe = recipe;
        foreach (var material in recipe?.MaterialList ?? [])
            AddMaterial(material.id, material.count);
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateInfo();
    }
}

/// <summary>A recipe for something that the player owns, with its values before and after.</summary>
public abstract class ReproduceDialog<TAsset, TData> : RecipeDialog<TData> where TAsset : Refered where TData : Reproduce
{
    private ComparedStatList? m_statList;
    protected TAsset? m_sourceAsset;

    public virtual void SetSource(TAsset asset)
    {
        m_sourceAsset = asset;
        asset.UpdateReference();
        SetRecipe(FindReproducingInfo(asset));
    }

    public override void UpdateInfo()
    {
        base.UpdateInfo();
        m_statList.OrNull()?.Compare(m_sourceAsset?.FinalStatList, GetReproducedStatList(), (m_sourceAsset as Instance.Character)?.Level ?? 1);
    }

    protected abstract TData? FindReproducingInfo(TAsset asset);

    protected abstract Stats.Collection? GetReproducedStatList();
}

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
