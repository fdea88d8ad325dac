using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>
/// Mirrors the controls for left-handed players. Templates have the stick on the left; a change of the setting also applies
/// during a battle.
/// </summary>
public sealed class HandedControls : Component
{
    private Widget[] m_widgets = [];
    private bool m_isMirrored;

    protected override void OnEnable() => Arrange();

    protected override void OnUpdate() => Arrange();

    private void Arrange()
    {
        if (m_isMirrored != App.DPad4LeftHands)
            return;
        m_isMirrored = !m_isMirrored;
        foreach (var widget in m_widgets)
            (widget.Left, widget.Right) = (widget.Right, widget.Left);
    }
}
