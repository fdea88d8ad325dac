namespace OVMod.Fx;

/// <summary>Fires the beams below its object again and again, for looking at them.</summary>
public sealed class OVFXLaserBeamSimulator : Component
{
    public float m_distance = 10;

    /// <summary>Shots a second.</summary>
    public float m_frequency = 1;

    private List<OVFXLaserBeam> m_beams = [];
    private double m_latestTriggerTime;

    protected override void OnCreate() => m_beams = Node.GetAllBelow<OVFXLaserBeam>();

    protected override void OnStart()
    {
        foreach (var beam in m_beams)
            beam.SetDistance(m_distance);
    }

    protected override void OnUpdate()
    {
        if (GameTime.Now - m_latestTriggerTime < 1 / m_frequency)
            return;
        foreach (var beam in m_beams)
            beam.Play();
        m_latestTriggerTime = GameTime.Now;
    }
}
