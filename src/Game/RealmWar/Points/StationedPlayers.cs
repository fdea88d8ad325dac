/*
 * Shows the captains at a point on three levels: a panel, its rows and their slots. Initialize
 * keeps the lists of both realms and draws the one of the given realm, and the toggles switch
 * between them. UpdateList cuts a list into chunks; the wrap list's callback then resets a
 * StationedPlayerSlotList and adds its chunk, one StationedPlayerInfo for each captain.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.UI;

/// <summary>The captains who lie at a point, one realm at a time.</summary>
public sealed class StationedPlayerListPanel : Panel
{
    private WrapList? m_wrapContent;
    /// <summary>
    /// Should not exceed the slots of a row: AddPlayer returns false past the last slot, and
    /// UpdateList does not look at the result, so the rest of the chunk would stay unseen.
    /// </summary>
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
        // A player without a realm sees blue first. The toggle is set quietly, as the list is
        // drawn right after it in any case.
        var isRed = type == EREALM_TYPE.REALM_RED;
        (isRed ? m_redToggle : m_blueToggle)?.Set(true, quietly: true);
        UpdateList(isRed ? redConsociate : blueConsociate);
    }

    public void OnToggleRed() => OnToggled(m_redConsociate);

    public void OnToggleBlue() => OnToggled(m_blueConsociate);

    private void OnToggled(List<CConsociate>? players)
    {
        // Only a toggle that is now on may draw its list; one that goes off must not replace the
        // list of the other.
        if (players is not null && Toggle.Current is { Value: true })
            UpdateList(players);
    }

    private void UpdateList(List<CConsociate> players)
    {
        // The last chunk may be short: 9 captains in 4 columns give rows of 4, 4 and 1.
        var rows = players.Chunk(m_maxColumn).ToList();
        m_emptyObject?.SetActive(rows.Count == 0);
        m_wrapContent?.Show(rows.Count, (row, index) =>
        {
            if (row.Get<StationedPlayerSlotList>() is not { } slots)
                return;
            // A row may have shown another chunk before, so its slots are hidden and its index
            // returned to 0 first.
            slots.Reset();
            foreach (var player in rows[index])
                slots.AddPlayer(player);
        });
    }
}

/// <summary>A row of captains.</summary>
public sealed class StationedPlayerSlotList : Component
{
    private StationedPlayerInfo[] m_slotArray = [];
    private int m_slotIndex;

    public void Reset()
    {
        m_slotIndex = 0;
        foreach (var slot in m_slotArray)
            slot.Node.SetActive(false);
    }

    /// <summary>False when the row is full.</summary>
    public bool AddPlayer(CConsociate consociate)
    {
        // Checked before the index moves, so a full row stays as it is however often this is
        // called.
        if (m_slotIndex >= m_slotArray.Length)
            return false;
        var slot = m_slotArray[m_slotIndex++];
        slot.Node.SetActive(true);
        slot.SetPlayer(consociate);
        return true;
    }
}

public sealed class StationedPlayerInfo : Component
{
    private const float TipSeconds = 5;

    private Sprite? m_iconSprite;
    private Label? m_nameLabel;
    private CConsociate? m_player;

    public void SetPlayer(CConsociate consociate)
    {
        // Kept for OnTip, which may be called long after the slot was filled.
        m_player = consociate;
        m_nameLabel.Print(consociate.name);
        if (CharacterTable.Instance.Find(consociate.icon) is { } unit)
            IconTable.SetIconToUISprite(m_iconSprite, unit);
    }

    public void OnTip()
    {
        if (m_player is not null)
            DialogManager.Open<SimpleTipDialog>("SIMPLE_TIP_DIALOG")?.SetMessage(m_player.name, TipSeconds);
    }
}
