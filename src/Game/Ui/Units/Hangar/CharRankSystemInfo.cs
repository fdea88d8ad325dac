using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Leafs through the grades that a unit of the catalogue is promoted to. The arrows stop where the line ends.</summary>
public sealed class CharRankSystemInfo : Component
{
    private Button? m_buttonPrevRank, m_buttonNextRank;
    private Label? m_rankLabel;
    private readonly List<Character> m_rankSystemList = [];
    private int m_curRank;

    /// <summary>Called with the row of the grade to show.</summary>
    public Action<Character>? OnRankChanged;

    public void SetRefCharacter(Character row)
    {
        m_rankSystemList.Clear();
        for (var rank = row; rank is not null && !m_rankSystemList.Contains(rank); rank = CharacterTable.Instance.NextRank(rank))
            m_rankSystemList.Add(rank);
        Show(0);
    }

    public void OnPrevRank() => Show(m_curRank - 1);

    public void OnNextRank() => Show(m_curRank + 1);

    private void Show(int rank)
    {
        if (rank < 0 || rank >= m_rankSystemList.Count)
            return;
        m_curRank = rank;
        m_rankLabel.Print(TextTable.Format("GALLERY_GRADE", m_rankSystemList[rank].Grade));
        m_buttonPrevRank.Allow(rank > 0);
        m_buttonNextRank.Allow(rank < m_rankSystemList.Count - 1);
        OnRankChanged?.Invoke(m_rankSystemList[rank]);
    }
}
