using OVMod.Engine.Rendering;
using OVMod.Entity;

/// <summary>Flies straight ahead.</summary>
public class OVProjectile : OVExplosive
{
    /// <summary>The shortest distance between two checks for hits, in metres.</summary>
    private const float LeastStep = 0.1f;

    public float m_distance = 10;
    public float m_speed = 10;
    public float m_accSpeed;

    protected float m_curSpeed;
    protected bool m_validate;

    private readonly List<Drawable> m_views = [];
    private TrailView? m_trailRenderer;
    private float m_trailRendererTime, m_authoredDistance;

    /// <summary>How much farther than the projectile its explosion at the end reaches.</summary>
    private float m_blast;

    /// <summary>The place of the last check for hits.</summary>
    private Vector3 m_checkedPlace;

    public override float MaxRange
    {
        set
        {
            if (m_autoRecalculateLifeTime && value - m_blast > m_distance)
                SetRange(value - m_blast);
        }
    }

    protected void SetRange(float distance)
    {
        m_distance = distance;
        m_lifeTime = distance / m_speed * LifeFactor;
    }

    /// <summary>Multiplies the life time, for projectiles that fly a curve.</summary>
    protected virtual float LifeFactor => 1;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_authoredDistance = m_distance;
        if (m_isSelfDestruct && OVPoolManager.Look(m_subDamagerPrefab)?.Get<OVExplosive>() is { } blast)
            m_blast = Math.Max(0, blast.m_radius - m_radius);
        m_trailRenderer = Node.GetBelow<TrailView>(true);
        m_trailRendererTime = m_trailRenderer?.Time ?? 0;
        if (m_trailRenderer is not null)
            Node.GetAllBelow(m_views, true);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_curSpeed = m_accSpeed != 0 ? 0 : m_speed;
        if (m_trailRenderer.Alive())
            m_trailRenderer.Time = m_trailRendererTime;
        Show(true);
        m_distance = m_authoredDistance;
        if (m_autoRecalculateLifeTime)
            SetRange(m_distance);
        else
            m_lifeTime *= LifeFactor;
        m_validate = true;
        m_checkedPlace = Node.WorldPosition;
    }

    public override Quaternion SetTarget(Vector3 position) => Incline(position);

    protected override void OnUpdate()
    {
        if (!m_validate)
            return;
        UpdateDamager();
        Fly();
    }

    /// <summary>
    /// Also checks the way since the last tick, and stops at the first hit there. Otherwise a fast shot could pass through a
    /// thin wall or past a unit's side, the more easily the fewer ticks a second has.
    /// </summary>
    protected override bool CheckCollision(List<Actor> list)
    {
        var (from, to) = (m_checkedPlace, Node.WorldPosition);
        m_checkedPlace = to;
        var steps = Math.Max(1, (int)MathF.Ceiling(Vector3.Distance(from, to) / Math.Max(m_radius, LeastStep)));
        var isFree = true;
        for (var step = 1; step <= steps; step++)
        {
            var place = step == steps ? to : Vector3.Lerp(from, to, (float)step / steps);
            isFree &= CheckBall(place, m_radius, list);
            if (m_pierce || list.Count == 0 && (isFree || m_ignoreStatic))
                continue;
            if (step < steps)
                Node.WorldPosition = place;
            break;
        }
        return isFree;
    }

    /// <summary>Whatever the tick rate, it reaches the same place.</summary>
    protected override bool FlyOut()
    {
        var flown = (float)(GameTime.Now - m_spawnTime) - GameTime.Delta;
        Node.WorldPosition += Node.Forward * (m_curSpeed * (m_lifeTime - flown));
        return true;
    }

    protected void Fly()
    {
        if (m_curSpeed < m_speed)
            m_curSpeed = Math.Min(m_curSpeed + m_accSpeed * GameTime.Delta, m_speed);
        if (Node.IsActive)
            Node.WorldPosition += Node.Forward * (m_curSpeed * GameTime.Delta);
    }

    /// <summary>Hides a projectile with a trail at once, and returns it to the pool when the trail has faded.</summary>
    public override void SelfDestroy()
    {
        if (!m_trailRenderer.Alive() || m_trailRendererTime <= 0)
        {
            base.SelfDestroy();
            return;
        }
        m_trailRenderer.Time = -1;
        Show(false);
        SelfDestroy(m_trailRendererTime);
    }

    private void Show(bool show)
    {
        foreach (var view in m_views)
            view.Enabled = show;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        m_validate = false;
    }
}

/// <summary>Flies along the floor.</summary>
public class ProjectileGround : OVProjectile
{
    private const float Height = 0.01f;

    protected override void OnEnable()
    {
        base.OnEnable();
        Node.WorldPosition = Node.WorldPosition with { Y = Height };
    }
}

/// <summary>A missile that flies longer than other projectiles. If allowed, it sinks to a unit's height on its way.</summary>
public class Missile : OVProjectile
{
    private const float LeastHeight = 1;

    public bool m_adjustPosition;

    protected override float LifeFactor => 1.35f;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (m_adjustPosition && m_validate && Node.WorldPosition is { Y: > LeastHeight } place)
            Node.WorldPosition = place with { Y = Math.Max(LeastHeight, place.Y - GameTime.Delta) };
    }
}
