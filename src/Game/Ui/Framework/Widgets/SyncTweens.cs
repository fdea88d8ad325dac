using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The common beat of everything that pulses, so that it pulses together.</summary>
public static class Pulse
{
    /// <summary>Up to 1 and back to 0 in two seconds.</summary>
    public static float PingPong => 1 - MathF.Abs((float)(GameTime.Now % 2) - 1);

    /// <summary>From 0 to 1 in each second.</summary>
    public static float Linear => (float)(GameTime.Now % 1);
}

/// <summary>Pulses the colour of its widget.</summary>
public sealed class SyncTweenColor : Component
{
    private Color m_startColor = Color.White, m_targetColor = Color.White;
    private Widget? m_targetWiget;

    protected override void OnCreate() => m_targetWiget = Get<Widget>();

    protected override void OnLateUpdate()
    {
        if (m_targetWiget.Alive())
            m_targetWiget.Color = Color.Lerp(m_startColor, m_targetColor, Pulse.PingPong);
    }
}

/// <summary>Swings its object, or turns it over and over.</summary>
public sealed class SyncTweenRotation : Component
{
    private Vector3 m_startAngle, m_targetAngle;
    private bool m_isPingPong = true;

    protected override void OnLateUpdate() =>
        Node.Euler = Vector3.Lerp(m_startAngle, m_targetAngle, m_isPingPong ? Pulse.PingPong : Pulse.Linear);
}

/// <summary>Pulses the size of its object.</summary>
public sealed class SyncTweenScale : Component
{
    private Vector3 m_startScale = Vector3.One, m_targetScale = Vector3.One;

    protected override void OnLateUpdate() => Node.Scale = Vector3.Lerp(m_startScale, m_targetScale, Pulse.PingPong);
}
