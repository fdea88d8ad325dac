using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The rewards of a rank in the survival mode, with its tier.</summary>
public sealed class SurRewardListElement : RewardListElement
{
    private Label? m_tierLabel;

    protected override bool UpdateData()
    {
        if (!base.UpdateData())
            return false;
        if (m_reward is SurvivalInfo rank)
            m_tierLabel.Print(TextTable.Format("RANK_TIER", rank.Tier));
        return true;
    }
}
