using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Upgrades a unit or an item, by one step or by as many as the player can pay for.</summary>
public abstract class UpgradeDialog<TAsset> : ConsumeDialog where TAsset : Refered
{
    private Cost? m_executeCost;
    private Button? m_executeButton, m_executeMaxButton;
    private Label? m_curUpgradeLabel, m_nextUpgradeLabel, m_maxStepLabel, m_maxUpgradeLabel;
    protected ComparedStatList? m_statList;
    private WorkProgress? m_progressGroup;
    private UpgradePlan? m_plan, m_planToMax;

    /// <summary>The last step whose table row is paid. The upgrade ends one step above it.</summary>
    protected uint m_upgradeStep;
    /// <summary>The highest step that the player can pay for now.</summary>
    protected uint m_upgradeMaxStep;

    protected Upgrade? m_upgradeInfo;
    protected Stats.Collection? m_upgradeStatList;
    protected TAsset? m_sourceAsset;

    private bool IsProgressing => m_progressGroup is { IsProgressing: true };

    public virtual void SetSource(TAsset? asset)
    {
        m_sourceAsset = asset;
        asset?.UpdateReference();
        SetUpgradeTarget(asset?.Upgrade ?? 0);
    }

    public void SetUpgradeTarget(uint step)
    {
        ClearMaterials();
        m_upgradeStep = step;
        if (m_sourceAsset is null)
            return;
        m_plan = UpgradePlan.Between(m_sourceAsset.Upgrade, step + 1, RowOf);
        m_materialList.AddRange(m_plan.Materials);
        m_upgradeInfo = RowOf(step);
        UpdateInfo();
    }

    public virtual void UpdateInfo()
    {
        if (m_sourceAsset is null || m_plan is null)
            return;
        m_upgradeStatList = m_upgradeInfo is { } row ? GetUpgradeStats(row.Result) : null;
        m_curUpgradeLabel.Print(Utils.Format("+{0}", m_sourceAsset.Upgrade));
        m_nextUpgradeLabel.Print(Utils.Format("+{0}", m_upgradeStep + 1));
        m_maxStepLabel.Print(Utils.Format("+{0}", m_sourceAsset.MaxUpgradeStep));
        m_executeCost.OrNull()?.SetCost(m_plan.Cost, m_plan.Currency);
        SetStatsInfo(m_sourceAsset.FinalStatList, GetReproducedStatList());
        UpdateMaterialList();
        m_upgradeMaxStep = CalculateAvailableUpgradeStep(m_sourceAsset, 0);
        m_executeButton.ShowReadiness(m_plan.CanPay);
        m_executeMaxButton.ShowReadiness(m_upgradeMaxStep > m_sourceAsset.Upgrade);
        m_maxUpgradeLabel.PrintOrHide(m_upgradeMaxStep > m_upgradeStep + 1 ? TextTable.Format("UPGRADE_MAX_COMMENT", m_upgradeMaxStep) : null);
    }

    /// <summary>The highest step that the player can pay for, up to a target step; 0 stands for the thing's maximum.</summary>
    public uint CalculateAvailableUpgradeStep(TAsset thing, uint targetStep) =>
        (m_planToMax = UpgradePlan.Affordable(thing.Upgrade, targetStep == 0 ? thing.MaxUpgradeStep : targetStep, RowOf)).Step;

    public void OnExecute()
    {
        if (!IsProgressing && m_sourceAsset is { } source && m_plan?.Check(source.Upgrade) == true)
            ExecuteUpgrade();
    }

    public void OnExecuteMax()
    {
        if (IsProgressing || m_sourceAsset is not { } source)
            return;
        // If not even one step can be paid, the next one tells what is missing.
        var plan = m_planToMax?.Step > source.Upgrade ? m_planToMax : m_plan;
        if (plan?.Check(source.Upgrade) == true)
            ExecuteMaxUpgrade(plan);
    }

    public override bool MayLeave => !IsProgressing;

    protected override void Renew()
    {
        if (!IsProgressing)
            UpdateInfo();
    }

    protected abstract void ExecuteUpgrade();

    protected virtual void ExecuteMaxUpgrade(UpgradePlan plan) { }

    protected virtual Upgrade? GetUpgradeInfo(TAsset asset, uint step) => UpgradeTable.Instance.Find(asset, step);

    protected abstract Stats.Collection? GetUpgradeStats(string refId);

    protected virtual Stats.Collection? GetReproducedStatList() => UpgradePlan.StatsAfter(m_sourceAsset, m_upgradeStatList);

    protected virtual void SetStatsInfo(Stats.Collection? before, Stats.Collection? after) =>
        m_statList.OrNull()?.Compare(before, after, 1);

    /// <summary>Sends an upgrade request. Once the server accepts it, the progress bar runs.</summary>
    protected void SendUpgrade(ServerRequest request) => ServerCall.Send(request, OnReproduceCompleted, OnReproduceFailed);

    /// <summary>Called after a refusal. The dialog stays open and shows the player's present means.</summary>
    protected virtual void OnReproduceFailed()
    {
        if (this.Alive())
            UpdateInfo();
    }

    protected virtual void OnReproduceCompleted()
    {
        if (!this.Alive() || IsClosing)
            return;
        if (m_progressGroup.Alive())
            m_progressGroup.Play(ShowResult, ShowResultMessage);
        else
            TryNextStep();
    }

    /// <summary>Called when the progress bar has run. Subclasses also tell the result.</summary>
    protected virtual void ShowResultMessage() => TryNextStep();

    /// <summary>Shows the step that was reached, and lets the values run up to their new height.</summary>
    private void ShowResult()
    {
        var source = m_sourceAsset!;
        source.UpdateReference();
        m_nextUpgradeLabel.Print(Utils.Format("+{0}", source.Upgrade));
        m_upgradeStatList = null;
        ClearMaterials(); // they are spent; those of the next step come with it
        m_statList.OrNull()?.RunUp(() => SetStatsInfo(source.FinalStatList, null));
    }

    protected void TryNextStep()
    {
        if (m_sourceAsset is { } source && source.Upgrade < source.MaxUpgradeStep)
            SetSource(source);
        else
            OnBack();
    }

    private Upgrade? RowOf(uint step) => GetUpgradeInfo(m_sourceAsset!, step);
}
