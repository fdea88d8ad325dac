using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The bonuses of the active team, or all that a team can earn.</summary>
public sealed class TeamBonusListPanel : Panel
{
    public enum Filter { CURRENT = 0, ALL = 1 }

    private OVUIWrapContent? m_wrapContent;
    private Node? m_emptyGuide;
    private Filter m_filter;

    public void OnSelectedCurrent() => Choose(Filter.CURRENT);

    public void OnSelectedAll() => Choose(Filter.ALL);

    public void UpdateList()
    {
        List<TeamBonus> current = [.. PlayerManager.LocalPlayer?.ActiveTeam?.TeamBonus.OfType<TeamBonus>() ?? []];
        var shown = (m_filter == Filter.ALL ? TeamBonusTable.Instance.List() : current).OrderBy(bonus => bonus.BuffId, StringComparer.Ordinal).ToList();
        m_emptyGuide.Reveal(shown.Count == 0);
        m_wrapContent.OrNull()?.Show(shown.Count, (row, number) =>
            row.Get<TeamBonusListElement>()?.SetTeamBonus(shown[number], current.Exists(bonus => bonus.BuffId == shown[number].BuffId)));
    }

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
