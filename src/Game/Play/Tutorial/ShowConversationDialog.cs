/*
 * Shows m_message in the guide dialog and closes with it, or at once if the dialog cannot be
 * opened.
 */
using OVMod.UI;

namespace OVMod.ScriptActions;

public sealed class ShowConversationDialog : ClosingAction
{
    [Names("tb_text")]
    public string m_message = "";

    protected override void OnEnter()
    {
        if (DialogManager.Open<GuideDialog>("COMMON_GUIDE_DIALOG")?.SetMessage(m_message).AddCloseCallback(Close) is null)
            Close();
    }
}
