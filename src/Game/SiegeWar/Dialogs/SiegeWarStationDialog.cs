/*
 * Adds the player's ship list to the common structure dialog and lets ships join the war or take
 * units aboard here. UpdateShips, which the base class calls on opening and after ship changes,
 * rebuilds the list and chooses between the voyage controls and the enter button. Each slot's
 * callbacks lead back to OnSelectSlot and OnUnitDeploy, where an empty slot means joining.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.UI.Ship;
using OwnedShip = OVMod.Instance.Ship;

namespace OVMod.UI.SiegeWar;

/// <summary>A station, where ships enter the war and leave it, and take their crews aboard.</summary>
public sealed class SiegeWarStationDialog : SiegeWarStructureDialog
{
    private SiegeWarShipListPanel? m_shipList;
    private Node? m_enterButton;
    private Label? m_noteLabel;

    /// <summary>
    /// With no ship in this war there is nothing to send, so the enter button takes the place of
    /// the voyage controls.
    /// </summary>
    protected override bool OffersVoyage => War.IsLocalPlayerShip(m_siegewar.Id);

    /// <summary>
    /// Passed to the cards as their test for the crew button: only ships whose SiegeWarCutPoint is
    /// this station offer it.
    /// </summary>
    public bool IsDeploy(OwnedShip ship) => ship.SiegeWarCutPoint == m_siegewarPoint.Id;

    public void OnUnitDeploy(OwnedShip ship)
    {
        if (DialogManager.Open<SiegeWarUnitLoadDialog>("SIEGEWAR_UNIT_LOAD_DIALOG") is not { } dialog)
            return;
        dialog.SetShip(ship);
        m_siegeWarPlanarFigure.FocusShip(ship.RefId);
        dialog.AddCloseCallback(() =>
        {
            // The board returns to this station's tile only while this dialog stays open;
            // otherwise its own closing decides the view.
            if (this.Alive() && !IsClosing)
                m_siegeWarPlanarFigure.SetFocusedMode(m_tile);
        });
    }

    public void OnEnterWar() => OnSelectSlot(null);

    public void OnSelectSlot(OwnedShip? ship)
    {
        if (ship is not null)
        {
            DialogManager.Open<BattleShipShowDialog>("BATTLESHIP_SHOW_DIALOG")?.SetSiegewarBattleship(ship.Reference, m_siegewarPoint);
            return;
        }
        // The gallery opens even when joining is hindered; the notice then gives the reason.
        DialogManager.Open<ShipGalleryDialog>("SHIP_GALLERY_DIALOG")?.OnSiegeWarMode(m_siegewarPoint);
        if (War.JoinHindrance(m_siegewarPoint) is { } hindrance)
            DialogManager.NoticeIndirect(hindrance);
    }

    /// <summary>Without a ship in this war, the player also leaves its board, where there is nothing to do.</summary>
    public override void OnBack()
    {
        if (IsClosing)
            return;
        base.OnBack();
        if (War.IsLocalPlayerShip(m_siegewar.Id))
            return;
        // Prefers the war with the lowest Id among those where the player has a ship, and goes to
        // the home page if there is none.
        if (SiegewarTable.Instance.GetList().Where(war => War.IsLocalPlayerShip(war.Id)).MinBy(war => war.Id) is { } other)
            SiegeWarMapDialog.Instance?.OnMapSelect(other);
        else
            LobbyNavigationDialog.OpenPage("Home", null);
    }

    protected override void UpdateShips()
    {
        base.UpdateShips();
        m_enterButton.Reveal(!OffersVoyage);
        SetShipList();
    }

    private void SetShipList()
    {
        List<OwnedShip?> slots = [.. War.GetLocalPlayerShip(m_siegewar.Id) ?? []];
        // Pads with nulls as free places: a ShipCount of 3 with one ship gives one card and two
        // free places.
        while (slots.Count < m_siegewar.ShipCount)
            slots.Add(null);
        m_shipList.OrNull()?.UpdateList(slots, OnSelectSlot, OnUnitDeploy, IsDeploy);
        // A full fleet has no place left that could be hindered.
        var hindrance = slots.Contains(null) ? War.JoinHindrance(m_siegewarPoint) : null;
        foreach (var place in m_shipList.OrNull()?.Node.GetAllBelow<SiegeWarShipInfo>(true) ?? [])
            place.OfferPlace(hindrance is null);
        m_noteLabel.Print(hindrance ?? TextTable.Localization("SIEGE_STATION_NOTE"));
    }
}
