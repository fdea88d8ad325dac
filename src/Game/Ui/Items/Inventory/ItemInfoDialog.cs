namespace OVMod.UI;

/// <summary>One item by itself, or beside the one that it would replace. While a unit's page is open, the item is meant for that unit.</summary>
public class ItemInfoDialog : Dialog
{
    public const string Template = "COMMON_ITEM_INFO_DIALOG", TechniqueTemplate = "COMMON_ITEM_TECH_INFO_DIALOG";

    private ItemInfoPanel? m_itemInfoPanel, m_otherItemPanel;

    public static ItemInfoDialog? Show(Instance.Item item, Instance.Item? otherInstance, string? slot)
    {
        var dialog = DialogManager.Open<ItemInfoDialog>(item.IsTechnique ? TechniqueTemplate : Template);
        dialog?.SetTargetCharacter(CharacterInfoDialog.Current, slot);
        dialog?.SetInstance(item, otherInstance);
        return dialog;
    }

    /// <summary>An item of a list, beside what the unit wears in its place.</summary>
    public static void ShowFor(Instance.Character? unit, Instance.Item? item)
    {
        if (item is { Reference: { } row })
            Show(item, !item.IsEquipped && unit?.GetEquippedItem(row.Parts) is { IsVirtualItem: false } worn ? worn : null, null);
    }

    public void SetInstance(Instance.Item item, Instance.Item? otherInstance)
    {
        if (item.Owner == PlayerManager.LocalPlayer)
            PlayerManager.LocalPlayer?.ClearNewItemFlag(item);
        m_itemInfoPanel.OrNull()?.SetItem(item);
        m_otherItemPanel.Reveal(otherInstance is not null);
        if (otherInstance is not null)
            m_otherItemPanel.OrNull()?.SetItem(otherInstance);
    }

    public void SetDBItem(Data.Item? item)
    {
        m_itemInfoPanel.OrNull()?.SetDBItem(item);
        m_otherItemPanel.Reveal(false);
    }

    /// <summary>The unit that the item would go to; call it before the item is set.</summary>
    public void SetTargetCharacter(Instance.Character? unit, string? slot) => m_itemInfoPanel.OrNull()?.SetTargetCharacter(unit, slot);

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var panel in (ReadOnlySpan<ItemInfoPanel?>)[m_itemInfoPanel, m_otherItemPanel])
            panel?.OnEquipCallback = panel.OnUnequipCallback = panel.SellCallback = Close;
    }
}
