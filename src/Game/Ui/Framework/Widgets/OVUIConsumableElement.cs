/*
 * Shows a list of consumables in a fixed set of rows. SetData stores the list, UpdateData fills
 * the rows from it, also when the equipment message arrives, and OnSelected passes a pressed row's
 * consumable to the callback.
 */
namespace OVMod;

/// <summary>A few rows that show a list of consumables.</summary>
public sealed class OVUIConsumableElement : Component
{
    public sealed class ItemData
    {
        public Action<OVConsumable>? m_selectCallback;

        public List<OVConsumable> ItemList { get; } = [];

        public void Add(OVConsumable item) => ItemList.Add(item);
    }

    /// <summary>
    /// With 3 rows, a list of 5 shows its first 3 items, and a list of 1 leaves two rows hidden.
    /// </summary>
    private OVUIConsumableInfo[] m_itemInfoArray = [];
    private ItemData? m_itemData;

    public void SetData(ItemData data)
    {
        m_itemData = data;
        UpdateData();
    }

    public void UpdateData()
    {
        // The equipment message can arrive before SetData.
        if (m_itemData is not { } data)
            return;
        for (var i = 0; i < m_itemInfoArray.Length; i++)
        {
            m_itemInfoArray[i].Node.SetActive(i < data.ItemList.Count);
            if (i < data.ItemList.Count)
                m_itemInfoArray[i].SetInfo(data.ItemList[i]);
        }
    }

    public void OnSelected(Node row)
    {
        // Does nothing for a row that was never filled.
        if (row.Get<OVUIConsumableInfo>()?.Consumable is { } consumable)
            m_itemData?.m_selectCallback?.Invoke(consumable);
    }

    protected override void OnCreate()
    {
        Bus.Listen(Message.OV_MESSAGE_UPDATE_LOCALPLAYER_EQUIPMENTS, UpdateData);
        for (var i = 0; i < m_itemInfoArray.Length; i++)
        {
            m_itemInfoArray[i].Index = i;
            m_itemInfoArray[i].Node.SetActive(false);
        }
    }
}
