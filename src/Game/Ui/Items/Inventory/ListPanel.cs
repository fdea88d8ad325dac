using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// A scrolling grid. Nodes exist only for the visible rows, which get new data while the player scrolls. One element has
/// the focus; in toggle mode each element can be selected, with a count.
/// </summary>
public abstract class ListPanel<T> : Panel where T : class, IEquals, IId
{
    protected ScrollView? m_scrollView;
    protected OVUIWrapContent? m_wrapContent;
    protected Node? m_emptyGuide;
    protected bool m_focusToFirstElement = true, m_isToggleMode;
    protected int m_maxColumns;
    protected readonly List<ListRows<T>.Elements> m_elementList = [];
    protected T? m_focusedData;

    /// <summary><see cref="UpdateList()"/> was called while the panel was hidden, so it runs again when the panel is shown.</summary>
    protected bool m_updatedList;

    public ListRows<T>.onFocusedCallback? OnFocusedCallback;
    public ListRows<T>.onToggledCallback? OnToggleCallback;

    /// <summary>Called after the rows were rebuilt, when nothing is selected any more.</summary>
    public Action? OnUpdatedCallback;

    public bool IsInitialized { get; private set; }

    public int Rows => m_elementList.Count;

    public T? FocusedData => m_focusedData;

    /// <summary>Setting it clears the selection.</summary>
    public bool ToggleMode
    {
        get => m_isToggleMode;
        set
        {
            m_isToggleMode = value;
            UpdateToggleMode();
        }
    }

    public virtual void UpdateList() => UpdateList(false);

    /// <summary>Rebuilds the rows from the start, with nothing selected. Only a refresh keeps the focus.</summary>
    public void UpdateList(bool isRefresh)
    {
        m_updatedList = !Node.IsActive;
        if (m_updatedList)
            return;
        ClearElements(isRefresh);
        var source = GetDataSource();
        UpdateDataCount(source);
        foreach (var data in source)
        {
            if (m_elementList.Count == 0 || m_elementList[^1].Count >= Columns)
                m_elementList.Add(new());
            m_elementList[^1].Add(data);
        }
        var isFirstFocus = m_focusToFirstElement && m_focusedData is null && source.Count > 0;
        if (isFirstFocus)
            m_focusedData = source[0];
        if (m_wrapContent.Alive())
        {
            m_wrapContent.FillRow = OnInitializeItem;
            m_wrapContent.MinIndex = -m_elementList.Count;
            m_wrapContent.ResetPositions();
        }
        m_scrollView.OrNull()?.ResetPosition();
        IsInitialized = true;
        if (isFirstFocus)
            OnFocusedCallback?.Invoke(m_focusedData);
        OnUpdatedCallback?.Invoke();
    }

    /// <summary>Removes all rows, and the focus unless this is a refresh.</summary>
    public void ClearElements(bool isRefresh)
    {
        if (!isRefresh)
            m_focusedData = null;
        m_elementList.Clear();
    }

    /// <summary>Applies the anchors of the list's window at once.</summary>
    public void UpdateAnchors() => m_scrollView.OrNull()?.Panel.PlaceNow();

    public void OnFocusedElement(T? data)
    {
        if (data is null)
            return;
        if (m_focusedData is null || !m_focusedData.Equals((IEquals)data))
        {
            m_focusedData = data;
            foreach (var row in ShownRows)
                row.UpdateFocused();
        }
        OnFocusedCallback?.Invoke(m_focusedData);
    }

    public void OnToggleElement(T element, bool state)
    {
        if (m_isToggleMode)
            OnToggleCallback?.Invoke(element, state);
    }

    public List<T> GetSelectedList() => Collect<T>(static (row, list) => row.GetSelectedList(list));

    public List<T> GetNonSelectedList() => Collect<T>(static (row, list) => row.GetNonSelectedList(list));

    /// <summary>The ids of the selected elements, each with its count.</summary>
    public List<CPack> GetSelectedCountList() => Collect<CPack>(static (row, list) => row.GetSelectedCountList(list));

    public void SetCountClear() => m_elementList.ForEach(static row => row.SetCountClear());

    protected IEnumerable<ListRows<T>.SlotStatus> All => m_elementList.SelectMany(row => row.m_slotList);

    protected abstract List<T> GetDataSource();

    /// <summary>Called with the new data before the rows are built.</summary>
    protected virtual void UpdateDataCount(List<T> source) => m_emptyGuide.Reveal(source.Count == 0);

    protected virtual void OnInitializeItem(Node go, int wrapIndex, int realIndex)
    {
        if (go.Get<ListRows<T>>() is not { } row)
            return;
        var number = Math.Abs(realIndex);
        go.SetActive(number < m_elementList.Count);
        if (number >= m_elementList.Count)
            return;
        row.OwnerPanel = this;
        row.SetData(m_elementList[number], number);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_emptyGuide.Reveal(false);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (m_updatedList)
            UpdateList();
    }

    private List<TEntry> Collect<TEntry>(Action<ListRows<T>.Elements, List<TEntry>> append)
    {
        var list = new List<TEntry>();
        foreach (var row in m_elementList)
            append(row, list);
        return list;
    }

    private void UpdateToggleMode()
    {
        foreach (var row in m_elementList)
            row.ClearSelection(null);
        m_wrapContent.OrNull()?.Refresh();
    }

    /// <summary>The column count that the template sets or, without one, the number of slots in a row.</summary>
    private int Columns
    {
        get
        {
            if (m_maxColumns <= 0)
                m_maxColumns = m_wrapContent.OrNull()?.Node.GetBelow<ListRows<T>>(inactiveToo: true)?.SlotCount ?? 0;
            return Math.Max(1, m_maxColumns);
        }
    }

    private IEnumerable<ListRows<T>> ShownRows =>
        m_wrapContent.OrNull()?.Rows.Select(row => row.Get<ListRows<T>>()).OfType<ListRows<T>>() ?? [];
}
