using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Its button lets the crew explain something.</summary>
public sealed class ButtonOpenGuide : Component
{
    private string m_messageId = "";

    public void OnSelected() => GuideDialog.Explain(m_messageId);

    protected override void OnStart() => Get<Button>()?.Click.Add(OnSelected);
}
