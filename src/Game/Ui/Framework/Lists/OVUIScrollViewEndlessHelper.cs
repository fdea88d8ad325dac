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
        for (var i = 0; i < m_itemsPool.Count; i++)
            Place(m_itemsPool[i], startIndex + i);
        m_scrollView.ResetPosition();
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

    public virtual void Remove(string id) { }

    public void Clear() { }

    protected override void OnDisplay()
    {
        if (m_itemsPool.Count == 0 || m_dataList.Count <= m_itemsPool.Count)
            return;
        // The views stand round the middle of what is seen.
        var view = Panel.ClipBox;
        var seen = m_Horizental ? view.Left / m_cellWidth : -view.Top / m_cellHeight;
        var first = Math.Clamp((int)MathF.Floor(seen) + m_startIndex - m_extraBuffer / 2, m_startIndex, Math.Max(m_startIndex, m_dataList.Count - m_itemsPool.Count));
        foreach (var item in m_itemsPool)
        {
            // The one place in the window that this view can take without pushing another one away.
            var turns = (int)MathF.Floor((float)(first + m_itemsPool.Count - 1 - item.DataIndex) / m_itemsPool.Count);
            if (turns != 0)
                Place(item, item.DataIndex + turns * m_itemsPool.Count);
        }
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

    private void Place(OVUIScrollViewEndlessItem item, int dataIndex)
    {
        var isUsed = dataIndex < m_dataList.Count;
        item.Node.SetActive(isUsed);
        var at = (dataIndex - m_startIndex + 0.5f) * Pitch;
        var place = item.Node.Position;
        item.Node.Position = m_Horizental ? place with { X = at } : place with { Y = -at };
        item.Node.Jump();
        item.Node.Name = ITEM_TAG + "_" + dataIndex;
        item.SetOwner(this, dataIndex);
        if (isUsed)
            item.SetData(m_dataList[dataIndex] as OVUIScrollViewEndlessItem.Data);
    }
}
