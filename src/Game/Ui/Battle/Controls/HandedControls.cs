using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Controls are laid out with the stick on the left; for the other hand they change sides, also in the middle of a battle.</summary>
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
