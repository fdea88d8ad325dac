using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The player's items for one unit; it can leave out what that unit cannot wear.</summary>
public sealed class EquipmentListPanel : ItemListPanel
{
    private bool m_isEquipableOnly;

    public bool EquipableOnly
    {
        get => m_isEquipableOnly;
        set
        {
            m_isEquipableOnly = value;
            if (IsInitialized)
                UpdateList(false);
        }
    }

    /// <summary>The toggle asks for everything.</summary>
    public void OnToggleEquipableOnly() => EquipableOnly = Toggle.Current is not { Value: true };

    public void OnSelectedExpand() => ExtendSlotDialog.Offer(ExtendSlotDialog.Type.EQUIPMENT);

    /// <summary>What other units wear is not on offer.</summary>
    protected override bool IsPassedFilter(Instance.Item item) => base.IsPassedFilter(item) && (!item.IsEquipped || item.Wearer == m_character)
        && (!m_isEquipableOnly || m_character is not { } unit || ItemInfoPanel.WhyNotWearable(unit, item) is null);
}
