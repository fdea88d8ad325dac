using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;

namespace OVMod.Fx;

/// <summary>A thruster's flame: grows in when switched on, shrinks out when switched off or when its time is over.</summary>
public abstract class Booster : Component
{
    public const float MIN_SCALE = 0, MAX_SCALE = 1;

    /// <summary>The flame aims for more than its full size, so that it reaches that soon and begins to shrink late.</summary>
    private const float OnFactor = 1.5f;
    private const float EaseRate = 5;

    /// <summary>The effect that plays whenever the flame comes on.</summary>
    public NodeTemplate? m_PowerOnFXPrefab;

    private float m_scaleFactor, m_curScaleFactor, m_duration;
    private OVRotation? m_rotator;
    private List<Drawable> m_rendererArray = [];

    /// <summary>Switches the flame on for the given seconds, without end when negative; 0 switches it off.</summary>
    public void SetStatus(float duration)
    {
        m_duration = duration;
        if (duration != 0 && !Node.ActiveSelf)
            Node.SetActive(true);
        m_scaleFactor = duration != 0 ? OnFactor : 0;
    }

    protected virtual void Prepare()
    {
        m_rotator = Get<OVRotation>();
        m_rendererArray = Node.GetAllBelow<Drawable>();
    }

    /// <summary>Called every tick with the size of the flame, from 0 to 1.</summary>
    protected abstract void OnUpdateScale(float scaleFactor);

    protected override void OnCreate() => Prepare();

    protected override void OnEnable()
    {
        m_scaleFactor = m_curScaleFactor = 0;
        Show(true);
        OVPoolManager.Spawn(m_PowerOnFXPrefab)?.Attach(Node);
    }

    protected override void OnDisable() => Show(false);

    protected override void OnLateUpdate()
    {
        if (m_duration == 0 && m_curScaleFactor <= 0)
        {
            Node.SetActive(false);
            return;
        }
        if (m_duration > 0)
        {
            m_duration -= GameTime.Delta;
            if (m_duration <= 0)
                m_duration = m_scaleFactor = 0;
        }
        m_curScaleFactor += (m_scaleFactor - m_curScaleFactor) * Math.Min(GameTime.Delta * EaseRate, 1);
        if (m_scaleFactor == 0 && m_curScaleFactor < 0.001f)
            m_curScaleFactor = 0; // easing alone would never get there
        OnUpdateScale(Math.Clamp(m_curScaleFactor, MIN_SCALE, MAX_SCALE));
        if (m_curScaleFactor <= 0)
            Node.SetActive(false);
    }

    private void Show(bool on)
    {
        if (m_rotator.Alive())
            m_rotator.Enabled = on;
        foreach (var renderer in m_rendererArray)
            if (renderer.Alive())
                renderer.Enabled = on;
    }
}
