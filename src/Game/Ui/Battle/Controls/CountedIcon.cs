using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Dims a button's icon while seconds are counted on it, so that the digits can be read.</summary>
public sealed class CountedIcon : Component
{
    private const float Dimmed = 0.15f;

    private Label m_digits = null!;
    private Widget m_icon = null!;

    protected override void OnLateUpdate() => m_icon.Alpha = m_digits.Node.IsActive && m_digits.NaturalSize.X > 0 ? Dimmed : 1;
}
