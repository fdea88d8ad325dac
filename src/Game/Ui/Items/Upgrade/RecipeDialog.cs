using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;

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
