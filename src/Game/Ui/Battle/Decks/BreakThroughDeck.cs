using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The bays of the break-through, as a path that snakes from row to row. The mode is not offered yet: its fight asks for nothing.</summary>
public sealed class BreakThroughDeck : DeckDialog
{
    private WrapList? m_wrapContent;
    private BayInfo? m_activeBayInfo;
    private Label? m_clearToLabel;
    private List<BThroughBay> m_bayList = [];
    private BThroughBay? m_activeBay;

    /// <summary>Counted from 1; past the last bay it stays on the last.</summary>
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

    protected override void OnStart()
    {
        base.OnStart();
        m_bayList = BThroughTable.Instance.GetList();
        var record = Manager.GetSystem<ModeSystem>()?.GetModeInfo(EDAILY_MODES.BREAK_THROUGH) ?? default;
        m_clearToLabel.Print(record.DailyBay < record.FinalBay ? Utils.SafeFormat(TextTable.Localization("BTHROUGH_CLEAR_TO"), record.FinalBay) : "");
        m_wrapContent.OrNull()?.Show(m_bayList.Count / BayElements.InRow, FillRow);
        SetActiveBay((int)record.DailyBay + 1);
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

/// <summary>A row of bays, with an arrow at the end where the path goes on.</summary>
public sealed class BayElements : Component
{
    public const int InRow = 5;

    private BayInfo[] m_infoArray = [];

    /// <summary>Each leads into a row of its kind.</summary>
    private Node? m_evenArrow, m_oddArrow;

    public void Initialize(int row, bool isLast)
    {
        m_oddArrow.OrNull()?.SetActive(row % 2 == 0 && !isLast);
        m_evenArrow.OrNull()?.SetActive(row % 2 == 1 && !isLast);
    }

    public void SetBay(int slot, BThroughBay bay, BayInfo.delegateIsActiveBay? callback)
    {
        if (slot < m_infoArray.Length)
            m_infoArray[slot].SetBay(bay, callback);
    }
}

/// <summary>One bay: the level that it asks for, and what it pays the first time and every time.</summary>
public sealed class BayInfo : Component
{
    public delegate bool delegateIsActiveBay(BThroughBay bay);

    private Label? m_numberLabel, m_requiredLevel;
    private Node? m_lockedObject, m_focusedObject;
    private ArticleInfo? m_firstClearRewardInfo, m_clearRewardInfo;

    public BThroughBay? Reference { get; private set; }

    public void SetBay(BThroughBay bay, delegateIsActiveBay? callback)
    {
        Reference = bay;
        var isLocked = PlayerManager.LocalPlayer?.Level < bay.PlayerLevel;
        m_numberLabel.Print(Utils.SafeFormat(TextTable.Localization("BTHROUGH_TAG"), bay.Index));
        m_requiredLevel.Print(Utils.Format(isLocked ? "[FF5A4F]Lv.{0:n0}[-]" : "Lv.{0:n0}", bay.PlayerLevel));
        m_lockedObject.OrNull()?.SetActive(isLocked);
        m_focusedObject.OrNull()?.SetActive(callback?.Invoke(bay) == true);
        m_firstClearRewardInfo.OrNull()?.SetArticle(bay.FirstClearRewardType, (uint)bay.FirstClearRewardValue);
        m_clearRewardInfo.OrNull()?.SetArticle(bay.ClearRewardType, (uint)bay.ClearRewardValue);
    }
}
