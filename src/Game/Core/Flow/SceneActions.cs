using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Opens or closes a panel; one that is so already stays as it is.</summary>
public sealed class OpenOVPanel : ScriptAction
{
    /// <summary>The flow's own object unless set.</summary>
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

/// <summary>Waits for a panel to be open.</summary>
public sealed class IsActiveOVUIPanel : ScriptAction
{
    public Node? m_targetObject;
    public string m_finishEvent = "";

    protected override void OnEnter() => OnUpdate();

    protected override void OnUpdate()
    {
        if ((m_targetObject ?? Flow?.Node).OrNull()?.Get<Panel>() is { IsActive: true })
            Send(m_finishEvent);
    }
}

/// <summary>Waits for a dialog to be open.</summary>
public sealed class IsOpenDialog : ScriptAction
{
    public string m_dialogName = "";
    public string m_finishEvent = "";

    protected override void OnEnter() => OnUpdate();

    protected override void OnUpdate()
    {
        if (m_dialogName.Length > 0 && DialogManager.IsOpen(m_dialogName))
            Send(m_finishEvent);
    }
}

/// <summary>Tells of each new touch.</summary>
public sealed class IsTouchScreen : ScriptAction
{
    public string m_sendEvent = "";

    protected override void OnUpdate()
    {
        foreach (var touch in Pointer.Touches)
            if (touch.Phase == TouchPhase.Began)
                Send(m_sendEvent);
    }
}

/// <summary>Begins the stage. The action itself has no end.</summary>
public sealed class StartFirstPhase : ScriptAction
{
    public Field.PhaseController? m_phaseController;

    protected override void OnEnter() => m_phaseController.OrNull()?.StartFirstPhase();
}
