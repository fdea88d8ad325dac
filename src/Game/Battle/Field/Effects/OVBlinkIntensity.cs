/*
 * Adds a wave between 0 and m_additionalIntensity to the strength that the light had at its start.
 */
using OVMod.Engine.Rendering;
using OVMod.Fx;

/// <summary>Makes a light brighter and darker again and again.</summary>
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
        // Summing scaled steps keeps the wave continuous when m_speed changes. At speed 2 each way
        // takes half a second.
        m_pingPoingTime += GameTime.Delta * m_speed;
    }
}
