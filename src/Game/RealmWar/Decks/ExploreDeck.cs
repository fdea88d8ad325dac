/*
 * Runs the launch of units that explore one point. SetBattlePoint supplies the point; choosing a
 * unit in the list calls OnDispatchCharacter, which stores it, shows its exploring time and
 * readies the button. Check refuses with a message or passes, and Request puts the price to the
 * player before ordering the exploration. The answer starts the launch in EnterToBattleField,
 * which forgets the unit and locks the deck, and OnEnterCompleted unlocks it for the next one.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI.RvR;

/// <summary>Sends a unit to explore a point. The unit is launched as for a battle, and the deck stays open for the next one.</summary>
public class ExploreDeck : DeckDialog
{
    /// <summary>
    /// Check turns away a unit whose Percentage is below this; exactly 0.1 still passes.
    /// </summary>
    private const float LeastDurability = 0.1f;

    private BattlePointInfo? m_battlePointInfo;
    private CharInstanceInfo? m_characterInfo;
    private CharInstanceListPanel? m_characterListPanel;
    private Panel? m_charInfoPanel;
    private Label? m_adjustedTimeLabel;
    private Cost? m_exploreCostInfo;
    private Instance.BattlePoint? m_battlePoint;
    private Instance.Character? m_characterInstance;

    private uint Price => m_battlePoint?.Reference?.Cost ?? 0;

    /// <summary>Not during a launch: a battle could not begin before its end.</summary>
    public override bool MayLeave => base.MayLeave && ReadyToFight;

    public void SetBattlePoint(Instance.BattlePoint? battlePoint)
    {
        m_battlePoint = battlePoint;
        m_caption = battlePoint?.Reference?.Name ?? "";
        UpdateStatus();
    }

    /// <summary>Chooses a unit and shows how long it will take, with its own speed and the realm's technology.</summary>
    public void OnDispatchCharacter(Instance.Character unit)
    {
        // Stored first, because the override of PrepareCharacter ignores its argument and takes
        // this field.
        m_characterInstance = unit;
        m_characterInfo.OrNull()?.SetCharacter(unit);
        m_characterListPanel.OrNull()?.MarkOnly(unit);
        if (m_charInfoPanel.OrNull() is { IsActive: false } panel)
            panel.Open();
        var charts = RvRSystem.Instance?.LocalRealm.GetTechnologyBuffValue(ERVR_TECH_TYPE.TECH_EXPLORATION_DECREASE_TIME) ?? 0;
        m_adjustedTimeLabel.Print(TextTable.MakeTimeText(BattlePointTable.Instance.CalculateExploreTime(m_battlePoint?.Id ?? 0, unit, charts)));
        m_fightButton.ShowReadiness(true);
        PrepareCharacter(unit);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_characterListPanel.OrNull()?.SetSelectHandler(OnDispatchCharacter);
        m_characterListPanel.OrNull()?.ShipFilter = true; // those aboard a ship cannot go
    }

    protected override Instance.Character? GetPrepareCharacter() => m_characterInstance;

    /// <summary>Keeps the chosen unit on the catapult, even when the team changes.</summary>
    protected override void PrepareCharacter(Instance.Character? unit) => base.PrepareCharacter(m_characterInstance);

    protected override List<Article>? GetRewardList() =>
        m_battlePoint?.Reference is { } row ? ExploreRewardTable.Instance.GetRewardList([row.ExploreReward]) : null;

    protected override void UpdateStatus()
    {
        base.UpdateStatus();
        if (m_battlePoint is { } point)
            m_battlePointInfo.OrNull()?.SetBattlePoint(point, null);
        m_exploreCostInfo.OrNull()?.SetCost(Price, EPOINT_TYPE.GAME_POINTS);
        // After a launch the unit is null, so the button stays unready until another one is
        // chosen.
        m_fightButton.ShowReadiness(m_characterInstance is not null);
    }

    protected override bool Check()
    {
        if (m_battlePoint is not { } point || PlayerManager.LocalPlayer is not { } player)
            return false;
        // The tests run in this order, and the first that fails decides what the player is told.
        // With 3 slots, 2 explorers at the point pass and 3 do not; points equal to the price are
        // enough.
        if (player.GetExploreList(point.Id).Count >= player.GetMaxExploreSlotInBattlePoint())
            DialogManager.Message("CAN_NOT_SEND_A_EXPLORE_ANYMORE");
        else if (player.GamePoints < Price)
            OfferStore(EPOINT_TYPE.GAME_POINTS);
        else if (m_characterInstance is null)
            DialogManager.Message("YOU_HAVE_TO_CHOOSE_A_CHARACTER_TO_EXPLORE");
        else if (m_characterInstance.DurabilityCharger.Percentage < LeastDurability)
            Prompt.Tell("REPAIRS_ARE_NEEDED", m_characterInstance.Name);
        else
            return true;
        return false;
    }

    protected override void Request()
    {
        if (m_battlePoint is not { Reference: { } place } point || m_characterInstance is not { } unit)
            return;
        Scene.Play.Stage = m_stage = null;
        var question = TextTable.Format("EXPLORE_CONFIRM_MESSAGE", place.Name, unit.Reference?.Name);
        // The order is sent from the question's callback, and the launch waits for the answer to
        // it. The deck may be gone by then, hence OrNull. The unit and point are captured above,
        // so a later choice does not change the order.
        DialogManager.ConsumeMessageIndirect(question, EPOINT_TYPE.GAME_POINTS, Price, () =>
            RvRSystem.Instance?.Order<IRecv>((http, answer) => http.ReqRvRPerformExplore(unit, point.Id, answer), _ => this.OrNull()?.EnterToBattleField(), null));
    }

    protected override void EnterToBattleField()
    {
        (m_characterInstance, ReadyToFight) = (null, false);
        // The unit and the readiness are cleared before the base begins, so MayLeave is already
        // false when the launch starts.
        base.EnterToBattleField();
    }

    protected override void OnEnterCompleted()
    {
        // The deck may have been destroyed while the launch was running.
        if (!this.Alive())
            return;
        ReadyToFight = true;
        OpenPanel();
        m_charInfoPanel.OrNull()?.Close();
        m_characterListPanel.OrNull()?.UpdateList();
        UpdateStatus();
    }
}
