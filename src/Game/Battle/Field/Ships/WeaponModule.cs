namespace OVMod.Entity.ShipComponent;

/// <summary>A weapon. Its shots are spread evenly over the turn, and each does its share of the damage.</summary>
public class WeaponModule : Module
{
    /// <summary>The weapon type, which decides where on the ship it fires from.</summary>
    public ESHIP_W_MODULE_TYPE m_type;

    /// <summary>Shots a second, and each shot's share of the damage. For an installed module both are computed from its table row.</summary>
    public float m_frequency = 1, m_powerIncrease = 1;

    private Cadence m_cadence;

    public override ESHIP_MODULE_CATEGORY Category => ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON;

    public override int TypeIndex => (int)m_type;

    public override void Activate(float activateDuration, float delay, Node[] targetArray)
    {
        base.Activate(activateDuration, delay, targetArray);
        m_cadence = default;
        if (ModuleInstance?.Reference.Hit is { } hits)
            (m_frequency, m_powerIncrease) = hits > 0 ? (hits / activateDuration, 1f / hits) : (0, 0);
    }

    protected virtual bool IsReadyToFire() => m_cadence.IsDue(m_frequency);

    protected override void Work()
    {
        if (IsReadyToFire())
            Fire();
    }

    protected void Fire()
    {
        if (GetAvailableSpawnTransform() is not { } muzzle || FindTarget(muzzle) is not { } target)
            return;
        Generate(target, muzzle);
        m_cadence.Beat(m_frequency);
    }

    protected override void OnGenerateObject(Node? target, Node spawnTransform, Node generated) =>
        generated.Get<Projectile>()?.Activate(ShipEntity, target, spawnTransform, m_powerIncrease);
}

/// <summary>A weapon that fires one beam a turn; the beam then hits at the module's rate.</summary>
public sealed class BeamWeaponModule : WeaponModule
{
    private const float BeamLife = 6;

    protected override bool IsReadyToFire() => m_generatedCount == 0 && m_frequency > 0;

    protected override void OnGenerateObject(Node? target, Node spawnTransform, Node generated)
    {
        base.OnGenerateObject(target, spawnTransform, generated);
        if (generated.Get<Beam>() is not { } beam)
            return;
        beam.SetLifeTime(BeamLife);
        beam.m_hitPerSeconds = m_frequency;
    }
}

/// <summary>
/// Counts beats of a given frequency, the first one at once. A beat that comes late does not delay the next, so the number
/// of beats does not depend on the frame rate.
/// </summary>
internal struct Cadence
{
    private double m_next;

    public readonly bool IsDue(float frequency) => frequency > 0 && GameTime.Now >= m_next;

    public void Beat(float frequency) =>
        m_next = (m_next > 0 && GameTime.Now - m_next <= GameTime.Delta ? m_next : GameTime.Now) + 1 / frequency;
}
