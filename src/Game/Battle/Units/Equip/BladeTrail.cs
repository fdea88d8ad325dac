using OVMod.Engine.Rendering;

namespace OVMod.Entity.Equip;

/// <summary>Lets the trail at a blade's tip glow while it cuts; a run alone is not fast enough for that.</summary>
[Order(Orders.ClipAnimation + 5)]
public sealed class BladeTrail : Component
{
    private const float CutSpeed = 11;

    public float m_time = 0.16f;

    private TrailView? m_trail;
    private Vector3 m_lastPlace;

    protected override void OnCreate() => m_trail = Get<TrailView>();

    protected override void OnEnable() => m_lastPlace = Node.WorldPosition;

    protected override void OnLateUpdate()
    {
        var place = Node.WorldPosition;
        var way = Vector3.Distance(place, m_lastPlace);
        m_lastPlace = place;
        if (m_trail.Alive() && GameTime.Delta > 0)
            m_trail.Time = way > CutSpeed * GameTime.Delta ? m_time : -1;
    }
}
