using OVMod.Engine.Rendering;

/// <summary>Lets a clip change the colour of its object. The old colour returns when the component is destroyed.</summary>
public sealed class OVAnimationAdapter : Component
{
    public Color m_color = Color.White;

    private Drawable? m_material;
    private Color m_befColor;

    protected override void OnStart()
    {
        m_material = Get<Drawable>();
        m_befColor = OVSurface.GetColor(m_material);
    }

    protected override void OnUpdate() => OVSurface.SetColor(m_material.OrNull(), m_color);

    protected override void OnDestroy()
    {
        if (m_material.Alive())
            OVSurface.SetColor(m_material, m_befColor);
    }
}
