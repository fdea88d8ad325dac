using OVMod.Engine.Ui;

namespace OVMod.UI.RvR;

/// <summary>The name of the point that somebody has pointed out, over its marker.</summary>
public sealed class BattlePointFunctionPanel : BoardWidget
{
    private Label? m_nameLabel;

    public void UpdateBattlePoint(BattlePointIndicator indicator)
    {
        Get<Floater>()?.Anchor = indicator.Get<Floater>()?.Anchor;
        m_nameLabel.Print(indicator.BattlePoint?.Reference?.Name);
    }
}
