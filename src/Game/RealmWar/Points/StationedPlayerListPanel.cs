/*
 * Shows one realm's captains as rows of a wrap list. Initialize keeps both lists, prints their
 * sizes, sets the toggle of the given realm and draws its list; the toggles later switch lists
 * through OnToggled.
 */
using OVMod.Engine.Ui;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.UI;

/// <summary>The captains who are stationed at a point, one realm at a time.</summary>
public sealed class StationedPlayerListPanel : Panel
{
    private OVUIWrapContent? m_wrapContent;
    private int m_maxColumn = 4;
    private Toggle? m_redToggle, m_blueToggle;
    private Label? m_redCountLabel, m_blueCountLabel;
    private Node? m_emptyObject;
    private List<CConsociate>? m_redConsociate, m_blueConsociate;

    /// <summary>Begins with the given realm.</summary>
    public void Initialize(EREALM_TYPE type, BattlePoint? battlePoint, List<CConsociate> redConsociate, List<CConsociate> blueConsociate)
    {
        (m_redConsociate, m_blueConsociate) = (redConsociate, blueConsociate);
        m_redCountLabel.PrintNumber(redConsociate.Count);
        m_blueCountLabel.PrintNumber(blueConsociate.Count);
        // Any realm other than red, REALM_NONE included, begins with the blue list.
        var isRed = type == EREALM_TYPE.REALM_RED;
        (isRed ? m_redToggle : m_blueToggle)?.Set(true, quietly: true);
        UpdateList(isRed ? redConsociate : blueConsociate);
    }

    public void OnToggleRed() => OnToggled(m_redConsociate);

    public void OnToggleBlue() => OnToggled(m_blueConsociate);

    private void OnToggled(List<CConsociate>? players)
    {
        // Does nothing before Initialize has stored the lists, or when the current toggle is being
        // switched off.
        if (players is not null && Toggle.Current is { Value: true })
            UpdateList(players);
    }

    private void UpdateList(List<CConsociate> players)
    {
        // With 4 columns, 10 captains make rows of 4, 4 and 2. An empty list makes no rows, which
        // shows the empty object.
        var rows = players.Chunk(m_maxColumn).ToList();
        m_emptyObject?.SetActive(rows.Count == 0);
        m_wrapContent?.Show(rows.Count, (row, index) =>
        {
            if (row.Get<StationedPlayerSlotList>() is not { } slots)
                return;
            slots.Reset();
            foreach (var player in rows[index])
                slots.AddPlayer(player);
        });
    }
}
