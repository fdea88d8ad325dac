/*
 * Fills a notice with a unit's name and details through SetInfo; each opening starts a delay of 3
 * seconds, after which the dialog closes itself.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Announces that a unit has reached level 30.</summary>
public class OVUICharacterLevelNotiDialog : Dialog
{
    private const float Seconds = 3;

    private Label? m_labelTitle;
    private CharInstanceInfo? m_characterInfo;

    public void SetInfo(Instance.Character unit)
    {
        m_labelTitle.Print(TextTable.Format("OV_LEVEL30_TITLE", unit.Name));
        m_characterInfo.OrNull()?.SetCharacter(unit);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        Delay(Seconds, Close);
    }
}
