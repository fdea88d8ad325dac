/*
 * Shows how far a unit's exploration has come and lets the player end it. SetCharacter stores the
 * unit and UpdateStatus draws the buttons, the target and the times; OnUpdate then watches the
 * remaining seconds and redraws only when they change. Both ways home, collecting after completion
 * and paying to come back early, end in Return, which sends the request and handles its answer.
 * Whoever owns the card learns of the return through OnCompletedCallback.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>Adds a unit's exploration to its card: the destination, the time left, and the buttons that bring the unit back.</summary>
public class ExplorerInfo : Component
{
    private const float FadeSeconds = 0.5f;

    private Label? m_targetLabel, m_exploreTime, m_exploreExpectedTime;
    private ProgressBar? m_exploreTimeSlider;

    /// <summary>Cancel brings the unit back early, for crystals. Return collects what a unit has found by the end of its exploration.</summary>
    private Button? m_exploreCancelButton, m_exploreReturnButton;
    private Node? m_readyToReturn;
    private Cost? m_returnCost;
    /// <summary>
    /// What the card shows now, kept so that a frame without a change does no work. The cost starts
    /// at -1, so a first cost of zero also counts as changed and gets drawn.
    /// </summary>
    private int m_shownSeconds, m_shownCost = -1;

    /// <summary>Called once the server has brought the unit back.</summary>
    public Action? OnCompletedCallback;

    public Instance.Character? Instance { get; private set; }

    public void SetCharacter(Instance.Character? unit)
    {
        Instance = unit;
        Get<Button>().Allow(unit is not null);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        // Set before the check for a unit, so that a card without one hides the mark too.
        m_readyToReturn.Reveal(Instance is { IsCompletedExplore: true });
        if (Instance is not { } unit)
            return;
        m_exploreCancelButton.Reveal(unit is { IsExploring: true, IsCompletedExplore: false });
        m_exploreReturnButton.Reveal(unit.IsCompletedExplore);
        if (unit.IsExploring)
        {
            m_targetLabel.Print(BattlePointTable.Instance.Find(unit.ExpDestination)?.Name);
            UpdateExploreInfo(unit.ExploreProgress, unit.ExploreTime);
        }
        if (m_exploreExpectedTime.Alive() && RvRSystem.Instance is { FocusedPoint: { } point } war)
        {
            // The expected time is for the point focused on the map, not for the unit's own
            // destination, and takes the realm's technology into account. Without a realm the buff
            // counts as 0.
            var faster = war.LocalRealm?.GetTechnologyBuffValue(ERVR_TECH_TYPE.TECH_EXPLORATION_DECREASE_TIME) ?? 0;
            m_exploreExpectedTime.Text = TextTable.MakeTimeText(BattlePointTable.Instance.CalculateExploreTime(point.Id, unit, faster));
        }
    }

    /// <param name="rate">The share of the exploration time that is left, 0 to 1</param>
    public void UpdateExploreInfo(float rate, int seconds)
    {
        m_shownSeconds = seconds;
        m_exploreTimeSlider.Reveal(seconds > 0);
        if (seconds <= 0)
        {
            m_exploreTime.Print(TextTable.Localization("COMPLETE"));
            return;
        }
        m_exploreTime.PrintClock(seconds);
        // The rate is what is left but the bar shows what is done: with 0.25 left it fills to
        // 0.75.
        m_exploreTimeSlider.Fill(1 - rate);
        if (m_returnCost.Alive() && CalculateReturnCost() is var cost && cost != m_shownCost)
            m_returnCost.SetCost(m_shownCost = cost, EPOINT_TYPE.CASH_POINTS);
    }

    public int CalculateReturnCost() => RvRSystem.ImmediateReturnCost(Math.Max(0, Instance?.ExploreTime ?? 0));

    public void OnSelected()
    {
        if (Instance is { } unit)
            DialogManager.Open<IExplorerScreen>("EXPLORER_INFO_DIALOG")?.SetInfo(unit);
    }

    public void OnExploreCompleted()
    {
        if (Instance is { IsCompletedExplore: true } unit && BattlePointTable.Instance.Find(unit.ExpDestination) is not null)
            Return(unit, false);
    }

    public void OnImmReturnFromExplore()
    {
        if (Instance is not { IsExploring: true } unit)
            return;
        // Worked out once, so the price the player agrees to is the one that is checked, even if
        // the time left shrinks while the question is open.
        var cost = CalculateReturnCost();
        DialogManager.ConsumeMessage("IMM_RETURN_FROM_EXPLORE", EPOINT_TYPE.CASH_POINTS, cost, () =>
        {
            // The time may have run out while the player thought it over.
            if (unit.IsCompletedExplore || Prompt.CanPay(EPOINT_TYPE.CASH_POINTS, cost))
                Return(unit, !unit.IsCompletedExplore);
        });
    }

    protected override void OnCreate()
    {
        // A unit may have been set before the card is created; only a card still without one is
        // drawn as empty.
        if (Instance is null)
            SetCharacter(null);
    }

    protected override void OnUpdate()
    {
        // Stops polling once the shown time has reached zero, when the unit is not exploring, or
        // while the second on display is still right.
        if (m_shownSeconds <= 0 || Instance is not { IsExploring: true } unit || unit.ExploreTime is var seconds && seconds == m_shownSeconds)
            return;
        // Completion changes the buttons as well as the clock, so it needs the full redraw.
        if (unit.IsCompletedExplore)
            UpdateStatus();
        else
            UpdateExploreInfo(unit.ExploreProgress, unit.ExploreTime);
    }

    private void Return(Instance.Character unit, bool immediately) => ServerCall.Send<IRecv>((http, done) => http.ReqRvRReturnFromExplore(unit, immediately, done), answer =>
    {
        OVFadeController.FadeIn(FadeSeconds);
        OnCompletedCallback?.Invoke();
        if (answer is SAssetRecv { DataAsset: { } reward })
            RewardDialog.Open(TextTable.Localization("EXPLORE_REWARD"), reward);
    });
}

/// <summary>A dialog that shows one exploring unit.</summary>
public interface IExplorerScreen
{
    void SetInfo(Instance.Character explorer);
}
