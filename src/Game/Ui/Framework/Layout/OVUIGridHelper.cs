using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Centres a grid horizontally in the visible area of its panel.</summary>
public sealed class OVUIGridHelper : Component
{
    private bool m_runOnlyOnce = true;

    protected override void OnLateUpdate()
    {
        if (Node.Parent?.Get<UiPanel>() is { } panel)
            Node.Position = Node.Position with { X = panel.ClipBox.Center.X };
        Enabled = !m_runOnlyOnce;
    }
}
