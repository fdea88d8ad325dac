/*
 * Stages the local player's ship and the point's planet, then carries the player into the duel.
 * OnStart fetches the ship for the info panel and the stage, and ShowPlanet hangs the planet in
 * the display group. Check demands a ticket, and Start sends the request with two outcomes:
 * EnterToBattleField, or the base's OnRequestFailed, which enables the start button again.
 */
using OVMod.Data;
using OVMod.Engine.Rendering;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>The deck before a duel of battleships. The ship waits in orbit, and departs once the server has accepted the duel.</summary>
public class RvRBattleshipDeck : RvRDeck
{
    private const float SailingWay = 100, SailingSeconds = 3, PlanetLight = 0.45f;
    private const int PlanetSlot = 1;

    private Ship.InstanceInfo? m_instanceInfo;
    private Ship.ShipStage? m_shipStage;
    private Node? m_planet;

    public Instance.Ship? ShipInstance { get; private set; }

    /// <summary>The model of that ship.</summary>
    public Entity.Ship? ShipEntity => m_shipStage.OrNull()?.ShipEntity.OrNull();

    protected override void OnStart()
    {
        base.OnStart();
        ShipInstance = PlayerManager.LocalPlayer?.RvRShip;
        m_instanceInfo.OrNull()?.SetInstance(ShipInstance);
        m_shipStage.OrNull()?.Show(ShipInstance?.Reference);
        ShowPlanet();
    }

    protected override void OnDestroy()
    {
        m_planet.OrNull()?.Destroy();
        base.OnDestroy();
    }

    protected override Instance.Character? GetPrepareCharacter() => null;

    protected override void PrepareCharacter(Instance.Character? unit) { }

    protected override List<Article>? GetRewardList() => m_battlePoint?.Reference?.GetShipBattleRewardList();

    /// <summary>
    /// Without a ticket the store opens, and HasTicket is read again for the result.
    /// </summary>
    protected override bool Check()
    {
        if (!base.Check())
            return false;
        if (!HasTicket)
            OnTicketStore();
        return HasTicket;
    }

    protected override void Start(RvRSystem war, Instance.BattlePoint point) => war.StartShipBattle(point.Id, EnterToBattleField, OnRequestFailed);

    /// <summary>
    /// Does not call the base, so no element is drawn for the opponent; CurBattlePoint must
    /// therefore be set here, where RvRShipHud reads it.
    /// </summary>
    protected override void EnterToBattleField()
    {
        ClosePanel();
        IsLeaving = true;
        LobbyNavigationDialog.Show(false);
        RvRSystem.Instance!.CurBattlePoint = m_battlePoint;
        SailOff();
    }

    private void ShowPlanet()
    {
        // The group is tested first, so without a second slot no planet is fetched at all.
        if (DisplayGroup.Current is not { m_attachInfo.Length: > PlanetSlot } group || (m_planet = RvRSystem.Instance?.GetPlanetObject(m_battlePoint)) is null)
            return;
        group.Attach(PlanetSlot, m_planet);
        foreach (var globe in m_planet.GetAllBelow<PlanetView>(inactiveToo: true))
            globe.Light = PlanetLight;
    }

    /// <summary>Made of delayed calls, which go on when a page covers the deck.</summary>
    private void SailOff()
    {
        // The curve starts slowly: after two of the three seconds the ship has covered (2/3)^4,
        // about 20 of the 100 units.
        if (ShipEntity is { } ship)
            Tween.MoveBy(ship.Node, new Vector3(0, 0, SailingWay), SailingSeconds, "easeInQuart");
        Delay(1, () => OVFadeController.FadeOut(1));
        Delay(2, () => Bus.Send(Message.ENTER_TO_BATTLESHIP_FIELD));
    }
}
