/*
 * Fills one captain's row from a CRanker, and pairs two such rows for comparison.
 * RvRComparedRankerElement hands each captain to its own RvRRankerInfo, which prints the texts and
 * leaves the rank to RvRRankInfo. Either side may be null, as when one realm has fewer captains;
 * that side is hidden and keeps its old content.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI.RvR;

/// <summary>A captain in the ranking of a realm.</summary>
public class RvRRankerInfo : Component
{
    private Sprite? m_iconSprite;
    private Label? m_nameLabel, m_rankLabel, m_scoreLabel;
    private RvRRankInfo? m_rankInfo;

    /// <summary>Shown on the player's own row.</summary>
    private Node? m_ownMark;

    public void SetRanker(CRanker ranker)
    {
        m_nameLabel.Print(ranker.name);
        m_rankLabel.PrintNumber(ranker.ranking.rank);
        m_scoreLabel.PrintNumber(ranker.ranking.score);
        m_rankInfo.OrNull()?.SetRank(ranker.ranking);
        m_ownMark.Reveal(ranker.uid == PlayerManager.LocalPlayer?.Id);
        // The icon is set first, and its result decides whether the sprite is seen.
        m_iconSprite.Reveal(IconTable.SetIconToUISprite(m_iconSprite, CharacterTable.Instance.Find(ranker.icon)));
    }
}

/// <summary>The two captains who hold the same place in their realms.</summary>
public class RvRComparedRankerElement : Component
{
    private RvRRankerInfo? m_localRankerInfo, m_opponentRankerInfo;

    public void SetRanker(CRanker? localRanker, CRanker? opponentRanker)
    {
        Show(m_localRankerInfo, localRanker);
        Show(m_opponentRankerInfo, opponentRanker);
    }

    private static void Show(RvRRankerInfo? side, CRanker? ranker)
    {
        side.Reveal(ranker is not null);
        if (ranker is not null)
            side.OrNull()?.SetRanker(ranker);
    }
}
