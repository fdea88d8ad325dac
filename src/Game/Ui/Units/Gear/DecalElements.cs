using OVMod.Data;

namespace OVMod.UI;

/// <summary>A row of the decal collection, filled from the left.</summary>
public sealed class DecalElements : Component
{
    private DecalInfo[]? m_decalInfoArray;
    private int m_slotIndex;

    public int SlotCount => Slots.Length;

    private DecalInfo[] Slots => m_decalInfoArray ??= [.. Node.GetAllBelow<DecalInfo>(inactiveToo: true)];

    public void ResetSlots()
    {
        m_slotIndex = 0;
        foreach (var slot in Slots)
            slot.Reveal(false);
    }

    /// <summary>Shows a decal in the next free place. Returns false when the row is full.</summary>
    public bool Add(Decal decal, Func<Decal, bool> equippedDelegate, Func<Decal, bool> focusedDelegate)
    {
        if (m_slotIndex >= SlotCount)
            return false;
        Slots[m_slotIndex].Reveal(true);
        Slots[m_slotIndex++].SetDecal(decal, equippedDelegate, focusedDelegate);
        return true;
    }
}
