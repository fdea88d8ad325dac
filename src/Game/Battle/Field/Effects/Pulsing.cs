using OVMod.Engine.Models;
using OVMod.Engine.Rendering;
using OVMod.Fx;

/// <summary>Shows and hides things by turns.</summary>
public sealed class OVBlink : Component
{
    /// <summary>Changes a second.</summary>
    public float m_frequency = 10;

    public Node[] m_targetObjects = [];

    private double m_lastToggleTime;
    private bool m_visible;

    protected override void OnEnable()
    {
        m_visible = true;
        m_lastToggleTime = GameTime.Now;
    }

    protected override void OnLateUpdate()
    {
        if (GameTime.Now <= m_lastToggleTime + 1 / m_frequency)
            return;
        m_visible = !m_visible;
        m_lastToggleTime = GameTime.Now;
        foreach (var target in m_targetObjects)
            target.OrNull()?.SetActive(m_visible);
    }
}

/// <summary>A light that swells and fades.</summary>
public sealed class OVBlinkIntensity : Component
{
    public float m_speed = 1, m_additionalIntensity = 1;

    private LightSource? m_light;
    private float m_defIntensity = 1, m_pingPoingTime;

    protected override void OnStart()
    {
        m_light = Get<LightSource>();
        m_defIntensity = m_light?.Strength ?? m_defIntensity;
    }

    protected override void OnUpdate()
    {
        if (m_light.Alive())
            m_light.Strength = m_defIntensity + m_additionalIntensity * FxManager.PingPong(m_pingPoingTime);
        m_pingPoingTime += GameTime.Delta * m_speed;
    }
}

/// <summary>Swells and shrinks.</summary>
public sealed class OVScale : Component
{
    public Vector3 m_baseScale = Vector3.One, m_scaleFactor = Vector3.One;
    public float m_speedFactor = 1;

    protected override void OnUpdate() => Node.Scale = m_baseScale + m_scaleFactor * FxManager.PingPong(GameTime.Now * m_speedFactor);
}

/// <summary>Lets the pattern of a surface run.</summary>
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

/// <summary>Lets a clip change a surface's colour and pattern.</summary>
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

/// <summary>Lets a clip change a surface's colour; what it was comes back in the end.</summary>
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

/// <summary>Wears one of several coats of paint, by lot.</summary>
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
