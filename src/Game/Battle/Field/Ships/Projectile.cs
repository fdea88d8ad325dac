/*
 * Flies a shot from launch to hit or expiry. Activate stores owner, target and launcher and sets
 * the first heading; after that each update counts down the life, then turns, moves and checks for
 * a collision, in that order. The movement step leaves the previous position in m_befPosition,
 * from which the collision step draws its line. Subclasses change the flight by overriding single
 * steps.
 */
using OVMod.Engine.Rendering;
using OVMod.Engine.Templates;

namespace OVMod.Entity.ShipComponent;

/// <summary>A battleship's shot. It flies straight towards its target and damages the ship that it hits.</summary>
public class Projectile : Component
{
    /// <summary>Seconds of flight; 0 for no limit.</summary>
    public float m_life = 2;

    /// <summary>
    /// World units per second: in a frame of 0.02 seconds the default covers 20 units.
    /// </summary>
    public float m_velocity = 1000;
    public NodeTemplate? m_impactVfxPrefab;
    public AudioClip? m_flySfxClip, m_fireSfxClip, m_hitSfxClip;

    protected Ship? m_ownerShip;
    protected int m_layerMask;
    protected Node? m_targetTransform, m_launcherTransform;

    private readonly List<TrailView> m_trailRendererArray = [];
    private float m_powerIncrease, m_curLife;
    private Vector3 m_befPosition;
    private AudioSource? m_audioSource;

    protected override void OnCreate()
    {
        Node.GetAllBelow(m_trailRendererArray, true);
        m_audioSource = Get<AudioSource>();
    }

    protected override void OnEnable()
    {
        // Drops old trail points, which would otherwise be joined to the new starting place when a
        // node is used again.
        foreach (var trail in m_trailRendererArray)
            trail.Clear();
    }

    /// <summary>
    /// Sets both the running countdown and the value from which a later Activate restarts it.
    /// </summary>
    public void SetLifeTime(float seconds) => m_curLife = m_life = seconds;

    public virtual void Activate(Ship? owner, Node? target, Node launcher, float powerIncrease)
    {
        (m_ownerShip, m_targetTransform, m_launcherTransform, m_powerIncrease) = (owner, target, launcher, powerIncrease);
        // Only the target's layer can be hit: layer 3 gives the mask 8. Without a target no layer
        // bit is set.
        m_layerMask = target is null ? 0 : 1 << target.Layer;
        (m_curLife, m_befPosition) = (m_life, Node.WorldPosition);
        // Must follow the assignments above, because the overrides read the target or the launcher
        // from the fields.
        InitRotation();
        Get<OVSideLight>()?.Show(owner);
        ShipAudio.Play(m_audioSource, m_fireSfxClip);
    }

    protected override void OnUpdate()
    {
        // A life that starts at 0 fails the first test and never runs out. On the frame of expiry
        // the shot neither moves nor hits.
        if (m_curLife > 0 && (m_curLife -= GameTime.Delta) <= 0)
        {
            OnInvalidate();
            return;
        }
        UpdateRotation();
        UpdatePosition();
        // The ship is looked up on the parent of the struck node; if there is none, the shot flies
        // on.
        if (UpdateCollision(out var point)?.Parent?.Get<Ship>() is { } ship)
            OnHit(ship, point);
    }

    protected virtual void InitRotation()
    {
        if (m_targetTransform.Alive())
            Node.LookAt(m_targetTransform.WorldPosition);
    }

    protected virtual void UpdateRotation() { }

    protected virtual void UpdatePosition()
    {
        m_befPosition = Node.WorldPosition;
        Node.WorldPosition = m_befPosition + Node.Forward * (m_velocity * GameTime.Delta);
    }

    /// <summary>Finds what the projectile hits on this frame's whole path, so that it cannot pass through thin objects.</summary>
    protected virtual Node? UpdateCollision(out Vector3 hitPosition)
    {
        var struck = Physics.Linecast(m_befPosition, Node.WorldPosition, m_layerMask, out var hit, triggersToo: false);
        hitPosition = hit.Point;
        // Striking the launcher's own node counts as no hit.
        return struck && hit.Collider.Node != m_launcherTransform ? hit.Collider.Node : null;
    }

    protected virtual void OnHit(Ship targetShip, Vector3 hitPosition)
    {
        OVPoolManager.Spawn(m_impactVfxPrefab, hitPosition, Node.WorldRotation);
        // Played by the struck ship, since the shot itself is destroyed just below.
        targetShip.PlaySound(m_hitSfxClip);
        Strike(targetShip, hitPosition);
        OVPoolManager.Destroy(Node);
    }

    protected void Strike(Ship targetShip, Vector3 hitPosition)
    {
        // If the owner is gone by now, the hit keeps its effect and sound but does no damage.
        if (!m_ownerShip.Alive())
            return;
        targetShip.OnHit(m_ownerShip, m_powerIncrease, hitPosition, Vector3.UnitZ, null);
        targetShip.OnStruckCallback?.Invoke(m_ownerShip);
    }

    protected virtual void OnInvalidate()
    {
        if (m_flySfxClip is not null)
            m_audioSource?.Stop();
        OVPoolManager.Destroy(Node);
    }
}
