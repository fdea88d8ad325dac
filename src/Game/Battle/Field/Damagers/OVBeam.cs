/*
 * Tests a row of spheres along the node's forward direction, and keeps the drawn length apart from
 * the tested reach, m_distance. MaxRange can raise that reach, while SetTarget tilts the beam and
 * changes only the picture.
 */
using OVMod.Engine.Rendering;
using OVMod.Entity;

/// <summary>Hits everything along its whole length at once.</summary>
public class OVBeam : OVDamager
{
    public float m_distance = 10;
    public float m_radius = 1;

    /// <summary>The beam's picture. Its length is set to the beam's.</summary>
    public EffectView? m_view;

    private float m_authoredDistance;

    /// <summary>
    /// Only lengthens the beam: at a reach of 10, a value of 8 is ignored and 15 is taken.
    /// </summary>
    public override float MaxRange { set => m_distance = Math.Max(m_distance, value); }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_authoredDistance = m_distance;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // A pooled beam must not keep the reach that MaxRange gave it in its last use, so the
        // value saved in OnCreate comes back before the picture is sized.
        m_distance = m_authoredDistance;
        ShowLength(m_distance);
    }

    public override Quaternion SetTarget(Vector3 position)
    {
        var rotation = Incline(position);
        ShowLength(Vector3.Distance(position, Node.WorldPosition));
        return rotation;
    }

    private void ShowLength(float length)
    {
        if (m_view.Alive())
            m_view.Length = length;
    }

    protected override bool CheckCollision(List<Actor> list)
    {
        var ahead = Node.Forward;
        return CheckRow(Node.WorldPosition - ahead, ahead * (2 * m_radius), (int)(m_distance / m_radius), m_radius, list);
    }
}
