/*
 * Passes one unit to the character panel and closes itself when the exploration panel reports
 * completion.
 */
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows one explorer. It closes once the unit is back.</summary>
public class ExplorerInfoDialog : Dialog, IExplorerScreen
{
    private CharInstanceInfo? m_characterInfo;
    private ExplorerInfo? m_exploreInfo;
    private Character? m_explorer;

    public void SetInfo(Character explorer)
    {
        m_explorer = explorer;
        UpdateInfo();
    }

    public void UpdateInfo()
    {
        m_characterInfo.OrNull()?.SetCharacter(m_explorer);
        // Assigned rather than added, so repeated updates leave a single handler.
        m_exploreInfo.OrNull()?.OnCompletedCallback = () => this.OrNull()?.Close();
    }
}
