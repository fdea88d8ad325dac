using OVMod.Data;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>Battleship against battleship, for a ticket. The ship lies ready in orbit and sails off when the duel is granted.</summary>
public class RvRBattleshipDeck : RvRDeck
{
    private const float SailingWay = 100, SailingSeconds = 3;

    private Ship.InstanceInfo? m_instanceInfo;
    private Charger? m_chargingInfo;
    private Ship.ShipStage? m_shipStage;

    public Instance.Ship? ShipInstance { get; private set; }

    public void OnTicketStore() => TicketStoreDialog.Open(ETICKET_TYPE.RVR_TICKET);

    protected override void OnStart()
    {
        base.OnStart();
        m_chargingInfo.OrNull()?.SetCharget(PlayerManager.LocalPlayer?.RvRTicketCharger);
        ShipInstance = PlayerManager.LocalPlayer?.RvRShip;
        m_instanceInfo.OrNull()?.SetInstance(ShipInstance);
        m_shipStage.OrNull()?.Show(ShipInstance?.Reference);
    }

    protected override Instance.Character? GetPrepareCharacter() => null;

    protected override void PrepareCharacter(Instance.Character? unit) { }

    protected override List<Article>? GetRewardList() => m_battlePoint?.Reference?.GetShipBattleRewardList();

    protected override bool Check()
    {
        if (!base.Check())
            return false;
        if (PlayerManager.LocalPlayer?.RvRTicketCharger is { Current: >= 1 })
            return true;
        OnTicketStore();
        return false;
    }

    protected override void Start(RvRSystem war, Instance.BattlePoint point) => war.StartShipBattle(point.Id, EnterToBattleField, OnRequestFailed);

    protected override void EnterToBattleField()
    {
        ClosePanel();
        IsLeaving = true;
        LobbyNavigationDialog.Show(false);
        RvRSystem.Instance!.CurBattlePoint = m_battlePoint;
        Run(SailOff());
    }

    private IEnumerator<Wait> SailOff()
    {
        if (m_shipStage.OrNull()?.ShipEntity.OrNull() is { } ship)
            Tween.MoveBy(ship.Node, new Vector3(0, 0, SailingWay), SailingSeconds, "easeInQuart");
        yield return Wait.Seconds(1);
        OVFadeController.FadeOut(1);
        yield return Wait.Seconds(1);
        Bus.Send(Message.ENTER_TO_BATTLESHIP_FIELD);
    }
}
