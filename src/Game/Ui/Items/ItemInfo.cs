using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of an item as the catalogue knows it: picture, name, grade.</summary>
public partial class ItemInfo : Component
{
    protected Sprite? m_iconSprite;
    protected Label? m_labelName;
    protected OVUIGrade? m_grade;
    protected Node? m_validObjects, m_invalidObjects;
    protected int m_count = 1;

    public Item? Reference { get; private set; }

    public bool SetDBItem(Item? item) => SetDBItem(item, 1);

    /// <summary>False for an empty card.</summary>
    public bool SetDBItem(Item? item, int count)
    {
        (Reference, m_count) = (item, count);
        m_validObjects.OrNull()?.SetActive(item is not null);
        m_invalidObjects.OrNull()?.SetActive(item is null);
        if (item is null)
        {
            if (m_iconSprite.Alive())
                m_iconSprite.Name = "";
            return false;
        }
        UpdateStatus();
        IconTable.SetIconToUISprite(m_iconSprite, item);
        return true;
    }

    public virtual void UpdateStatus()
    {
        if (Reference is not { } item)
            return;
        if (m_labelName.Alive())
            m_labelName.Text = item.Name;
        m_grade.OrNull()?.SetGrade((uint)item.Grade);
    }
}
