using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>
/// Upgrades a unit or an item from inside another screen, by one step or by as many as the player can pay for. At the
/// maximum step a cover says so.
/// </summary>
public abstract class UpgradePanel<TAsset> : ConsumePanel where TAsset : Refered
{
    private const float DelaySeconds = 1;

    private Label? m_curStepLabel, m_nextStepLabel, m_maxStepLabel, m_maxStepGuideLabel;
    private Cost? m_executeCost;
    private Button? m_executeButton;
    private ComparedStatList? m_comparedStatList;
    private Node? m_invalidGroup;
    private WorkProgress? m_progressGroup;
    private UpgradePlan? m_plan, m_planToMax;
    protected TAsset? m_sourceAsset;

    /// <summary>The last step whose table row is paid (the upgrade ends one step above it), and the highest step that the player can pay for now.</summary>
    protected uint m_upgradeStep, m_upgradeMaxStep;

    public bool IsProgressing => m_progressGroup is { IsProgressing: true };

    public virtual void SetSource(TAsset asset)
    {
        m_sourceAsset = asset;
        asset.UpdateReference();
        SetUpgradeTarget(asset.Upgrade);
    }

    public virtual void SetUpgradeTarget(uint step)
    {
        if (m_sourceAsset is not { } asset)
            return;
        m_upgradeStep = step;
        m_plan = UpgradePlan.Between(asset.Upgrade, step + 1, RowOf);
        ClearMaterials();
        m_materialList.AddRange(m_plan.Materials);
        UpdateInfo();
    }

    public virtual void UpdateInfo()
    {
        if (m_sourceAsset is not { } asset || m_plan is not { } plan)
            return;
        var row = RowOf(m_upgradeStep);
        m_curStepLabel.Print(Utils.Format("+{0}", asset.Upgrade));
        m_nextStepLabel.Print(row is null ? "-" : Utils.Format("+{0}", plan.Step));
        m_maxStepLabel.Print(Utils.Format("+{0}", asset.MaxUpgradeStep));
        m_executeCost.OrNull()?.SetCost(plan.Cost, plan.Currency);
        m_invalidGroup.Reveal(row is null);
        m_maxStepGuideLabel.Print(TextTable.Format("ITEM_UPGRADE_POINT_IS_MAX", asset.Name, asset.MaxUpgradeStep));
        SetStatsInfo(asset.FinalStatList, GetReproducedStatList());
        UpdateMaterialList();
        m_upgradeMaxStep = CalculateAvailableUpgradeStep(asset, 0);
    }

    /// <summary>The highest step that the player can pay for, up to a target step; 0 stands for the thing's maximum.</summary>
    public uint CalculateAvailableUpgradeStep(TAsset thing, uint targetStep) =>
        (m_planToMax = UpgradePlan.Affordable(thing.Upgrade, targetStep == 0 ? thing.MaxUpgradeStep : targetStep, RowOf)).Step;

    public void OnExecute()
    {
        if (IsProgressing || m_sourceAsset is not { } asset || m_plan?.Check(asset.Upgrade) != true)
            return;
        m_executeButton.Allow(false);
        DialogManager.Open<DelayDialog>("DELAY_DIALOG")?.Set(DelaySeconds, ExecuteUpgrade, true);
    }

    public void OnExecuteMax()
    {
        if (IsProgressing || m_sourceAsset is not { } asset)
            return;
        // If not even one step can be paid, the next one tells what is missing.
        var plan = m_planToMax?.Step > asset.Upgrade ? m_planToMax : m_plan;
        if (plan?.Check(asset.Upgrade) == true)
            ExecuteMaxUpgrade(plan);
    }

    protected abstract Stats.Collection? GetUpgradeStats(string refId);

    protected abstract void ExecuteUpgrade();

    protected abstract void ExecuteMaxUpgrade(UpgradePlan plan);

    protected Stats.Collection? GetReproducedStatList() => RowOf(m_upgradeStep) is { } row ? UpgradePlan.StatsAfter(m_sourceAsset, GetUpgradeStats(row.Result)) : null;

    protected virtual void SetStatsInfo(Stats.Collection? before, Stats.Collection? after) => m_comparedStatList.OrNull()?.Compare(before, after, 1);

    protected virtual void ShowResultMessage() => TryNextStep();

    /// <summary>Shows the next upgrade or, at the maximum step, the cover.</summary>
    protected void TryNextStep() => SetSource(m_sourceAsset!);

    /// <summary>Sends an upgrade request. Once the server accepts it, the progress bar runs.</summary>
    protected void SendUpgrade(ServerRequest request) => ServerCall.Send(request, OnReproduceCompleted, OnReproduceFailed);

    protected virtual void OnReproduceCompleted()
    {
        if (!this.Alive())
            return;
        m_executeButton.Allow(true);
        if (m_progressGroup.Alive())
            m_progressGroup.Play(ShowResult, ShowResultMessage);
        else
            ShowResultMessage();
    }

    private void ShowResult()
    {
        var asset = m_sourceAsset!;
        asset.UpdateReference();
        m_comparedStatList.OrNull()?.RunUp(() => SetStatsInfo(asset.FinalStatList, null));
    }

    protected virtual void OnReproduceFailed() => m_executeButton.Allow(true);

    private Upgrade? RowOf(uint step) => UpgradeTable.Instance.Find(m_sourceAsset!, step);
}
