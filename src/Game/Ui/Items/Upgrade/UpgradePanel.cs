using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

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
        m_executeButton.Allow(false);
        DialogManager.Open<DelayDialog>("DELAY_DIALOG")?.Set(DelaySeconds, () => m_executeButton.Allow(!ExecuteUpgrade(asset, asset.Upgrade + 1)), true);
    }

    public void OnExecuteMax()
    {
        if (m_sourceAsset is { } asset && UpgradePlan.Affordable(asset.Upgrade, asset.MaxUpgradeStep, RowsOf(asset)) is var plan && plan.Check(asset.Upgrade))
            ExecuteMaxUpgrade(asset, plan);
    }

    protected override void UpdateInfo(TAsset asset)
    {
        var plan = NextStep(asset);
        var isAtTop = plan.Step == asset.Upgrade;
        m_curStepLabel.Print(Utils.Format("+{0}", asset.Upgrade));
        m_nextStepLabel.Print(isAtTop ? "-" : Utils.Format("+{0}", plan.Step));
        m_maxStepLabel.Print(Utils.Format("+{0}", asset.MaxUpgradeStep));
        ShowWork(plan.Currency, plan.Cost, plan.Materials, isAtTop ? null : UpgradePlan.StatsAfter(asset, GetUpgradeStats(asset, plan.Step)),
            isAtTop ? TextTable.Format("ITEM_UPGRADE_POINT_IS_MAX", asset.Name, asset.MaxUpgradeStep) : null);
    }

    protected abstract Stats.Collection? GetUpgradeStats(TAsset asset, uint step);

    /// <summary>Sends the request, whose answer goes to <see cref="OnAnswer"/>. False when nothing was sent.</summary>
    protected abstract bool ExecuteUpgrade(TAsset asset, uint step);

    protected abstract void ExecuteMaxUpgrade(TAsset asset, UpgradePlan plan);

    protected abstract void ShowResultMessage();

    protected void OnAnswer(IRecv answer)
    {
        m_executeButton.Allow(true);
        if (!Prompt.IsGranted(answer))
            return;
        if (m_progressGroup.Alive())
            m_progressGroup.Play(ShowResultMessage);
        else
            ShowResultMessage();
    }

    private static Func<uint, Upgrade?> RowsOf(TAsset asset) => step => UpgradeTable.Instance.Find(asset, step);

    private static UpgradePlan NextStep(TAsset asset) => UpgradePlan.Between(asset.Upgrade, asset.Upgrade + 1, RowsOf(asset));
}
