using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Steps through the grades of a catalogue unit. The arrow buttons are off at the first and the last grade.</summary>
public sealed class CharRankSystemInfo : Component
{
    private Button? m_buttonPrevRank, m_buttonNextRank;
    private Label? m_rankLabel;
    private readonly List<Character> m_rankSystemList = [];
    private int m_curRank;

    /// <summary>The unit's table row at the chosen grade.</summary>
    public Character? Current => m_curRank < m_rankSystemList.Count ? m_rankSystemList[m_curRank] : null;

    /// <summary>Lists the given row and the grades that it can be promoted to, and chooses the first.</summary>
    public void SetRefCharacter(Character row)
    {
        m_rankSystemList.Clear();
        for (var rank = row; rank is not null && !m_rankSystemList.Contains(rank); rank = CharacterTable.Instance.NextRank(rank))
            m_rankSystemList.Add(rank);
        Choose(0);
    }

    public void OnPrevRank() => Choose(m_curRank - 1);

    public void OnNextRank() => Choose(m_curRank + 1);

    private void Choose(int rank)
    {
        if (rank < 0 || rank >= m_rankSystemList.Count)
            return;
        m_curRank = rank;
        m_rankLabel.Print(TextTable.Format("GALLERY_GRADE", m_rankSystemList[rank].Grade));
        m_buttonPrevRank.Allow(rank > 0);
        m_buttonNextRank.Allow(rank < m_rankSystemList.Count - 1);
    }
}
