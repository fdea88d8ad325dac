/*
 * Copies a widget's width, height or both to the touch box on the same node during the late
 * update. With m_runOnlyOnce set, it disables itself after the first pass.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Gives the touch box on its node the size of a widget.</summary>
public sealed class ColliderStretch : Component
{
    private Widget? m_baseWidget;
    private bool m_adjustWidth = true, m_adjustHeight = true, m_adjustCenter, m_runOnlyOnce = true;
    private TouchBox? m_collider;

    protected override void OnCreate() => m_collider = Get<TouchBox>();

    protected override void OnLateUpdate()
    {
        if (m_baseWidget.Alive() && m_collider.Alive())
        {
            var (size, center) = (m_collider.BoxSize, m_collider.Center);
            size = new Vector2(m_adjustWidth ? m_baseWidget.Width : size.X, m_adjustHeight ? m_baseWidget.Height : size.Y);
            m_collider.BoxSize = size;
            if (m_adjustCenter)
            {
                var at = m_baseWidget.Node.Position;
                // The box extends right and down from the widget's position: with both sizes
                // adjusted, 100 by 40 at (10, 20) gives the centre (60, 0).
                m_collider.Center = new Vector2((m_adjustWidth ? size.X * 0.5f : center.X) + at.X, (m_adjustHeight ? size.Y * -0.5f : center.Y) + at.Y);
            }
        }
        Enabled = !m_runOnlyOnce;
    }
}
