using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The three items of a unit's set, and the stats that wearing all of them gives. Hidden for a unit without a set.</summary>
public sealed class GearSetInfo : Component
{
    private ItemInfo? m_weaponInfo, m_backpackInfo, m_coreInfo;
    private StatInfo? m_setStatList;
    private Label? m_setNameLabel;

    public void SetCharacter(Character row)
    {
        Node.SetActive(row.SetInfo is not null);
        if (row.SetInfo is not { } set)
            return;
        m_setNameLabel.Print(TextTable.Format("SET_NAME_FORMAT", row.Name));
        m_weaponInfo.OrNull()?.SetDBItem(ItemTable.Instance.Find(set.Weapon));
        m_backpackInfo.OrNull()?.SetDBItem(ItemTable.Instance.Find(set.Backpack));
        m_coreInfo.OrNull()?.SetDBItem(ItemTable.Instance.Find(set.Core));
        m_setStatList.OrNull()?.SetStatList(set.StatList);
    }
}
