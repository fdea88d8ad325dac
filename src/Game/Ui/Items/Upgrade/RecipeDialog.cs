using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The base of the dialogs for promotion and combination: shows one recipe with its price, its materials and the button that carries it out.</summary>
public abstract class RecipeDialog<TData> : ConsumeDialog where TData : Reproduce
{
    private Cost? m_executeCost;
    private AudioClip? m_reproducingSfxClip, m_reproducingSuccessSfxClip;

    /// <summary>Off while materials are missing and while the request is under way.</summary>
    protected Button? m_executeButton;

    protected TData? Recipe { get; private set; }

    public virtual void UpdateInfo()
    {
        var cost = CalculateCost(out var currency);
        m_executeCost.OrNull()?.SetCost(cost, currency);
        m_executeButton.Allow(UpdateMaterialList() && Recipe is not null);
    }

    public virtual uint CalculateCost(out EPOINT_TYPE currency)
    {
        currency = Recipe?.Currency ?? EPOINT_TYPE.UNKNOWN;
        return Recipe?.Cost ?? 0;
    }

    /// <summary>Whether the player can pay the price.</summary>
    public bool IsValidCost() => CalculateCost(out var currency) is var cost && PlayerManager.LocalPlayer?.HaveAsset(currency, cost) == true;

    public void OnExecute()
    {
        if (Recipe is not { } recipe)
            return;
        if (!IsValidCost())
            OfferStore(recipe.Currency);
        else
            ExecuteReproduce();
    }

    /// <summary>Subclasses call this first and then send their request.</summary>
    protected virtual void ExecuteReproduce()
    {
        m_executeButton.Allow(false);
        Audio.Manager.Instance?.PlayUISfx(m_reproducingSfxClip);
    }

    protected void CloseWithSuccess()
    {
        if (this.Alive())
            Close();
        Audio.Manager.Instance?.PlayUISfx(m_reproducingSuccessSfxClip);
    }

    /// <summary>Takes a recipe and lists its materials.</summary>
    protected void UpdateMaterials(TData? recipe)
    {
        ClearMaterials();
        Recipe = recipe;
        foreach (var material in recipe?.MaterialList ?? [])
            AddMaterial(material.id, material.count);
    }

    protected override void Renew()
    {
        if (Recipe is not null)
            UpdateInfo();
    }

    protected override void OnStart()
    {
        base.OnStart();
        UpdateInfo();
    }
}
