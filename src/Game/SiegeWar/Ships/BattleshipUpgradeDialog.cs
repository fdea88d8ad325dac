using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.UI.Ship;

namespace OVMod.UI;

/// <summary>A battleship's next step. It takes time, so there is no way to the top in one go.</summary>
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

    /// <summary>Not through the next step's row: the highest step has a bonus, but no row.</summary>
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
