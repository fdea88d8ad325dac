using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Lists the player's items for one unit: all of them, or only those that it can wear.</summary>
public sealed class EquipmentListPanel : ItemListPanel
{
    private bool m_isEquipableOnly;

    public bool EquipableOnly
    {
        get => m_isEquipableOnly;
        set
        {
            m_isEquipableOnly = value;
            if (!IsInitialized)
                return;
            OnUpdateNotiTags();
            UpdateList(false);
        }
    }

    /// <summary>While the toggle is on, the list includes items that the unit cannot wear.</summary>
    public void OnToggleEquipableOnly() => EquipableOnly = Toggle.Current is not { Value: true };

    public void OnSelectedExpand()
    {
        if (PlayerManager.LocalPlayer?.HaveAsset(EPOINT_TYPE.CASH_POINTS, Configure.Instance.GetDouble("ITEM_SLOT_EXTEND_COST", 0)) == true)
            ExtendSlotDialog.Offer(ExtendSlotDialog.Type.EQUIPMENT);
        else
            DialogManager.Message("OV_ERROR_LACK_CASH");
    }

    /// <summary>What another unit wears is left out: here it could only be taken off the wrong one.</summary>
    protected override bool IsOffered(Instance.Item item) =>
        m_character is not { } unit || (item.IsEquipped ? item.Wearer == unit : !m_isEquipableOnly || unit.IsEquipable(item));
}
