/*
 * Shows one row for each BuffId, taken from the earned bonuses or from the whole table. UpdateList
 * reads the earned ones anew, picks the source by the filter and hands the rows to the wrap
 * content; each row then asks IsApplidTeamBonus, which looks in that same list.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the bonuses of the active team, or all bonuses that a team can earn.</summary>
public sealed class TeamBonusListPanel : Panel
{
    public enum Filter { CURRENT = 0, ALL = 1 }

    private OVUIWrapContent? m_wrapContent;
    private Node? m_emptyGuide;
    private Filter m_filter;
    private List<TeamBonus> m_curTeamBonusList = [];

    public void OnSelectedCurrent() => Choose(Filter.CURRENT);

    public void OnSelectedAll() => Choose(Filter.ALL);

    public void UpdateList()
    {
        // Read under ALL too, because the rows need it for their tags. No player or no active team
        // gives an empty list.
        m_curTeamBonusList = [.. PlayerManager.LocalPlayer?.ActiveTeam?.TeamBonus.OfType<TeamBonus>() ?? []];
        var shown = (m_filter == Filter.ALL ? TeamBonusTable.Instance.List() : m_curTeamBonusList).OrderBy(bonus => bonus.BuffId, StringComparer.Ordinal)
            .DistinctBy(bonus => bonus.BuffId).ToList(); // a crew has a row for each mix of grades
        m_emptyGuide.Reveal(shown.Count == 0);
        m_wrapContent.OrNull()?.Show(shown.Count, (row, number) => row.Get<TeamBonusListElement>()?.SetTeamBonus(shown[number], IsApplidTeamBonus));
    }

    /// <summary>
    /// Compares the BuffId and not the row, as the row shown may be for another mix of grades than
    /// the one earned.
    /// </summary>
    public bool IsApplidTeamBonus(TeamBonus bonus) => m_curTeamBonusList.Exists(earned => earned.BuffId == bonus.BuffId);

    public override void Open()
    {
        base.Open();
        UpdateList();
    }

    private void Choose(Filter filter)
    {
        if (Toggle.Current is not { Value: true } || m_filter == filter)
            return;
        m_filter = filter;
        UpdateList();
    }
}
