using OVMod.Engine.Models;
using OVMod.Engine.Rendering;
using OVMod.Fx;

/// <summary>Makes its object grow and shrink.</summary>
public sealed class OVScale : Component
{
    public Vector3 m_baseScale = Vector3.One, m_scaleFactor = Vector3.One;
    public float m_speedFactor = 1;

    protected override void OnUpdate() => Node.Scale = m_baseScale + m_scaleFactor * FxManager.PingPong(GameTime.Now * m_speedFactor);
}

/// <summary>Scrolls the pattern of a surface.</summary>
public sealed class OVUVController : Component
{
    public int m_targetMaterialSlot;
    public Vector2 m_speed = new(0.5f);

    private Drawable? m_renderer;
    private Vector2 m_offset;

    protected override void OnCreate() => m_renderer = Get<Drawable>();

    public void SetTiling(Vector2 tiling) => OVSurface.SetTiling(m_renderer ?? Get<Drawable>(), tiling);

    protected override void OnUpdate() => OVSurface.SetOffset(m_renderer.OrNull(), m_offset += m_speed * GameTime.Delta);
}

/// <summary>Lets a clip change the colour and pattern of a surface.</summary>
public sealed class OVAniMaterialAdapter : Component
{
    public Vector2 textureOffset;
    public Color color = Color.White;

    private Drawable? m_material;

    protected override void OnCreate() => m_material = Get<Drawable>();

    protected override void OnUpdate()
    {
        OVSurface.SetOffset(m_material.OrNull(), textureOffset);
        OVSurface.SetColor(m_material.OrNull(), color);
    }
}

/// <summary>Paints a model with one of several sets of colours, chosen at random.</summary>
public sealed class OVRandomMaterial : Component
{
    public ModelView? m_targetRenderer;
    public ToneSet?[] m_srcMaterialArray = [];

    protected override void OnStart()
    {
        if ((m_targetRenderer.OrNull() ?? Get<ModelView>()) is { } view && m_srcMaterialArray.Length > 0)
            view.Tones = m_srcMaterialArray[GameRandom.Range(0, m_srcMaterialArray.Length)];
        Enabled = false;
    }
}
