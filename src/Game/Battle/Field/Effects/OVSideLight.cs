using OVMod.Engine.Rendering;
using OVMod.Entity;

/// <summary>Colours a shot or the sweep of a blade after the side that it comes from, so that a fight can be read.</summary>
public sealed class OVSideLight : Component
{
    public Color m_friend = new(0.35f, 1.3f, 2), m_foe = new(2.1f, 0.95f, 0.3f);

    private static readonly int s_player = Layers.Index("Player");

    private readonly List<Drawable> m_views = [];
    private bool? m_isFriend;

    protected override void OnCreate() => Node.GetAllBelow(m_views, true);

    /// <summary>Finds its side from the unit that carries it; a shot is given its side by its shooter.</summary>
    protected override void OnStart()
    {
        if (Node.GetAbove<Actor>() is { } owner)
            Show(owner);
    }

    public void Show(Actor? generator)
    {
        var isFriend = generator.Alive() && generator.Node.Layer == s_player;
        if (m_isFriend == isFriend)
            return;
        m_isFriend = isFriend;
        foreach (var view in m_views)
            if (view is not ModelView and not ParticleView)
                OVSurface.SetColor(view, isFriend ? m_friend : m_foe);
    }
}
