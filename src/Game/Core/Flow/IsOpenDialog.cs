/*
 * Asks on entry and again at each update whether the named dialog is open, and if so sends the
 * finish event to the flow; an empty name never matches.
 */
using OVMod.UI;

namespace OVMod;

/// <summary>Waits for a dialog to be open.</summary>
public sealed class IsOpenDialog : ScriptAction
{
    [Names("dialog")]
    public string m_dialogName = "";
    public string m_finishEvent = "";

    protected override void OnEnter() => OnUpdate();

    protected override void OnUpdate()
    {
        if (m_dialogName.Length > 0 && DialogManager.IsOpen(m_dialogName))
            Send(m_finishEvent);
    }
}
