/*
 * Subscribes to the toggle on its node at creation and, when that reports a change while this
 * component is enabled, paints the target widgets by the value of Toggle.Current.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI.OVUI;

/// <summary>Colours widgets by the state of the toggle on its node.</summary>
public sealed class UIToggledColor : Component
{
    private Widget[]? m_targetWidgets;
    private Color m_activeColor = Color.White, m_deactiveColor = new(0.5f, 0.5f, 0.5f);

    protected override void OnCreate() => Get<Toggle>()?.Change.Add(OnChange);

    private void OnChange()
    {
        if (!Enabled || Toggle.Current is not { } toggle)
            return;
        foreach (var widget in m_targetWidgets ?? [])
            widget.Color = toggle.Value ? m_activeColor : m_deactiveColor;
    }
}
