using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>An arrow that points to a unit, with the unit's distance. Its picture points up.</summary>
public sealed class DirectionalRadarIndicator : RadarIndicator
{
    private const float Margin = 0.01f, MetresPerUnit = 5;

    private Label? m_labelDistance;
    /// <summary>How far the arrow is from the centre, as a share of the way to the picture's edge.</summary>
    private float m_reach = 0.7f;
    private int m_distance = -1;

    public override bool UpdatePosition(Vector3 center, float scaleFactor, float radius)
    {
        if (!m_target.Alive() || FloatingManager.MainCamera is not { } camera)
            return false;
        var seen = camera.ToViewport(m_target.WorldPosition);
        if (seen.Z >= 0 && Floating.IsInUICamera(FloatingManager.ToScreen(m_target.WorldPosition) / (1 - 2 * Margin)))
            return false;
        var way = new Vector2(seen.X - 0.5f, seen.Z < 0 ? -0.5f - MathF.Abs(seen.Y) : seen.Y - 0.5f);
        var place = UiRoot.FromViewport(new Vector2(0.5f) + Vector2.Normalize(way) * (m_reach / 2));
        Node.WorldPosition = new Vector3(place, 0);
        (m_normalIndicator?.Node ?? Node).Rotation = Angles.FromEuler(0, 0, MathF.Atan2(place.Y, place.X) * Angles.ToDegrees - 90);
        var distance = (int)(Vector3.Distance(center, m_target.WorldPosition) * MetresPerUnit);
        if (distance != m_distance && m_labelDistance.Alive())
            m_labelDistance.Text = Utils.Format("{0:n0}m", m_distance = distance);
        return true;
    }
}
