namespace OVMod.UI;

/// <summary>The card of an item that somebody owns.</summary>
public partial class ItemInstanceInfo : ItemInfo
{
    public Instance.Item? Item { get; private set; }

    public void SetItem(Instance.Item? item)
    {
        Item = item;
        SetDBItem(item?.Reference);
    }
}
