using System.Collections;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>
/// A list of any length that needs only a few views. A view that has scrolled out of the window moves to the other end and
/// shows the entry there.
/// </summary>
public class OVUIScrollViewEndlessHelper : Component
{
    public const string ITEM_TAG = "ITEM";

    private ScrollView m_scrollView = null!;
    private Table m_table = null!;
    private float m_cellWidth, m_cellHeight = 94;
    private Node? m_itemPrefab;
    private int m_poolSize = 6, m_extraBuffer = 5, m_startIndex;
    private bool m_horizontal;
    private readonly List<object?> m_dataList = [], m_originalData = [];
    private readonly List<OVUIScrollViewEndlessItem> m_itemsPool = [];

    /// <summary>The index of the view that shows an entry, by the index of the entry.</summary>
    private readonly Dictionary<int, int> m_dataTracker = [];

    public UiPanel Panel => m_scrollView.Panel;
    public IReadOnlyList<OVUIScrollViewEndlessItem> Items => m_itemsPool;

    private float Pitch => m_horizontal ? m_cellWidth : m_cellHeight;

    public void Init(IList data, int startIndex, bool horizontal)
    {
        m_horizontal = horizontal;
        Init(data, startIndex);
    }

    /// <summary>Fills the list and scrolls to an entry. The player can scroll back to earlier ones.</summary>
    public void Init(IList data, int startIndex)
    {
        RefreshPool();
        m_startIndex = startIndex;
        m_dataList.Clear();
        m_originalData.Clear();
        foreach (var record in data)
        {
            m_dataList.Add(record);
            m_originalData.Add(record);
        }
        RepositionList();
    }

    /// <summary>Updates all views.</summary>
    public void Refresh()
    {
        foreach (var item in m_itemsPool)
            if (item.Node.ActiveSelf)
                item.UpdateData();
    }

    public void UpdateSelection()
    {
        foreach (var item in m_itemsPool)
            if (item.Node.ActiveSelf)
                item.UpdateSelection();
    }

    public void Remove(int index)
    {
        if (index >= 0 && index < m_originalData.Count)
            m_originalData.RemoveAt(index);
        Refresh();
    }

    /// <summary>
    /// Called when a view has left the window. The views farther out on its side move to the other end of the list; a few
    /// stay for scrolling back.
    /// </summary>
    internal void ItemIsInvisible(int itemNumber)
    {
        if (m_dataList.Count <= m_itemsPool.Count || GetItemFromPool(itemNumber) is not { DataIndex: var left })
            return;
        var stay = m_extraBuffer / 2;
        if (IsSeen(left + 1))
            for (var i = left - stay; m_dataTracker.ContainsKey(i); i--)
                SetItemInfo(i + m_itemsPool.Count, i);
        if (IsSeen(left - 1))
            for (var i = left + stay; m_dataTracker.ContainsKey(i); i++)
                SetItemInfo(i - m_itemsPool.Count, i);
        if (!m_itemsPool.Exists(item => item.IsVisible)) // the window has jumped past all views
            LayOut(m_startIndex - stay + (int)MathF.Floor(m_horizontal ? Panel.ClipBox.Left / m_cellWidth : -Panel.ClipBox.Top / m_cellHeight));
    }

    private bool IsSeen(int dataIndex) => m_dataTracker.TryGetValue(dataIndex, out var number) && m_itemsPool[number].IsVisible;

    private void RefreshPool()
    {
        foreach (var item in m_itemsPool)
            item.Node.DestroyNow();
        m_itemsPool.Clear();
        m_table.Enabled = false; // the table is only the parent of the views; their positions follow from their entries
        if (Pitch > 0)
            m_poolSize = m_extraBuffer + (int)((m_horizontal ? Panel.Width : Panel.Height) / Pitch);
        m_itemPrefab.Reveal(false);
        for (var i = 0; i < m_poolSize && m_itemPrefab.Alive(); i++)
        {
            var copy = m_itemPrefab.Clone(m_table.Node, ITEM_TAG + i);
            if (copy.Get<OVUIScrollViewEndlessItem>() is not { } item)
            {
                copy.DestroyNow();
                return;
            }
            item.Initialize(i, m_table.Node);
            m_itemsPool.Add(item);
        }
    }

    private OVUIScrollViewEndlessItem? GetItemFromPool(int index) => index >= 0 && index < m_itemsPool.Count ? m_itemsPool[index] : null;

    private void InitListItemWithIndex(OVUIScrollViewEndlessItem item, int dataIndex)
    {
        item.Node.Name = ITEM_TAG + dataIndex;
        item.SetOwner(this, dataIndex);
        PopulateListItemWithIndex(item, dataIndex);
        if (item.Node.ActiveSelf)
            m_dataTracker[dataIndex] = item.ItemIndex;
        var at = (dataIndex - m_startIndex + 0.5f) * Pitch;
        var place = item.Node.Position;
        item.Node.Position = m_horizontal ? place with { X = at } : place with { Y = -at };
        item.Node.Jump();
    }

    private void PopulateListItemWithIndex(OVUIScrollViewEndlessItem item, int dataIndex)
    {
        item.Node.SetActive(dataIndex < m_dataList.Count);
        if (dataIndex < m_dataList.Count)
            item.SetData(m_dataList[dataIndex] as OVUIScrollViewEndlessItem.Data);
    }

    /// <summary>Reuses the view of one entry for another. Does nothing if the view is visible or the new entry does not exist.</summary>
    private void SetItemInfo(int dataIndex, int oldIndex)
    {
        if (dataIndex < 0 || dataIndex >= m_dataList.Count || IsSeen(oldIndex) || !m_dataTracker.Remove(oldIndex, out var number))
            return;
        InitListItemWithIndex(m_itemsPool[number], dataIndex);
    }

    /// <summary>Shows the entries from the given one on, or from an earlier one if too few are left to fill all views. Returns the first one shown.</summary>
    private int LayOut(int first)
    {
        m_dataTracker.Clear();
        first = Math.Max(0, Math.Min(first, m_dataList.Count - m_itemsPool.Count));
        for (var i = 0; GetItemFromPool(i) is { } item; i++)
            InitListItemWithIndex(item, first + i);
        return first;
    }

    private void RepositionList()
    {
        var way = (m_startIndex - LayOut(m_startIndex)) * Pitch;
        m_scrollView.ResetPosition();
        m_scrollView.MoveRelative(m_horizontal ? new Vector2(-way, 0) : new Vector2(0, way));
        m_scrollView.RestrictWithinBounds(true);
    }
}
