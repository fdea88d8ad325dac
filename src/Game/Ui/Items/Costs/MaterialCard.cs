using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>A material as a card: what there is of it, and what it takes.</summary>
public sealed class MaterialCard : Component
{
    private static readonly Color s_short = new(1, 0.36f, 0.36f);

    private ItemInfo? m_item;
    private Label? m_countLabel;

    public void Show(MaterialInfo material)
    {
        m_item.OrNull()?.SetDBItem(material.m_reference);
        if (!m_countLabel.Alive())
            return;
        m_countLabel.Text = Utils.Format("{0:n0} / {1:n0}", material.HasCount, material.count);
        m_countLabel.Color = material.IsEnough ? Color.White : s_short;
    }

    /// <summary>Something that may come out.</summary>
    public void ShowAtMost(Data.Item item, uint most)
    {
        m_item.OrNull()?.SetDBItem(item);
        m_countLabel.Print(TextTable.Format("SCRAP_AT_MOST", most));
    }
}
