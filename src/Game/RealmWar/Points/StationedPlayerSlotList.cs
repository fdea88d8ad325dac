/*
 * Fills a fixed set of slots in order: Reset hides them and returns to the first, then each
 * AddPlayer shows and fills the next one. Without a Reset, new captains would follow the old ones.
 */
namespace OVMod.UI;

/// <summary>A row of captains.</summary>
public sealed class StationedPlayerSlotList : Component
{
    private StationedPlayerInfo[] m_slotArray = [];
    /// <summary>
    /// The next free slot, and so also the number in use.
    /// </summary>
    private int m_slotIndex;

    public void Reset()
    {
        m_slotIndex = 0;
        foreach (var slot in m_slotArray)
            slot.Node.SetActive(false);
    }

    /// <summary>False when the row is full.</summary>
    public bool AddPlayer(CConsociate consociate)
    {
        if (m_slotIndex >= m_slotArray.Length)
            return false;
        var slot = m_slotArray[m_slotIndex++];
        slot.Node.SetActive(true);
        slot.SetPlayer(consociate);
        return true;
    }
}
