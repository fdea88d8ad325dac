/*
 * Leafs through the grades of one catalogue unit. SetCharacter follows the chain of next ranks
 * into m_ranks and shows the first; the arrows move through that list by way of UpdateRank, which
 * redraws the card, the set and the arrows. Building always concerns the first row of the chain,
 * whichever grade is on show.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Shows a unit of the catalogue at each of its grades, and leads to where it is built.</summary>
public abstract class CharRankDialog : Dialog
{
    private CharInfo? m_characterInfo;
    private Label? m_rankLabel;
    private GearSetInfo? m_setInfo;
    private Button? m_prevRankButton, m_nextRankButton, m_buildButton;
    private readonly List<Character> m_ranks = [];
    /// <summary>
    /// Counts from 1, so rank 1 is m_ranks[0].
    /// </summary>
    private int m_curRank = 1;

    /// <summary>The first grade of the line.</summary>
    protected Character? Reference => m_ranks.Count > 0 ? m_ranks[0] : null;

    public virtual void SetCharacter(Character row)
    {
        m_ranks.Clear();
        // Ends at the last rank, or at one already listed: a chain A, B, A gives just A and B
        // instead of running forever.
        for (var rank = row; rank is not null && !m_ranks.Contains(rank); rank = CharacterTable.Instance.NextRank(rank))
            m_ranks.Add(rank);
        // Allowed only when the first row has a combination of its own.
        m_buildButton.Allow(CombinationTable.Instance.Find(row.Id) is not null);
        UpdateRank(1);
    }

    public void OnPrevRank() => UpdateRank(m_curRank - 1);

    public void OnNextRank() => UpdateRank(m_curRank + 1);

    /// <summary>The arrows stop where the line ends.</summary>
    public void UpdateRank(int rank)
    {
        if (rank < 1 || rank > m_ranks.Count)
            return;
        m_curRank = rank;
        // Prints the row's own grade, not its place in the line: a line that starts at grade 3
        // shows 3 for rank 1.
        m_rankLabel.Print(Prompt.Text("GALLERY_GRADE", m_ranks[rank - 1].Grade));
        m_prevRankButton.Allow(rank > 1);
        m_nextRankButton.Allow(rank < m_ranks.Count);
        m_characterInfo.OrNull()?.SetCharacter(m_ranks[rank - 1]);
        m_setInfo.OrNull()?.SetCharacter(m_ranks[rank - 1]);
    }

    public void OnBuild()
    {
        if (Reference is not { } row)
            return;
        // Owning the unit already leads to a question first, except during the tutorial, which
        // goes straight on.
        if (!TutorialManager.IsProgressing && PlayerManager.LocalPlayer?.CharacterInventory.FindWithRef(row.Id) is not null)
            DialogManager.OptionalMessage("ALREADY_HAVE_THE_CHARACTER", OpenCombinationDialog);
        else
            OpenCombinationDialog();
    }

    public void OpenCombinationDialog()
    {
        if (Reference is { } row)
            CharCombinationDialog.Show(row);
    }
}

/// <summary>Describes one unit of the catalogue.</summary>
public sealed class CharDescDialog : CharRankDialog;
