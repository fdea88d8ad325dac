using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Opens the crew's guide with a text when its button is pressed.</summary>
public sealed class ButtonOpenGuide : Component
{
    [Names("tb_text")]
    private string m_messageId = "";

    public void OnSelected() => GuideDialog.Explain(m_messageId);

    protected override void OnStart() => Get<Button>()?.Click.Add(OnSelected);
}
