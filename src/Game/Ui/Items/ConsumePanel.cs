/*
 * Shows what a piece of work on an owned thing costs and changes, and starts it. SetSource stores
 * the thing and calls UpdateInfo, which works out cost, materials, later stats and a refusal and
 * hands them to ShowWork; a changed item list runs UpdateInfo again. UpgradePanel takes its
 * figures from an UpgradePlan, ReproducePanel from a single recipe. Their subclasses send the
 * requests, and OnAnswer deals with the reply.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>A piece of work on an owned thing as a part of another screen. While the thing is not fit for it, a cover says why.</summary>
public abstract class ConsumePanel<TAsset> : Panel where TAsset : Refered
{
    private MaterialCard[] m_materialSlotArray = [];
    private Cost? m_executeCost;
    private ComparedStatList? m_comparedStatList;
    private Node? m_invalidCover;
    private Label? m_invalidCoverLabel;
    protected Button? m_executeButton;
    protected TAsset? m_sourceAsset;

    public void SetSource(TAsset asset)
    {
        m_sourceAsset = asset;
        asset.UpdateReference();
        UpdateInfo(asset);
    }

    /// <summary>
    /// Must end in ShowWork and bear repeated calls, since it runs for a new source and again after
    /// each item list update.
    /// </summary>
    protected abstract void UpdateInfo(TAsset asset);

    /// <param name="refusal">Why it cannot be done; null when it can</param>
    protected void ShowWork(EPOINT_TYPE currency, long cost, List<MaterialInfo> materials, Stats.Collection? after, string? refusal)
    {
        m_executeCost.OrNull()?.SetCost(cost, currency);
        // A unit is compared at its own level, anything else at level 1.
        m_comparedStatList.OrNull()?.Compare(m_sourceAsset?.FinalStatList, after, (m_sourceAsset as Instance.Character)?.Level ?? 1);
        m_invalidCover.Reveal(refusal is not null);
        m_invalidCoverLabel.Print(refusal);
        for (var i = 0; i < m_materialSlotArray.Length; i++)
        {
            // Cards are reused, so spare ones are switched off: 2 materials on 4 cards hide the
            // last 2. Materials beyond the last card are not shown.
            m_materialSlotArray[i].Node.SetActive(i < materials.Count);
            if (i < materials.Count)
                m_materialSlotArray[i].Show(materials[i]);
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_ITEM_LIST, Refresh);
    }

    private void Refresh()
    {
        // The message can arrive before SetSource has given the panel anything to show.
        if (m_sourceAsset is { } asset)
            UpdateInfo(asset);
    }
}

/// <summary>Raises the step of a thing, by one or as far as the player can pay.</summary>
public abstract class UpgradePanel<TAsset> : ConsumePanel<TAsset> where TAsset : Refered
{
    private const float DelaySeconds = 1;

    private Label? m_curStepLabel, m_nextStepLabel, m_maxStepLabel;
    private WorkProgress? m_progressGroup;

    public void OnExecute()
    {
        if (m_sourceAsset is not { } asset || !NextStep(asset).Check(asset.Upgrade))
            return;
        // Blocked before the delay, so that a second press cannot start another request. After the
        // delay the button is freed at once only if nothing was sent; otherwise OnAnswer frees it.
        m_executeButton.Allow(false);
        // The callback keeps the asset of the press, even if SetSource changes the panel
        // meanwhile, but reads its step only when it runs.
        DialogManager.Open<DelayDialog>("DELAY_DIALOG")?.Set(DelaySeconds, () => m_executeButton.Allow(!ExecuteUpgrade(asset, asset.Upgrade + 1)), true);
    }

    public void OnExecuteMax()
    {
        // The "is var" pattern matches whatever Affordable returns; it only names the plan so that
        // Check can decide within the same condition.
        if (m_sourceAsset is { } asset && UpgradePlan.Affordable(asset.Upgrade, asset.MaxUpgradeStep, RowsOf(asset)) is var plan && plan.Check(asset.Upgrade))
            ExecuteMaxUpgrade(asset, plan);
    }

    protected override void UpdateInfo(TAsset asset)
    {
        var plan = NextStep(asset);
        // A plan that ends on the current step means that there is no next one: the label shows
        // "-", no later stats are compared and the cover names the maximum. A plan from 4 to 5
        // shows +4 and +5.
        var isAtTop = plan.Step == asset.Upgrade;
        m_curStepLabel.Print(Utils.Format("+{0}", asset.Upgrade));
        m_nextStepLabel.Print(isAtTop ? "-" : Utils.Format("+{0}", plan.Step));
        m_maxStepLabel.Print(Utils.Format("+{0}", asset.MaxUpgradeStep));
        ShowWork(plan.Currency, plan.Cost, plan.Materials, isAtTop ? null : UpgradePlan.StatsAfter(asset, GetUpgradeStats(asset, plan.Step)),
            isAtTop ? Prompt.Text("ITEM_UPGRADE_POINT_IS_MAX", asset.Name, asset.MaxUpgradeStep) : null);
    }

    protected abstract Stats.Collection? GetUpgradeStats(TAsset asset, uint step);

    /// <summary>Sends the request, whose answer goes to <see cref="OnAnswer"/>. False when nothing was sent.</summary>
    protected abstract bool ExecuteUpgrade(TAsset asset, uint step);

    protected abstract void ExecuteMaxUpgrade(TAsset asset, UpgradePlan plan);

    protected abstract void ShowResultMessage();

    protected void OnAnswer(IRecv answer)
    {
        // Comes before the check, so that a refused request frees the button too.
        m_executeButton.Allow(true);
        if (!Prompt.IsGranted(answer))
            return;
        // With a progress display the result message waits as its callback; without one it comes
        // at once.
        if (m_progressGroup.Alive())
            m_progressGroup.Play(ShowResultMessage);
        else
            ShowResultMessage();
    }

    /// <summary>
    /// Binds the asset, so that UpgradePlan can look up a row by step number alone.
    /// </summary>
    private static Func<uint, Upgrade?> RowsOf(TAsset asset) => step => UpgradeTable.Instance.Find(asset, step);

    private static UpgradePlan NextStep(TAsset asset) => UpgradePlan.Between(asset.Upgrade, asset.Upgrade + 1, RowsOf(asset));
}

/// <summary>Carries out one recipe on a thing, and closes.</summary>
public abstract class ReproducePanel<TAsset, TData> : ConsumePanel<TAsset> where TAsset : Refered where TData : Reproduce
{
    public void OnExecute()
    {
        if (m_sourceAsset is not { } asset || FindReproducingInfo(asset) is not { } recipe)
            return;
        // Checks the currency only; the materials were checked in UpdateInfo, which blocks the
        // button without them.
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
        // Without a recipe the cost reads 0 GAME_POINTS and the material list is empty.
        ShowWork(recipe?.Currency ?? EPOINT_TYPE.GAME_POINTS, recipe?.Cost ?? 0, materials, GetReproducedStatList(asset, recipe), refusal);
        m_executeButton.Allow(recipe is not null && refusal is null && ConsumeDialog.IsEnoughMaterials(materials));
    }

    protected abstract TData? FindReproducingInfo(TAsset asset);

    /// <summary>
    /// Also called when no recipe was found, so an override must accept null.
    /// </summary>
    protected abstract Stats.Collection? GetReproducedStatList(TAsset asset, TData? recipe);

    /// <summary>Null for a thing that meets the recipe's condition.</summary>
    protected abstract string? GetInvalidCoverMessage(TAsset asset);

    protected abstract void ExecuteReproduce(TAsset asset);

    protected void OnAnswer(IRecv answer)
    {
        // The panel may be gone by the time the answer arrives.
        if (Prompt.IsGranted(answer) && this.Alive())
            Close();
    }
}
