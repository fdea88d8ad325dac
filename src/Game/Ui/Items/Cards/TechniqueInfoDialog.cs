using OVMod.Data;

namespace OVMod.UI;

/// <summary>Shows one technique and the item that carries it.</summary>
public sealed class TechniqueInfoDialog : ItemInfoDialog
{
    private TechniqueSlot? m_techSlot;

    public void SetInfo(Technique technique, Item? item = null)
    {
        SetDBItem(item);
        m_techSlot.Reveal(true);
        m_techSlot.OrNull()?.SetTechnique(technique, item);
    }
}
