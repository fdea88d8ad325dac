using OVMod.Engine.Rendering;
using OVMod.Entity;

/// <summary>Lets a unit be seen through whatever hides it, as long as <see cref="Show"/> is called each tick. Then it fades out.</summary>
public sealed class Silhouette : Component
{
    private const float FadeSeconds = 0.25f;

    private readonly List<ModelView> m_views = [];
    private Color m_colour;
    private float m_strength;
    private bool m_isWanted;

    public static void Show(Actor unit, Color colour)
    {
        var silhouette = unit.Node.GetOrAdd<Silhouette>();
        (silhouette.m_colour, silhouette.m_isWanted, silhouette.Enabled) = (colour, true, true);
    }

    protected override void OnLateUpdate()
    {
        var step = GameTime.Delta / FadeSeconds;
        m_strength = Math.Clamp(m_strength + (m_isWanted ? step : -step), 0, 1);
        if (!m_isWanted && m_strength <= 0)
            Enabled = false;
        else
            Paint();
        m_isWanted = false;
    }

    /// <summary>Gathers the models each time, because a unit can change its equipment.</summary>
    private void Paint()
    {
        Clear();
        Node.GetAllBelow(m_views);
        foreach (var view in m_views)
            view.Silhouette = m_colour.WithAlpha(m_colour.A * m_strength);
    }

    protected override void OnDisable()
    {
        Clear();
        m_strength = 0;
    }

    private void Clear()
    {
        foreach (var view in m_views)
            view.Silhouette = Color.Clear;
        m_views.Clear();
    }
}
