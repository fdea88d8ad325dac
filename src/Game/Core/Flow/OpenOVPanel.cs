using OVMod.UI;

namespace OVMod;

/// <summary>Opens or closes a panel; one that is so already stays as it is.</summary>
public sealed class OpenOVPanel : ScriptAction
{
    /// <summary>The panel's object; by default the flow's own.</summary>
    public Node? m_targetObject;
    public bool m_isOpen = true;
    public string m_finishEvent = "";

    protected override void OnEnter()
    {
        if ((m_targetObject ?? Flow?.Node).OrNull()?.Get<Panel>() is { } panel && panel.IsActive != m_isOpen)
        {
            if (m_isOpen)
                panel.Open();
            else
                panel.Close();
        }
        Send(m_finishEvent);
    }
}
