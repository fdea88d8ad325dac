using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>
/// The deck of the break-through mode. It shows the bays as a path that changes direction in each row. No screen offers the
/// mode, and its battle sends no request.
/// </summary>
public sealed class BreakThroughDeck : DeckDialog
{
    private OVUIWrapContent? m_wrapContent;
    private BayInfo? m_activeBayInfo;
    private Label? m_clearToLabel;
    private Button? m_clearToButton;
    private SDailyBThroughModeInfo m_mode;
    private List<BThroughBay> m_bayList = [];
    private BThroughBay? m_activeBay;

    /// <summary>Selects a bay by its number, which starts at 1. A number beyond the last bay selects the last one.</summary>
    public void SetActiveBay(int number)
    {
        if (m_bayList.Count == 0)
            return;
        m_activeBay = m_bayList[Math.Clamp(number, 1, m_bayList.Count) - 1];
        m_wrapContent.OrNull()?.Refresh();
        m_activeBayInfo.OrNull()?.SetBay(m_activeBay, null);
        SetStageInfo(StageTable.Instance.Find(m_activeBay.Stage));
    }

    public void OnSelectBay()
    {
        if (Button.Current?.Get<BayInfo>()?.Reference is not { } bay)
            return;
        Logger.Trace("BAY: " + bay.Index);
        SetActiveBay(m_bayList.IndexOf(bay) + 1);
    }

    /// <summary>Selects the farthest bay that the player has ever cleared.</summary>
    public void OnClearTo()
    {
        SetActiveBay((int)m_mode.FinalBay);
        ScrollToFinalBay();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        ScrollToFinalBay();
    }

    protected override void OnStart()
    {
        base.OnStart();
        m_bayList = BThroughTable.Instance.GetList();
        var record = Manager.GetSystem<ModeSystem>()?.GetModeInfo(EDAILY_MODES.BREAK_THROUGH) ?? default;
        m_mode = new(EDAILY_MODES.BREAK_THROUGH, record.DailyBay, record.FinalBay);
        m_clearToButton.Reveal(m_mode.DailyBay < m_mode.FinalBay);
        m_clearToLabel.Print(TextTable.Format("BTHROUGH_CLEAR_TO", m_mode.FinalBay));
        m_wrapContent.OrNull()?.Show(m_bayList.Count / BayElements.InRow, FillRow);
        SetActiveBay((int)m_mode.DailyBay + 1);
    }

    private void ScrollToFinalBay()
    {
        if (m_wrapContent.OrNull()?.Scroll is not { } scroll)
            return;
        scroll.ResetPosition();
        scroll.MoveRelative(new Vector2(0, m_wrapContent!.ItemSize * (m_mode.FinalBay / BayElements.InRow)));
        scroll.RestrictWithinBounds(true);
    }

    private void FillRow(Node node, int row)
    {
        if (node.Get<BayElements>() is not { } bays)
            return;
        bays.Initialize(row, isLast: row == m_bayList.Count / BayElements.InRow - 1);
        for (var slot = 0; slot < BayElements.InRow; slot++)
            bays.SetBay(slot, m_bayList[row * BayElements.InRow + (row % 2 == 0 ? slot : BayElements.InRow - 1 - slot)], bay => bay.Index == m_activeBay?.Index);
    }
}
