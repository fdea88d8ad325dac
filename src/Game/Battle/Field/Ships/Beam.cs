/*
 * Casts a ray from the gun each time its collision is updated, and draws its lines along the
 * result. UpdateCollision stores the length and whether something was hit; Show, the last step of
 * OnUpdate, draws from these fields. Activate resets them, so that nothing of an earlier use
 * remains.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Entity.ShipComponent;

/// <summary>A beam that stays on its gun and hits whatever lies between gun and target, at a fixed rate.</summary>
public sealed class Beam : Projectile
{
    /// <summary>Repeats of the pattern on ten metres, for lines that are not drawn as beams.</summary>
    public float m_beamScale;

    public float m_maxBeamLength = 100;

    /// <summary>Scrolls the pattern, by so many repeats a second.</summary>
    public bool m_usingAnimateUV;
    public float m_UVAnimateTime;

    public float m_hitPerSeconds = 1;
    public Node? m_rayHitImpact, m_rayMuzzle;

    private readonly List<LineView> m_lines = [];
    private Ship? m_struckShip;
    private Cadence m_cadence;
    private float m_curBeamLength, m_initialBeamOffset;
    private bool m_isHitting;

    protected override void OnCreate()
    {
        base.OnCreate();
        Node.GetAllBelow(m_lines, true);
        m_initialBeamOffset = GameRandom.Range(0f, 5f);
    }

    public override void Activate(Ship? owner, Node? target, Node launcher, float powerIncrease)
    {
        base.Activate(owner, target, launcher, powerIncrease);
        Node.Attach(launcher);
        (m_struckShip, m_cadence, m_curBeamLength, m_isHitting) = (null, default, 0, false);
        // Draws the lines with length zero, so the previous shot's lines do not show before the
        // first ray is cast.
        Show();
    }

    /// <summary>The beam ends with its own ship, and with the one that it strikes.</summary>
    protected override void OnUpdate()
    {
        // The struck ship is remembered even after the beam has moved off it, so its death still
        // ends the beam.
        if (m_ownerShip.Alive() && !m_ownerShip.IsLive() || m_struckShip is not null && !m_struckShip.IsLive())
            OnInvalidate();
        else
            base.OnUpdate();
        // Either branch above may have deactivated the node, and then there is nothing to draw.
        if (Node.IsActive)
            Show();
    }

    /// <summary>
    /// Stays empty because the beam is attached to its launcher and moves with it.
    /// </summary>
    protected override void UpdatePosition() { }

    protected override Node? UpdateCollision(out Vector3 hitPosition)
    {
        // A hit at distance 37 gives a beam of 37; a miss gives the full m_maxBeamLength and
        // returns null.
        m_isHitting = Physics.Raycast(Node.WorldPosition, Way, m_maxBeamLength, m_layerMask, out var hit, triggersToo: false);
        (m_curBeamLength, hitPosition) = (m_isHitting ? hit.Distance : m_maxBeamLength, hit.Point);
        return m_isHitting ? hit.Collider.Node : null;
    }

    protected override void OnHit(Ship targetShip, Vector3 hitPosition)
    {
        // Noted before the rate check, so the ship is known on frames without a strike too.
        m_struckShip = targetShip;
        if (!m_cadence.IsDue(m_hitPerSeconds))
            return;
        m_cadence.Beat(m_hitPerSeconds);
        Strike(targetShip, hitPosition);
    }

    /// <summary>
    /// Falls back on the gun's forward axis when the target is gone or at the same spot, since a
    /// zero vector cannot be normalized.
    /// </summary>
    private Vector3 Way => m_targetTransform.Alive() && m_targetTransform.WorldPosition - Node.WorldPosition is var way && way != Vector3.Zero
        ? Vector3.Normalize(way)
        : Node.Forward;

    private void Show()
    {
        var (start, way) = (Node.WorldPosition, Way);
        var end = start + way * m_curBeamLength;
        foreach (var line in m_lines)
        {
            line.Points.Clear();
            // Points are in each line's own space, so world positions are converted per line.
            line.Points.Add(line.Node.ToLocal(start));
            line.Points.Add(line.Node.ToLocal(end));
            // Turns repeats per ten metres into repeats per metre: 5 becomes 0.5.
            if (!line.Beam)
                (line.Dashes, line.Speed, line.Offset) = (m_beamScale / 10, m_usingAnimateUV ? m_UVAnimateTime : 0, m_initialBeamOffset);
        }
        if (m_rayMuzzle is not null)
            m_rayMuzzle.WorldPosition = start + Node.Forward * 0.1f;
        if (m_rayHitImpact is null)
            return;
        m_rayHitImpact.WorldPosition = end;
        m_rayHitImpact.WorldRotation = Angles.Looking(-way, Vector3.UnitY);
        m_rayHitImpact.SetActive(m_isHitting);
    }
}
