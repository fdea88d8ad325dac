using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The explorers who are done, with what they have found.</summary>
public class HarvestDialog : Dialog
{
    private CharInstanceListPanel? m_characterListPanel;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_characterListPanel.OrNull()?.SetSelectHandler(OnSelectCharacter);
    }

    /// <summary>Opens the explorer's own dialog. The selection is cleared, so that the same one can be picked again.</summary>
    private void OnSelectCharacter(Character unit)
    {
        m_characterListPanel.OrNull()?.ForgetSelected();
        DialogManager.Open<ExplorerInfoDialog>("EXPLORER_INFO_DIALOG")?.SetInfo(unit);
    }
}
