/*
 * Keeps one inventory item for a row: SetItem stores it before Initialize and UpdateInfo, because
 * the label and the row's id are both read from it.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tools.Gallery;

/// <summary>A row of the gallery's inventory list.</summary>
public sealed class OwnedItemElement : OVInvenElement
{
    private Label? m_nameLabel;
    private Instance.Item? m_item;

    public void SetItem(OVUIInvenListPanel container, Instance.Item item)
    {
        m_item = item;
        Initialize(container);
        UpdateInfo();
    }

    public override void UpdateInfo() => m_nameLabel.Print(m_item?.Reference?.Name);

    public override string GetElementId() => m_item?.Id ?? "";
}
