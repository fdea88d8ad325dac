using OVMod.Engine.Rendering;
using OVMod.Entity;

/// <summary>Colours a shot or a blade's trail by the side that it belongs to, so that the player can tell them apart.</summary>
public sealed class OVSideLight : Component
{
    public Color m_friend = new(0.35f, 1.3f, 2), m_foe = new(2.1f, 0.95f, 0.3f);

    private static readonly int s_player = Layers.Index("Player");

    private readonly List<Drawable> m_views = [];
    private bool? m_isFriend;

    protected override void OnCreate() => Node.GetAllBelow(m_views, true);

    /// <summary>Takes the side of the unit above it. A shot gets its side from its shooter instead.</summary>
    protected override void OnStart()
    {
        if (Node.GetAbove<Actor>() is { } owner)
            Show(owner);
    }

    public void Show(Actor? generator)
    {
        var isFriend = generator?.Node.Layer == s_player;
        if (m_isFriend == isFriend)
            return;
        m_isFriend = isFriend;
        foreach (var view in m_views)
            if (view is not ModelView and not ParticleView)
                OVSurface.SetColor(view, isFriend ? m_friend : m_foe);
    }
}
