using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Shows its label while the window draws at a lower quality than the graphic level asks for.</summary>
public sealed class ReducedGraphicNote : Component
{
    private Label? m_label;

    protected override void OnUpdate() => m_label?.Node.SetActive(App.IsGraphicReduced);
}
