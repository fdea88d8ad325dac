using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Entity.Tile;
using OVMod.SubSystem;
using BattlePoint = OVMod.Instance.BattlePoint;

namespace OVMod.UI.RvR;

/// <summary>
/// Shows a point and what the player can do there. Each action first checks its conditions, and tells the player which one is
/// not met.
/// </summary>
public class BattlePointDialog : StructureDialog
{
    private const float AskDelay = 0.35f, WaySeconds = 0.5f;

    /// <summary>
    /// So long before its arrival a ship no longer jumps there. The server takes it for arrived 3 seconds early, because a
    /// game's clock may be ahead, and this game's may be up to 2 seconds behind the server's.
    /// </summary>
    private const double EarlySeconds = 5;

    protected DeckRewardListPanel? m_rewardListPanel;
    protected Charger? m_chargingInfo;

    /// <summary>Shown while the battleship lies at this point, while it does not, and while it is on its way here.</summary>
    protected Node? m_pointGuide, m_wayGuide, m_comingGuide;

    /// <summary>The distance, which gives way to the third of these.</summary>
    protected Node? m_distanceGroup;
    protected Button? m_moveButton, m_teleportButton, m_battleButton, m_duelButton, m_exploreButton;

    /// <summary>Say why a battle, an exploration or a jump is not possible, or what a battle no longer wins.</summary>
    protected Label? m_battleNote, m_exploreNote, m_jumpNote;

    private (uint From, uint To) m_shownVoyage;

    protected Data.BattlePoint Row => m_battlePoint.Reference!;

    private bool IsHere => War.LocalInfo is { IsMoving: false } ship && ship.CurPoint == m_battlePoint.Id;

    private static int TeleportCost => (int)Prices.RealmTeleport;

    public override void SetBattlePoint(BattlePoint battlePoint, RvRPlanarFigure figure, Structure? structureEntity,
        Action<BattlePoint>? moveCallback, Action<BattlePoint>? teleportCallback, Action? closeCallback)
    {
        base.SetBattlePoint(battlePoint, figure, structureEntity, moveCallback, teleportCallback, closeCallback);
        m_rewardListPanel?.SetRewards(ExploreRewardTable.Instance.GetRewardList([Row.ExploreReward]));
    }

    public override void UpdateBattlePointInfo()
    {
        base.UpdateBattlePointInfo();
        OpenSubPanels();
        UpdateWay();
    }

    public void OnMove()
    {
        if (War.LocalInfo.IsMoving)
        {
            DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")
                ?.SetMessage("THE_BATTLESHIP_IS_ALREADY_MOVING", War.GetBattlePoint(War.LocalInfo.DstPoint)?.Reference?.Name);
        }
        else if (War.IsItPossibleToMove(m_battlePoint, out var blocked))
            SailTo(m_battlePoint);
        else if (blocked is not null && FirstReachable(blocked) is { Reference: { } row } instead)
            DialogManager.OptionalMessageIndirect(TextTable.Format("CANNOT_MOVE_BECAUSE_OF_BLOCKED", row.Name, row.DefenderLevel), () => SailTo(instead));
    }

    public void OnTeleport()
    {
        if (TutorialManager.IsProgressing)
            StartTeleport(false);
        else if ((int)(Player.TeleportTicketCharger?.Current ?? 0) > 0)
            DialogManager.ConsumeMessageIndirect(TextTable.Format("RVR_TELEPORT_CONFIRM", Row.Name), ETICKET_TYPE.TELEPORT_TICKET, 1, () => StartTeleport(false));
        else
            DialogManager.OptionalMessageIndirect(TextTable.Format("NO_TIEKETS_TO_TELEPORT", TeleportCost), () => StartTeleport(true));
    }

