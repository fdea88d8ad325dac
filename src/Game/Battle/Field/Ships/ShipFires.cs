using OVMod.Engine.Templates;

namespace OVMod.Entity.ShipComponent;

/// <summary>Shows a ship's damage: the less life it has, the more of its hit points burn. Repairs put the fires out.</summary>
public sealed class ShipFires : Component
{
    /// <summary>The share of its life that a ship can lose before the first fire.</summary>
    private const float Sound = 0.2f;

    public NodeTemplate? m_firePrefab;

    private readonly List<Node> m_fires = [];
    private Ship? m_ship;

    protected override void OnCreate() => m_ship = Get<Ship>();

    protected override void OnUpdate()
    {
        if (m_firePrefab is null || m_ship is not { MaxLife: > 0 and var most, HitPoints: var points })
            return;
        var burning = (int)MathF.Ceiling((1 - Sound - (float)m_ship.Life / most) / (1 - Sound) * points.Length);
        if (m_fires.Count < Math.Min(burning, points.Length))
            m_fires.Add(m_firePrefab.Instantiate(points[^(m_fires.Count + 1)]));
        for (var i = 0; i < m_fires.Count; i++)
            m_fires[i].SetActive(i < burning);
    }
}
