/*
 * Turns one entry of an endless list into a row of item cards. The entry's ItemData holds the
 * items and their selection marks, so both outlast the view, which is reused for other entries.
 * SetData takes the entry over and leads to UpdateData, which fills the cards; a pressed card
 * comes back through OnSelected to the entry's callback.
 */
using OVMod.Instance;
using OVMod.UI;

namespace OVMod;

/// <summary>A row of up to ten item cards.</summary>
public sealed class OVUIItemTableElement : OVUIScrollViewEndlessItem
{
    public const int MAX_ELEMENTS = 10;

    public sealed class ItemData : Data
    {
        public Action<Item>? m_selectCallback;
        /// <summary>
        /// Runs parallel to ItemList: mark i belongs to item i, so reordering or removing items
        /// would shift the marks.
        /// </summary>
        private readonly bool[] m_selectedTable = new bool[MAX_ELEMENTS];

        public List<Item> ItemList { get; } = [];

        /// <summary>Adds an item. Returns false when the row is full.</summary>
        public bool Add(Item item)
        {
            if (ItemList.Count >= MAX_ELEMENTS)
                return false;
            m_selectedTable[ItemList.Count] = false;
            ItemList.Add(item);
            return true;
        }

        /// <summary>
        /// Appends to the caller's list without clearing it, so one list can collect the selection
        /// of several rows.
        /// </summary>
        public void GetSelectedList(List<Item> list)
        {
            for (var i = 0; i < ItemList.Count; i++)
                if (m_selectedTable[i])
                    list.Add(ItemList[i]);
        }

        /// <summary>
        /// Items of other grades keep their marks, so calls for several grades add up. An item
        /// without a Reference never matches.
        /// </summary>
        public void SetGradeSelection(int grade, bool selected)
        {
            for (var i = 0; i < ItemList.Count; i++)
                if (ItemList[i].Reference?.Grade == grade)
                    m_selectedTable[i] = selected;
        }

        internal void ClearSelection() => Array.Clear(m_selectedTable);
    }

    private ItemInstanceInfo[] m_itemInfoArray = [];
    private bool m_isSelectMode;
    private ItemData? m_itemData;

    public void SetSelectMode(bool on)
    {
        m_isSelectMode = on;
        m_itemData?.ClearSelection();
    }

    /// <summary>Called with the card that was pressed.</summary>
    public void OnSelected(Node slot)
    {
        if (!m_isSelectMode && slot.Get<ItemInstanceInfo>()?.Instance is { } item)
            m_itemData?.m_selectCallback?.Invoke(item);
    }

    public override void SetData(Data? data)
    {
        // Must be set before the base call, which runs UpdateData and reads it. Data of another
        // kind becomes null.
        m_itemData = data as ItemData;
        base.SetData(data);
    }

    public override void UpdateData()
    {
        var items = m_itemData?.ItemList;
        for (var i = 0; i < m_itemInfoArray.Length; i++)
        {
            // With no data the comparison with null is false, so the cards are hidden. With 7
            // items and 10 cards, cards 0 to 6 show and 7 to 9 are hidden.
            m_itemInfoArray[i].Node.SetActive(i < items?.Count);
            if (i < items?.Count)
                m_itemInfoArray[i].SetItem(items[i]);
        }
        UpdateSelection();
    }
}
