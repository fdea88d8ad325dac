namespace OVMod.UI;

/// <summary>A row of the item list. Worn items cannot be selected; for a stack, a dialog asks how many.</summary>
public class ItemInstanceListElement : ListRows<Instance.Item>
{
    public override bool IsSelectable(Instance.Item? data) => data is not { IsEquipped: true };

    public override void OnSelected(object? pressed)
    {
        if (StatusOf(pressed) is not { } status || OwnerPanel is not { } owner)
            return;
        owner.OnFocusedElement(status.m_data);
        if (!owner.ToggleMode || !IsSelectable(status.m_data))
            return;
        if (status.m_data.Reference is not { IsStackable: true } || status.m_data.Count < 2)
        {
            if (!status.m_toggleState && owner is ItemListPanel list && !list.CheckSelectMaxItem())
                DialogManager.Message("FULL_SELECT_ITEM");
            else
                base.OnSelected(pressed);
            return;
        }
        if (DialogManager.Open<StackableSell>("COMMON_STACKABLE_DIALOG") is not { } dialog)
            return;
        dialog.SetItem(status.m_data, pressed as Node, status.m_toggleState ? status.m_count : 0);
        dialog.OnSaleCountCallback = (go, count) =>
        {
            if (StatusOf(go) == status) // false if the list has changed while the dialog was open
                OnSaleCount(go, count);
        };
    }

    /// <summary>Selects or deselects the row's items by grade; index 0 stands for grade 1. Items of other grades stay as they are.</summary>
    public void UpdateSelection(bool[] gradeSelection)
    {
        foreach (var status in m_elements?.m_slotList ?? [])
        {
            var grade = status.m_data.Reference?.Grade ?? 0;
            if (grade == 0 || grade > gradeSelection.Length)
                continue;
            status.m_toggleState = gradeSelection[grade - 1];
            if (status.m_toggleState)
                status.m_count = 1;
        }
        UpdateSelection();
    }

    /// <summary>Selects a stack with the given count; 0 deselects it. The limit on selected items does not apply here.</summary>
    public void OnSaleCount(Node? go, uint count)
    {
        if (StatusOf(go) is not { } status)
            return;
        go?.Get<ItemInstanceInfo>()?.SetSaleCount(count);
        if (OwnerPanel is { ToggleMode: true })
            Select(status, count != 0, count);
    }
}
