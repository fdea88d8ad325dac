/*
 * Moves units between the player's list and the seats of one ship. SetShip chooses the ship and
 * redraws the seat cards; it has to come before OnStart for the caption to show the ship's name. A
 * click on a unit or a card ends in Board, and cards and list are redrawn in its callback, not at
 * the click.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.SubSystem;

namespace OVMod.UI.SiegeWar;

/// <summary>Seats units on a ship and takes them off. They fight in the order of their seats.</summary>
public sealed class SiegeWarUnitLoadDialog : Dialog
{
    private CharInstanceListPanel? m_charListPanel;
    private CharInstanceInfo[] m_shipCharList = [];
    private AudioClip? m_boardClip, m_leaveClip;
    private Instance.Ship? m_ship;

    /// <summary>
    /// Looked up anew at each read, so it follows the inventory; empty without a ship or local
    /// player.
    /// </summary>
    private List<Character> Crew => (m_ship is null ? null : PlayerManager.LocalPlayer?.CharacterInventory.GetShipUnitList(m_ship.RefId)) ?? [];

    private int Seats => (int)(m_ship?.Reference.LoadageChar ?? 0);

    /// <summary>The first free seat, or -1.</summary>
    private int SlotNum => Enumerable.Range(0, Seats).Except(Crew.Select(unit => (int)unit.ShipPos)).FirstOrDefault(-1);

    public void SetShip(Instance.Ship ship)
    {
        m_ship = ship;
        UpdateShipUnit();
    }

    public void OnSelectCharacter(Character unit)
    {
        m_charListPanel.OrNull()?.ForgetSelected();
        // With 4 seats and units in 0 and 2, SlotNum is 1; with every seat taken it is -1 and the
        // click is dropped.
        if (m_ship is null || unit.isShip || SlotNum < 0)
            return;
        if (unit.IsExploring)
            DialogManager.Notice("SIEGE_UNIT_AWAY");
        else
            Board(m_ship.RefId, unit, (uint)SlotNum, m_boardClip);
    }

    public void OnSelectShipCharacter()
    {
        if (Button.Current?.Node.Get<CharInstanceInfo>()?.Instance is { isShip: true } unit)
            Board("", unit, 0, m_leaveClip);
    }

    private void Board(string ship, Character unit, uint seat, AudioClip? sound) => SiegeWarSystem.Instance?.SiegeWarShipBoard(ship, unit.Id, seat, () =>
    {
        // The dialog may have been closed before the callback runs.
        if (!this.Alive())
            return;
        Audio.Manager.Instance?.PlayUISfx(sound);
        UpdateShipUnit();
        m_charListPanel.OrNull()?.UpdateList();
    });

    private void UpdateShipUnit()
    {
        var crew = Crew;
        foreach (var (seat, card) in m_shipCharList.Index())
        {
            // A ship with 3 seats shows cards 0 to 2; a seat without a unit gets null.
            card.Node.SetActive(seat < Seats);
            card.SetCharacter(crew.Find(unit => unit.ShipPos == seat));
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetCaption(m_ship?.Reference.Name ?? "");
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_charListPanel.OrNull()?.ShipFilter = true;
        m_charListPanel.OrNull()?.SetSelectHandler(OnSelectCharacter);
    }
}
