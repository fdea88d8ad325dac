/*
 * Shows a CPvPInfo on top of the base class's rank labels. SetInfo stores the record before
 * passing on its ranking, because the base SetInfo calls UpdateStatus at once and the override
 * reads m_info.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A player's rank in an arena, with the numbers of battles won and lost.</summary>
public sealed class PvPRankerInfo : RankerInfo
{
    private static readonly string[] s_nameTags = ["ROOKIE", "BRONZE", "SILVER", "GOLD", "PLATINUM", "DIA", "MASTER", "LEGEND"];

    private Label? m_winLabel, m_loseLabel, m_winningStreakLabel, m_joinCountLabel, m_winningRate;
    private CPvPInfo? m_info;

    protected override IReadOnlyList<string> NameTags => s_nameTags;

    public void SetInfo(CPvPInfo? info)
    {
        m_info = info;
        SetInfo(info?.ranking);
    }

    public override void UpdateStatus()
    {
        base.UpdateStatus();
        if (m_info is not { } info)
            return;
        m_winLabel.PrintNumber(info.win);
        m_loseLabel.PrintNumber(info.lose);
        m_joinCountLabel.PrintNumber(info.count);
        m_winningStreakLabel.PrintNumber(info.streak);
        // Zero battles are handled apart, since 0 / 0 would give NaN; 3 wins in 8 battles print
        // 37.5.
        m_winningRate.Print(Utils.Format("{0:f1}", info.count == 0 ? 0 : 100.0 * info.win / info.count));
    }
}
