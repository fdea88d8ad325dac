/*
 * Runs a recipe panel from the choice of the asset to the server's answer. SetSource leads to
 * UpdateInfo, which looks up the recipe and refreshes price, materials, stats, button and cover
 * from it. OnExecute then either offers the store or locks the button and lets the subclass send
 * its request. That request ends in OnReproduceCompleted, which closes the panel, or in
 * OnReproduceFailed, which unlocks the button.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Applies a recipe to a unit or an item from inside another screen, then closes. While the condition for it is not met, a cover says why.</summary>
public abstract class ReproducePanel<TAsset, TData> : ConsumePanel where TAsset : Refered where TData : Reproduce
{
    private Cost? m_executeCost;
    private Button? m_executeButton;
    private ComparedStatList? m_comparedStatList;
    private Node? m_invalidCover;
    private Label? m_invalidCoverLabel;
    protected TAsset? m_sourceAsset;
    protected TData? m_reproducingInfo;

    public virtual void SetSource(TAsset asset)
    {
        m_sourceAsset = asset;
        asset.UpdateReference();
        UpdateInfo();
    }

    public virtual void UpdateInfo()
    {
        if (m_sourceAsset is not { } asset)
            return;
        // Has to come first: it stores the recipe and refills the material list, and both the
        // price and UpdateMaterialList below depend on them.
        UpdateReproducingInfo(FindReproducingInfo(asset));
        var cost = CalculateCost(out var currency);
        m_executeCost.OrNull()?.SetCost(cost, currency);
        // UpdateMaterialList stands first because && stops at the first false; placed later, it
        // would be skipped whenever the recipe or the condition is missing.
        m_executeButton.Allow(UpdateMaterialList() && IsReproducable() && IsValidCondition(asset));
        SetStatsInfo(asset.FinalStatList, GetReproducedStatList());
        m_invalidCover.Reveal(!IsValidCondition(asset));
        m_invalidCoverLabel.Print(GetInvalidCoverMessage(asset));
    }

    public virtual bool IsReproducable() => m_sourceAsset is { } asset && FindReproducingInfo(asset) is not null;

    public virtual uint CalculateCost(out EPOINT_TYPE currency)
    {
        // Without a recipe the price is 0 in GAME_POINTS, so the cost display still gets a valid
        // pair.
        currency = m_reproducingInfo?.Currency ?? EPOINT_TYPE.GAME_POINTS;
        return m_reproducingInfo?.Cost ?? 0;
    }

    /// <summary>Whether the player can pay the price.</summary>
    public bool IsValidCost() => CalculateCost(out var currency) is var cost && PlayerManager.LocalPlayer?.HaveAsset(currency, cost) == true;

    /// <summary>Opens the store where the recipe's currency is sold.</summary>
    public void OpenStore()
    {
        CalculateCost(out var currency);
        m_dialog.OrNull()?.OpenStore(currency);
    }

    public void OnExecute()
    {
        if (!IsValidCost())
        {
            CalculateCost(out var currency);
            Dialog.OfferStore(currency, OpenStore);
            return;
        }
        // Locked before the request goes out, so that a second click can't send it again while the
        // answer is pending.
        m_executeButton.Allow(false);
        ExecuteReproduce();
    }

    protected abstract bool IsValidCondition(TAsset asset);

    protected abstract string GetInvalidCoverMessage(TAsset asset);

    protected abstract TData? FindReproducingInfo(TAsset asset);

    protected abstract Stats.Collection? GetReproducedStatList();

    /// <summary>Sends the request, which ends in <see cref="OnReproduceCompleted"/> or <see cref="OnReproduceFailed"/>.</summary>
    protected abstract void ExecuteReproduce();

    protected virtual void SetStatsInfo(Stats.Collection? before, Stats.Collection? after) => m_comparedStatList.OrNull()?.Compare(before, after, 1);

    /// <summary>
    /// Subclasses that override this must still set m_reproducingInfo, because CalculateCost reads
    /// the price from it.
    /// </summary>
    protected virtual void UpdateReproducingInfo(TData? row) => UpdateMaterials(m_reproducingInfo = row);

    protected void UpdateMaterials(TData? row)
    {
        ClearMaterials();
        foreach (var material in row?.MaterialList ?? [])
            AddMaterial(material.id, material.count);
    }

    protected virtual void OnReproduceCompleted(IRecv response)
    {
        // The answer can arrive after the panel is gone, and then there is nothing left to close.
        if (this.Alive())
            Close();
    }

    protected virtual void OnReproduceFailed() => m_executeButton.Allow(true);
}
