using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>A view of an <see cref="OVUIScrollViewEndlessHelper"/>, which shows other entries as the list scrolls.</summary>
[Order(50)] // after the scroll view has moved
public class OVUIScrollViewEndlessItem : Component
{
    /// <summary>The data of one entry. Each kind of list has its own subclass.</summary>
    public abstract class Data;

    protected OVUIScrollViewEndlessHelper? m_listHelper;
    protected Sprite? m_defBackground;
    protected Data? m_dataSource;
    private bool m_isVisible = true;
    private TouchBox? m_collider;

    public int ItemIndex { get; private set; }
    public int DataIndex { get; private set; }

    public bool IsVisible => m_defBackground.Alive() && m_listHelper.Alive() && m_listHelper.Panel.Shows(m_defBackground);

    public virtual void Initialize(int index, Node parent)
    {
        ItemIndex = index;
        Node.Scale = Vector3.One;
        m_collider = Get<TouchBox>();
    }

    /// <summary>Tells the list when the view leaves its window. Out of sight it takes no touches.</summary>
    public void CheckVisibilty()
    {
        if (IsVisible == m_isVisible)
            return;
        m_isVisible = !m_isVisible;
        if (m_collider.Alive())
            m_collider.Enabled = m_isVisible;
        if (!m_isVisible)
            m_listHelper.OrNull()?.ItemIsInvisible(ItemIndex);
    }

    public virtual void UpdateData() { }

    public virtual void UpdateSelection() { }

    public virtual void SetData(Data? data)
    {
        m_dataSource = data;
        UpdateData();
    }

    protected override void OnDisplay() => CheckVisibilty();

    internal void SetOwner(OVUIScrollViewEndlessHelper owner, int dataIndex) => (m_listHelper, DataIndex) = (owner, dataIndex);
}
