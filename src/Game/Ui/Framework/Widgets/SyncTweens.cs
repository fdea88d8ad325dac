using OVMod.Engine.Ui;
using OVMod.Fx;

namespace OVMod.UI;

/// <summary>Pulses the colour of its widget, in step with all others of its kind.</summary>
public sealed class SyncTweenColor : Component
{
    private Color m_startColor = Color.White, m_targetColor = Color.White;
    private Widget? m_targetWiget;

    protected override void OnCreate() => m_targetWiget = Get<Widget>();

    protected override void OnLateUpdate()
    {
        if (m_targetWiget.Alive())
            m_targetWiget.Color = Color.Lerp(m_startColor, m_targetColor, FxManager.s_pingPongValue);
    }
}

/// <summary>Swings its node between two angles, or turns it from the first to the second again and again.</summary>
public sealed class SyncTweenRotation : Component
{
    private Vector3 m_startAngle, m_targetAngle;
    private bool m_isPingPong = true;

    protected override void OnLateUpdate() =>
        Node.Euler = Vector3.Lerp(m_startAngle, m_targetAngle, m_isPingPong ? FxManager.s_pingPongValue : FxManager.s_linearValue);
}

/// <summary>Pulses the size of its node.</summary>
public sealed class SyncTweenScale : Component
{
    private Vector3 m_startScale = Vector3.One, m_targetScale = Vector3.One;

    protected override void OnLateUpdate() => Node.Scale = Vector3.Lerp(m_startScale, m_targetScale, FxManager.s_pingPongValue);
}