    /// <summary>Called by a supply slot, whose object is named after its number.</summary>
    public void OnSelectedBoosterSlot(Node slot)
    {
        if (!int.TryParse(slot.Name, out var index) || index < 0 || index >= Row.SlotType.Count)
            return;
        if (Supplies[index] >= Row.SlotMax[index])
            Tell("SUPPLY_IS_ALREADY_MAX");
        else if (Player.Inventory.FindWithRef(Row.SlotType[index]) is not { Count: > 0 } item)
            Tell("DOES_NOT_HAVE_ITEM");
        else if (DialogManager.Open<StackableSell>("COMMON_STACKABLE_DIALOG") is { } picker)
        {
            picker.SetItem(item, slot, item.Count);
            picker.OnSaleCountCallback = OnSelectedItemCount;
        }
    }

    public void OnExplore()
    {
        if (ExploreHindrance() is { } hindrance)
            Tell(hindrance);
        else if (DialogManager.Open<ExploreDeck>("DECK_EXPLORE_DIALOG", Row.NameCode) is { } deck)
            deck.SetBattlePoint(m_battlePoint);
    }

    public void OnBattleshipBattle()
    {
        if (IsHere)
            OpenDeck("DECK_RVR_BATTLESHIP_DIALOG", RvRConfigure.Instance?.m_battleShipStage);
        else
            Tell("BATTLESHIP_BATTLE_GUIDE");
    }

    public void OnPlatoonBattle()
    {
        if (BattleHindrance() is { } hindrance)
            Tell(hindrance);
        else
            OpenDeck("DECK_RVR_TEAMPLAY_DIALOG", RvRConfigure.Instance?.m_unitBattleStage);
    }

