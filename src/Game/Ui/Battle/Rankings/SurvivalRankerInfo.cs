using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A player's rank in the survival mode, with the best round and the number of battles.</summary>
public sealed class SurvivalRankerInfo : RankerInfo
{
    private static readonly string[] s_nameTags = ["BRONZE", "SILVER", "GOLD"];

    private Label? m_labelJoinCount, m_labelMaxRound;
    private CSurInfo? m_info;

    protected override IReadOnlyList<string> NameTags => s_nameTags;

    public void SetInfo(CSurInfo? info)
    {
        m_info = info;
        SetInfo(info?.ranking);
    }

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        if (m_info is not { } info)
            return;
        m_labelMaxRound.PrintNumber(info.round, "0");
        m_labelJoinCount.PrintNumber(info.count);
    }
}
