namespace OVMod;

/// <summary>Draws the models below its node only while this component is enabled.</summary>
public sealed class OVVisibleHelper : Component
{
    private Engine.Rendering.Drawable[] m_rendererArray = [];

    protected override void OnCreate() => m_rendererArray = [.. Node.GetAllBelow<Engine.Rendering.Drawable>()];

    protected override void OnEnable() => Show(true);

    protected override void OnDisable() => Show(false);

    private void Show(bool on)
    {
        foreach (var renderer in m_rendererArray)
            if (renderer.Alive())
                renderer.Enabled = on;
    }
}
