using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows its label while the window draws more simply than the graphic level says.</summary>
public sealed class ReducedGraphicNote : Component
{
    private Label? m_label;

    protected override void OnUpdate() => m_label?.Node.SetActive(App.IsGraphicReduced);
}
