using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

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

/// <summary>Sends an event for each new touch.</summary>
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

/// <summary>Begins the stage. The action never finishes.</summary>
public sealed class StartFirstPhase : ScriptAction
{
    public Field.PhaseController? m_phaseController;

    protected override void OnEnter() => m_phaseController.OrNull()?.StartFirstPhase();
}
