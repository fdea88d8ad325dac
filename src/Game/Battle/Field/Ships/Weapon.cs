/*
 * Runs a two-state gun. TriggerOn enters Firing and loads the magazine, and each late update with
 * a live target then shoots if the cadence is due. The last round calls TriggerOff, which returns
 * the gun to Ready. All changes of state go through SetStatus, which restarts the state's clock
 * and runs the enter hook. Derived classes can override the hooks, and shots wait for
 * m_ready2Fire.
 */
using OVMod.Engine.Templates;

namespace OVMod.Entity.ShipComponent;

/// <summary>A gun that belongs to no ship. Each time it is triggered, it fires its whole magazine at its target.</summary>
public class Weapon : Component
{
    public enum Status { Ready, Firing }

    public int m_magazine = 1;

    /// <summary>Shots a second.</summary>
    public float m_frequency = 1;

    public Node[] m_spawnPoints = [];
    public NodeTemplate? m_projectilePrefab;
    public AudioClip? m_fireSfxClip;
    public Ship? m_ownerShip;
    public Node? m_targetTransform;

    protected bool m_ready2Fire;

    private Status m_status;
    private float m_statusTime;
    private int m_spawnPointIndex, m_remainedBullets;
    private Cadence m_cadence;
    private AudioSource? m_audioSource;

    public bool IsAvailable => m_status == Status.Ready;

    public Ship? TargetShip { get; private set; }

    protected override void OnCreate() => m_audioSource = ShipAudio.SourceOf(Node);

    public void TriggerOn() => SetStatus(Status.Firing);

    public void TriggerOff() => SetStatus(Status.Ready);

    public void SetTarget(Ship? ship) => TargetShip = ship;

    public void SetStatus(Status status)
    {
        // A second trigger during a volley ends here, so it does not refill the magazine.
        if (status == m_status)
            return;
        (m_status, m_statusTime) = (status, 0);
        if (status == Status.Ready)
            OnEnterReadyStatus();
        else
            OnEnterFiringStatus();
    }

    protected override void OnLateUpdate()
    {
        // Without a live target the clock and the volley pause, and the rounds left are kept.
        if (!m_targetTransform.Alive())
            return;
        m_statusTime += GameTime.Delta;
        if (m_status == Status.Ready)
            OnUpdateReadyStatus(m_statusTime);
        else
            OnUpdateFiringStatus(m_statusTime);
    }

    protected virtual void OnEnterReadyStatus() => m_ready2Fire = false;

    protected virtual void OnUpdateReadyStatus(float elapsed) { }

    protected virtual void OnEnterFiringStatus() => m_remainedBullets = m_magazine;

    protected virtual void OnUpdateFiringStatus(float elapsed)
    {
        if (!m_ready2Fire || !m_cadence.IsDue(m_frequency))
            return;
        Fire(m_targetTransform);
        m_cadence.Beat(m_frequency);
        // A round counts even if Fire spawned nothing. With m_magazine 3 the count goes 2, 1, 0
        // and the third beat ends the volley; with 0 it goes to -1, so one beat still happens.
        if (--m_remainedBullets <= 0)
            TriggerOff();
    }

    protected virtual bool Fire(Node? target)
    {
        var muzzle = m_spawnPoints.Length > 0 ? m_spawnPoints[m_spawnPointIndex] : Node;
        if (OVPoolManager.Spawn(m_projectilePrefab, muzzle.WorldPosition, muzzle.WorldRotation) is not { } shot)
            return false;
        shot.Get<Projectile>()?.Activate(m_ownerShip, target, muzzle, 1);
        ShipAudio.Play(m_audioSource, m_fireSfxClip);
        // Muzzles take turns: three give 0, 1, 2, 0. Math.Max keeps an empty array from causing a
        // division by zero.
        m_spawnPointIndex = (m_spawnPointIndex + 1) % Math.Max(1, m_spawnPoints.Length);
        return true;
    }
}
