using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.UI.Ship;

namespace OVMod.UI;

/// <summary>Upgrades a battleship by one step. An upgrade takes time, so there is no button for all steps at once.</summary>
public sealed class BattleshipUpgradeDialog : UpgradeDialog<Instance.Ship>
{
    private ReferenceInfo? m_shipInfo;
    private Label? m_timeLabel;

    public override void UpdateInfo()
    {
        base.UpdateInfo();
        m_shipInfo?.SetReference(m_sourceAsset?.Reference, m_upgradeStep);
        m_timeLabel.Print(m_upgradeInfo is ShipUpgrade step ? TextTable.MakeTimeText(step.Time * 60) : "");
    }

    protected override Vector3 CalculateStartOffset() => Vector3.Zero;

    protected override Upgrade? GetUpgradeInfo(Instance.Ship asset, uint step) => ShipUpgradeTable.Instance.Find(asset.RefId, step);

    /// <summary>Looks the bonus up by its own id, because the highest step has a bonus but no upgrade row.</summary>
    protected override Stats.Collection? GetUpgradeStats(string refId) =>
        ShipUpgradeStatTable.Instance.Find(ShipUpgradeTable.MakeIid(m_sourceAsset!.RefId, m_upgradeStep + 1));

    protected override void ExecuteUpgrade() => DialogManager.OptionalMessage("BATTLESHIP_UPGRADE_GUIDE", () => SendUpgrade((http, answer) => http.ReqShipUpgrade(m_sourceAsset!, answer)));

    protected override void OnReproduceCompleted()
    {
        this.OrNull()?.Close();
        DialogManager.Notice("BATTLESHIP_UPGRADE_START");
        Dock.Flash(1);
    }
}
