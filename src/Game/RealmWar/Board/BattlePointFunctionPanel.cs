using OVMod.Engine.Ui;

namespace OVMod.UI.RvR;

/// <summary>Shows the name of the point in focus above its marker.</summary>
public sealed class BattlePointFunctionPanel : BoardWidget
{
    private Label? m_nameLabel;

    public void UpdateBattlePoint(BattlePointIndicator indicator)
    {
        Get<Floater>()?.Anchor = indicator.Get<Floater>()?.Anchor;
        m_nameLabel.Print(indicator.BattlePoint?.Reference?.Name);
    }
}
