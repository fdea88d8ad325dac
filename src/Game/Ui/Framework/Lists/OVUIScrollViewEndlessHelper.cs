using System.Collections;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>
/// A list over any number of records with a few views that travel along: each shows the record of its place and is filled
/// anew when it moves to another one.
/// </summary>
public class OVUIScrollViewEndlessHelper : Component
{
    public const string ITEM_TAG = "ITEM";

    private ScrollView m_scrollView = null!;
    private Table m_table = null!;
    private float m_cellWidth, m_cellHeight = 94;
    private Node? m_itemPrefab;
    private int m_poolSize = 6, m_extraBuffer = 5, m_startIndex;
    private bool m_Horizental;
    private readonly List<object?> m_dataList = [], m_originalData = [];
    private readonly List<OVUIScrollViewEndlessItem> m_itemsPool = [];

    public UiPanel Panel => m_scrollView.Panel;
    public IReadOnlyList<OVUIScrollViewEndlessItem> Items => m_itemsPool;

    private float Pitch => m_Horizental ? m_cellWidth : m_cellHeight;

    public void Init(IList data, int startIndex, bool horizontal)
    {
        m_Horizental = horizontal;
        Init(data, startIndex);
    }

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
        for (var i = 0; GetItemFromPool(i) is { } item; i++)
            InitListItemWithIndex(item, startIndex + i);
        RepositionList();
    }

    /// <summary>Fills every view anew.</summary>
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

    protected override void OnDisplay()
    {
        if (m_dataList.Count > m_itemsPool.Count)
            foreach (var item in m_itemsPool)
                item.CheckVisibilty();
    }

    /// <summary>Moves a view that is out of sight by whole pools, to the one entry near the window that no other view can take.</summary>
    internal void ItemIsInvisible(int itemNumber)
    {
        if (GetItemFromPool(itemNumber) is not { } item)
            return;
        var view = Panel.ClipBox;
        var seen = m_Horizental ? view.Left / m_cellWidth : -view.Top / m_cellHeight;
        var lastFirst = Math.Max(m_startIndex, m_dataList.Count - m_itemsPool.Count);
        var first = Math.Clamp((int)MathF.Floor(seen) + m_startIndex - m_extraBuffer / 2, m_startIndex, lastFirst);
        var turns = (int)MathF.Floor((float)(first + m_itemsPool.Count - 1 - item.DataIndex) / m_itemsPool.Count);
        if (turns != 0)
            SetItemInfo(item, item.DataIndex + turns * m_itemsPool.Count);
    }

    private void RefreshPool()
    {
        foreach (var item in m_itemsPool)
            item.Node.DestroyNow();
        m_itemsPool.Clear();
        if (Pitch > 0)
            m_poolSize = m_extraBuffer + (int)((m_Horizental ? Panel.Width : Panel.Height) / Pitch);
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
        item.Node.Name = ITEM_TAG + "_" + dataIndex;
        item.SetOwner(this, dataIndex);
        PopulateListItemWithIndex(item, dataIndex);
    }

    private void PopulateListItemWithIndex(OVUIScrollViewEndlessItem item, int dataIndex)
    {
        item.Node.SetActive(dataIndex < m_dataList.Count);
        if (dataIndex < m_dataList.Count)
            item.SetData(m_dataList[dataIndex] as OVUIScrollViewEndlessItem.Data);
    }

    private void SetItemInfo(OVUIScrollViewEndlessItem item, int dataIndex)
    {
        InitListItemWithIndex(item, dataIndex);
        Place(item);
    }

    private void RepositionList()
    {
        m_itemsPool.ForEach(Place);
        m_scrollView.ResetPosition();
    }

    private void Place(OVUIScrollViewEndlessItem item)
    {
        var at = (item.DataIndex - m_startIndex + 0.5f) * Pitch;
        var place = item.Node.Position;
        item.Node.Position = m_Horizental ? place with { X = at } : place with { Y = -at };
        item.Node.Jump();
    }
}
