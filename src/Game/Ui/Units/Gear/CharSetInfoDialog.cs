/*
 * Passes one catalogue unit to a unit card and a set card. SetCharacter stores the unit and calls
 * UpdateData, which does nothing while none is stored.
 */
using OVMod.Data;

namespace OVMod.UI;

/// <summary>Shows the item set of a catalogue unit.</summary>
public sealed class CharSetInfoDialog : Dialog
{
    private CharInfo? m_characterInfo;
    private GearSetInfo? m_setInfo;
    private Character? m_character;

    public void SetCharacter(Character row)
    {
        m_character = row;
        UpdateData();
    }

    public void UpdateData()
    {
        if (m_character is not { } row)
            return;
        m_characterInfo.OrNull()?.SetCharacter(row);
        m_setInfo.OrNull()?.SetCharacter(row);
    }
}
