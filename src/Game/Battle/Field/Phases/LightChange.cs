using OVMod.Engine.Rendering;

namespace OVMod.Field;

/// <summary>Lets the lights on and below this object take over slowly when it becomes active, as at sunrise. The fight goes on meanwhile.</summary>
public sealed class LightChange : Component
{
    public float m_seconds = 4;

    private List<LookPart> m_parts = [];
    private float m_time;

    protected override void OnCreate() => m_parts = Node.GetAllBelow<LookPart>(inactiveToo: true);

    protected override void OnEnable()
    {
        m_time = 0;
        Show();
    }

    protected override void OnUpdate()
    {
        if (m_time >= m_seconds)
            return;
        m_time += GameTime.Delta;
        Show();
    }

    private void Show()
    {
        foreach (var part in m_parts)
            part.Share = Math.Min(1, m_time / m_seconds);
    }
}
