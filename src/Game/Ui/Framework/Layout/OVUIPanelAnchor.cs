using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Moves its node sideways so that the left or the right edge of the panel below it lies at the parent's origin.</summary>
public sealed class OVUIPanelAnchor : Component
{
    private bool m_isLeft = true, m_runOnlyOnce = true;
    private UiPanel? m_panel;

    protected override void OnStart() => m_panel = Node.GetBelow<UiPanel>(true);

    protected override void OnUpdate()
    {
        m_panel ??= Node.GetBelow<UiPanel>(true);
        if (m_panel.Alive())
            Node.Position = new Vector3(m_panel.Width * (m_isLeft ? 0.5f : -0.5f), 0, 0);
        Enabled = m_panel.Alive() && !m_runOnlyOnce;
    }
}
