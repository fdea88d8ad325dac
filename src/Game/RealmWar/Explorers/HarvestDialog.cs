using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The explorers who are done and wait with what they have found.</summary>
public class HarvestDialog : Dialog
{
    private CharInstanceListPanel? m_characterListPanel;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_characterListPanel.OrNull()?.SetSelectHandler(OnSelectCharacter);
    }

    /// <summary>Shows the explorer by itself; the list lets the same one be picked again.</summary>
    private void OnSelectCharacter(Character unit)
    {
        m_characterListPanel.OrNull()?.ForgetSelected();
        DialogManager.Open<ExplorerInfoDialog>("EXPLORER_INFO_DIALOG")?.SetInfo(unit);
    }
}
