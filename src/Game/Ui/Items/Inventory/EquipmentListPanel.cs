using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the player's items for one unit: all of them, or only those that the unit can wear.</summary>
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

    /// <summary>While the toggle is on, the list includes items that the unit cannot wear.</summary>
    public void OnToggleEquipableOnly() => EquipableOnly = Toggle.Current is not { Value: true };

    public void OnSelectedExpand() => ExtendSlotDialog.Offer(ExtendSlotDialog.Type.EQUIPMENT);

    /// <summary>Leaves out items that other units wear.</summary>
    protected override bool IsPassedFilter(Instance.Item item) => base.IsPassedFilter(item) && (!item.IsEquipped || item.Wearer == m_character)
        && (!m_isEquipableOnly || m_character is not { } unit || ItemInfoPanel.WhyNotWearable(unit, item) is null);
}
