using OVMod.Data;

namespace OVMod.UI;

/// <summary>The set of one unit.</summary>
public sealed class CharSetInfoDialog : Dialog
{
    private CharInfo? m_characterInfo;
    private GearSetInfo? m_setInfo;

    public void SetCharacter(Character row)
    {
        m_characterInfo.OrNull()?.SetCharacter(row);
        m_setInfo.OrNull()?.SetCharacter(row);
    }
}
