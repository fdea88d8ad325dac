/*
 * Offers one button for each slot name the caller allows, showing what the unit wears there, and
 * hands the chosen name back. SetSlotInfo supplies the unit, the names and the handler, then
 * UpdateStatus draws them. Position links everything: button i stands for m_validSlotTable[i], and
 * OnSelectedSlot relies on the same order.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Asks which of a unit's slots shall take an item.</summary>
public class SlotSelectDialog : Dialog
{
    public sealed class Slot
    {
        public Button? m_buttonSelection;
        public ItemInstanceInfo? m_itemInfo;
    }

    private Slot[] m_slotArray = [];

    /// <summary>The item that is to be placed.</summary>
    private ItemInstanceInfo? m_targetInfo;

    private string[] m_validSlotTable = [];
    private Character? m_character;
    private Action<string>? m_selectedHandler;

    public void SetSlotInfo(Character character, Item targetItem, string[] validSlotTable, Action<string> selectedHandler)
    {
        (m_character, m_validSlotTable, m_selectedHandler) = (character, validSlotTable, selectedHandler);
        m_targetInfo.OrNull()?.SetItem(targetItem);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        for (var i = 0; i < m_slotArray.Length; i++)
        {
            // With 3 buttons and 2 names the third button is hidden; names beyond the last button
            // are not offered.
            m_slotArray[i].m_buttonSelection.Reveal(i < m_validSlotTable.Length);
            if (i < m_validSlotTable.Length)
                m_slotArray[i].m_itemInfo.OrNull()?.SetItem(m_character?.GetEquippedItem(m_validSlotTable[i]));
        }
    }

    public void OnSelectedSlot()
    {
        var index = Array.FindIndex(m_slotArray, slot => slot.m_buttonSelection == Button.Current);
        if (index < 0 || index >= m_validSlotTable.Length || m_selectedHandler is null)
            return;
        // The handler gets the slot name before the dialog closes.
        m_selectedHandler(m_validSlotTable[index]);
        Close();
    }
}
