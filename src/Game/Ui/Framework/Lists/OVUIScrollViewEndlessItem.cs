using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>One of the views that an endless list moves along and refills.</summary>
public class OVUIScrollViewEndlessItem : Component
{
    /// <summary>What a view shows; each kind of list has its own.</summary>
    public abstract class Data;

    protected OVUIScrollViewEndlessHelper? m_listHelper;
    protected Sprite? m_defBackground;
    protected Data? m_dataSource;

    public int ItemIndex { get; private set; }
    public int DataIndex { get; private set; }

    public bool IsVisible => m_defBackground.Alive() && m_listHelper.Alive() && m_listHelper.Panel.Shows(m_defBackground);

    public virtual void Initialize(int index, Node parent)
    {
        ItemIndex = index;
        Node.Scale = Vector3.One;
    }

    /// <summary>Offers the view to its list for another entry while it is out of sight.</summary>
    public void CheckVisibilty()
    {
        if (!IsVisible)
            m_listHelper.OrNull()?.ItemIsInvisible(ItemIndex);
    }

    public virtual void UpdateData() { }

    public virtual void UpdateSelection() { }

    public virtual void SetData(Data? data)
    {
        m_dataSource = data;
        UpdateData();
    }

    internal void SetOwner(OVUIScrollViewEndlessHelper owner, int dataIndex) => (m_listHelper, DataIndex) = (owner, dataIndex);
}