    public void OnOpenRanking() => DialogManager.Open("RVR_LOCAL_RANKING_DIALOG");

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.ListenFor(this, Message.RVR_UPDATE_BATTLE_POINT_STATUS, OnPointChanged);
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_chargingInfo?.SetCharget(Player.RvRTicketCharger);
        Delay(WaySeconds, FollowShip, WaySeconds);
    }

    protected override bool AwaitsNews => true;

    protected override void OnOpened()
    {
        base.OnOpened();
        Delay(AskDelay, RequestPointInfo);
    }

    private uint[] Supplies => War.IsLocalRed ? m_battlePoint.RedSupplies : m_battlePoint.BlueSupplies;

    /// <summary>The route to a blocking point may be blocked itself; this follows the chain to the first point that the ship can reach.</summary>
    private static BattlePoint FirstReachable(BattlePoint point) => War.IsItPossibleToMove(point, out var blocked) ? point : FirstReachable(blocked!);

    /// <summary>The dialog already shows the last known state, and keeps it when the request fails.</summary>
    private void RequestPointInfo()
    {
        if (IsClosing)
            return;
        War.UpdatePoint(m_battlePoint.Id, () =>
        {
            if (!this.Alive() || IsClosing)
                return;
            DialogManager.AllowBackKey(true);
            UpdateBattlePointInfo();
            Bus.Send(Message.TUTORIAL_TRIGGER);
        }, () => DialogManager.AllowBackKey(true));
    }

    private void FollowShip()
    {
        if (IsRunning && !IsClosing && m_figure.Alive() && PlayerManager.LocalPlayer is not null && (War.LocalInfo.IsMoving || m_shownVoyage != (War.LocalInfo.CurPoint, 0)))
            UpdateWay();
    }

    /// <summary>A battle, an exploration and a jump also depend on the realm's share of the point.</summary>
    private void OnPointChanged(BattlePoint point)
    {
        if (ReferenceEquals(point, m_battlePoint) && !IsClosing && m_figure.Alive())
            UpdateBattlePointInfo();
    }

    /// <summary>Updates everything that depends on the battleship's position.</summary>
    private void UpdateWay()
    {
        var ship = War.LocalInfo;
        m_shownVoyage = (ship.CurPoint, ship.DstPoint);
        m_battlePointInfo?.UpdateWay();
        m_moveButton.Allow(!IsHere && ship.DstPoint != m_battlePoint.Id);
        m_teleportButton.Allow(!IsHere);
        var jumpHindrance = IsHere ? null : War.TeleportHindrance(m_battlePoint);
        m_teleportButton.ShowReadiness(jumpHindrance is null);
        m_jumpNote.Print(jumpHindrance);
        m_battleButton.ShowReadiness(BattleHindrance() is null);
        m_duelButton.ShowReadiness(IsHere);
        m_exploreButton.ShowReadiness(ExploreHindrance() is null);
        m_pointGuide?.SetActive(IsHere);
        m_wayGuide?.SetActive(!IsHere);
        m_comingGuide?.SetActive(ship.DstPoint == m_battlePoint.Id);
        m_distanceGroup?.SetActive(ship.DstPoint != m_battlePoint.Id);
        m_battleNote.Print(TextTable.Localization(BattleHindrance() is not null ? "RVR_SAIL_NEARER" : m_battlePoint.LocalStatus >= 1 ? "RVR_ONLY_SPOILS" : IsHere ? null : "RVR_DUEL_ON_THE_SPOT"));
        m_exploreNote.Print(TextTable.Localization(ExploreHindrance()));
    }

    private string? BattleHindrance() => !Player.IsPossibleToDispatch(m_figure.CalculateLinearDistance(m_battlePoint)) ? "IT_IS_TOO_FAR_AWAY_TO_DISPATCH" : null;

    private string? ExploreHindrance() => !Player.IsPossibleToExplore(m_figure.CalculateLinearDistance(m_battlePoint)) ? "IT_IS_TOO_FAR_AWAY_TO_EXPLORE"
        : Configure.Instance.GetSingle("RVR_DEFAULT_EXPLORE_SHARERATE", 0) > m_battlePoint.LocalRealmShare ? "CAN_NOR_PROCEED_BECAUSE_OF_LOW_SHARE" : null;

    private void SailTo(BattlePoint point)
    {
        m_moveCallback?.Invoke(point);
        OnBack();
    }

    private void StartTeleport(bool useCashPoint)
    {
        if (IsHere || War.LocalInfo is var ship && ship.DstPoint == m_battlePoint.Id && ship.RemainedTime.TotalSeconds <= EarlySeconds)
            return; // the ship has arrived while the player thought it over
        if (useCashPoint && !Player.HaveAsset(EPOINT_TYPE.CASH_POINTS, (uint)TeleportCost))
        {
            DialogManager.Notice("NOT_ENOUGH_CASH_POINTS");
            return;
        }
        War.TeleportToBattlePoint(m_battlePoint, useCashPoint, () =>
        {
            if (DialogManager.Open<TeleportDialog>("RVR_TELEPORT_DIALOG") is not { } jump)
            {
                OnTeleported();
                return;
            }
            jump.SetShip(Player.RvRShip);
            jump.AddCloseCallback(OnTeleported);
        });
    }

    private void OnTeleported()
    {
        if (!this.Alive() || IsClosing || !m_figure.Alive())
            return;
        m_figure.SetFocusedMode(m_battlePoint, false);
        UpdateBattlePointInfo();
        m_teleportCallback?.Invoke(m_battlePoint);
        UpdateWay(); // distances count from where the board shows the ship
    }

    private void OnSelectedItemCount(Node? slot, uint count)
    {
        if (!int.TryParse(slot?.Name, out var index) || count == 0 || Player.Inventory.FindWithRef(Row.SlotType[index]) is not { } item || item.Count < count)
            return;
        // The server takes no more than there is room for.
        var (name, owned) = (item.Reference?.Name, Player.Inventory.CountWithRef(item.RefId));
        War.SupplyItemToBattlePoint(m_battlePoint, (uint)index, count,
            () => Tell("SUPPLY_TO_BATTLE_POINT_COMPLETED", Row.Name, name, owned - Player.Inventory.CountWithRef(Row.SlotType[index])));
    }

    private void OpenDeck(string name, string? stage)
    {
        if (DialogManager.Open<RvRDeck>(name, Row.NameCode) is not { } deck)
            return;
        deck.SetStageInfo(StageTable.Instance.Find(stage));
        deck.SetInfo(m_battlePoint);
    }
}
