using OVMod.Data;

namespace OVMod.UI;

/// <summary>A row of bays, with an arrow to the next row.</summary>
public sealed class BayElements : Component
{
    public const int InRow = 5;

    private BayInfo[] m_infoArray = [];

    /// <summary>The arrows that lead into an even row and into an odd one.</summary>
    private Node? m_evenArrow, m_oddArrow;

    public void Initialize(int row, bool isLast)
    {
        m_oddArrow.Reveal(row % 2 == 0 && !isLast);
        m_evenArrow.Reveal(row % 2 == 1 && !isLast);
    }

    public void SetBay(int slot, BThroughBay bay, BayInfo.delegateIsActiveBay? callback)
    {
        if (slot < m_infoArray.Length)
            m_infoArray[slot].SetBay(bay, callback);
    }
}
