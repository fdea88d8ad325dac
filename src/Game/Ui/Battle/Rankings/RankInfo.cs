/*
 * Shows the icon, title and description of a rank, or blanks when it is null, and remembers the
 * rank so that RankInfoDialog can copy it from a selected card.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of a rank.</summary>
public sealed class RankInfo : Component
{
    private Sprite? m_iconSprite;
    private Label? m_nameLabel, m_commentLabel;

    public Data.RankInfo? Reference { get; private set; }

    public void SetRank(Data.RankInfo? rank)
    {
        Reference = rank;
        m_iconSprite.OrNull()?.Name = rank?.Icon ?? "";
        m_nameLabel.Print(rank?.Title);
        m_commentLabel.Print(rank?.Desc);
    }
}
