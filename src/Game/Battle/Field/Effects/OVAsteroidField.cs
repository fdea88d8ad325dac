/*
 * Fills a ball around the field's object with rocks and keeps their number up. Each rock turns and
 * drifts by itself, while the field holds the list, checks distances in every update and moves,
 * removes or replaces rocks. Disabling the field hides the rocks but keeps them in the list for
 * the next time it is enabled.
 */
using OVMod.Engine.Templates;
using OVMod.UI;

/// <summary>A rock that turns and drifts.</summary>
public sealed class OVAsteroid : Component
{
    /// <summary>In degrees and metres a second.</summary>
    public float m_rotationSpeed, m_driftSpeed;
    public Vector3 m_rotationalAxis = Vector3.UnitY, m_driftAxis = Vector3.UnitY;

    protected override void OnUpdate()
    {
        // At 90 degrees a second and a step of 0.02 seconds, a unit axis gives 1.8 degrees.
        // Normalizing stops rounding errors from adding up over many products.
        Node.Rotation = Quaternion.Normalize(Node.Rotation * Angles.FromEuler(m_rotationalAxis * (m_rotationSpeed * GameTime.Delta)));
        Node.WorldPosition += m_driftAxis * (m_driftSpeed * GameTime.Delta);
    }
}

/// <summary>Keeps a number of rocks around its object. A rock that drifts out of range comes back in at another place.</summary>
public sealed class OVAsteroidField : Component
{
    public NodeTemplate[] m_asteroidPrefabs = [];
    public float m_range = 20000;
    public int m_maxAsteroids;
    public bool m_respawnDestroyedAsteroids = true, m_respawnIfOutOfRange = true;
    /// <summary>How far from the centre a rock comes back in, as a share of the range.</summary>
    public float m_distanceSpawn = 0.95f;
    public float m_minAsteroidScale = 0.1f, m_maxAsteroidScale = 1;
    public float m_minAsteroidRotationSpeed, m_maxAsteroidRotationSpeed = 1;
    public float m_minAsteroidDriftSpeed, m_maxAsteroidDriftSpeed = 1;

    private readonly List<OVAsteroid> m_asteroidList = [];

    public void SpawnAsteroids(bool atSpawnDistance)
    {
        // The test for templates also ends the loop when there are none to choose from; otherwise
        // it would index an empty array.
        while (m_asteroidList.Count < m_maxAsteroids && m_asteroidPrefabs.Length > 0)
        {
            var node = m_asteroidPrefabs[GameRandom.Range(0, m_asteroidPrefabs.Length)].Instantiate(Node);
            var rock = node.GetOrAdd<OVAsteroid>();
            node.Name = "ELEMENT";
            rock.m_rotationSpeed = GameRandom.Range(m_minAsteroidRotationSpeed, m_maxAsteroidRotationSpeed);
            // The axis is not normalized, so its length also scales the turning speed. The drift
            // takes the field's forward direction now and does not follow later turns of the
            // field.
            rock.m_rotationalAxis = new Vector3(GameRandom.Value, GameRandom.Value, GameRandom.Value);
            (rock.m_driftSpeed, rock.m_driftAxis) = (GameRandom.Range(m_minAsteroidDriftSpeed, m_maxAsteroidDriftSpeed), Node.Forward);
            // The first filling spreads over the whole ball; later rocks start on its outer shell.
            Place(node, atSpawnDistance ? GameRandom.OnUnitSphere : GameRandom.InsideUnitSphere);
            m_asteroidList.Add(rock);
        }
    }

    protected override void OnEnable()
    {
        Show(true);
        SpawnAsteroids(false);
    }

    protected override void OnDisable() => Show(false);

    protected override void OnUpdate()
    {
        // Runs backwards because RemoveAt moves the later entries down.
        for (var i = m_asteroidList.Count - 1; i >= 0; i--)
        {
            var rock = m_asteroidList[i].OrNull()?.Node;
            if (rock is not null && Vector3.Distance(rock.WorldPosition, Node.WorldPosition) <= m_range)
                continue;
            // A rock destroyed elsewhere only loses its entry. One out of range is moved if
            // allowed, else destroyed; the gap is then filled below in the same update if
            // destroyed rocks are to be replaced.
            if (rock is not null && m_respawnIfOutOfRange)
                Place(rock, GameRandom.OnUnitSphere);
            else
            {
                rock?.Destroy();
                m_asteroidList.RemoveAt(i);
            }
        }
        if (m_respawnDestroyedAsteroids)
            SpawnAsteroids(true);
    }

    private void Place(Node rock, Vector3 way)
    {
        // With the default values the shell lies at 20000 * 0.95 = 19000, inside the range. A
        // share above 1 would put rocks out of range again at once.
        rock.WorldPosition = Node.WorldPosition + way * (m_range * m_distanceSpawn);
        rock.Scale = new Vector3(GameRandom.Range(m_minAsteroidScale, m_maxAsteroidScale));
        rock.WorldRotation = Angles.FromEuler(GameRandom.Range(0, 360), GameRandom.Range(0, 360), GameRandom.Range(0, 360));
        rock.Jump();
    }

    private void Show(bool isSeen)
    {
        foreach (var rock in m_asteroidList)
            rock.Reveal(isSeen);
    }
}
