/*
 * Listens to the wake, sleep and death callbacks of the actor on the parent node and shows or
 * hides the ring sprite from them. Each update then picks the colour again from the distance to
 * the target.
 */
using OVMod.Engine.Rendering;

namespace OVMod.Entity;

/// <summary>Shows the unit's range of sight as a ring on the floor. The ring changes colour when the target is inside.</summary>
public sealed class VisibilityDisplayer : Component
{
    public SpriteView? m_mesh;
    public Color m_normalColor = Color.White;
    public Color m_activeColor = new(1, 0, 0);

    private Actor? m_actor;

    protected override void OnCreate()
    {
        m_actor = Node.Parent?.Get<Actor>();
        if (m_mesh.Alive())
            m_mesh.Enabled = false;
        if (m_actor is null)
            return;
        m_actor.OnWakeupCallback += Show;
        m_actor.OnSleepCallback += Hide;
        m_actor.OnDeathCallback += Hide;
    }

    private void Show(Actor actor)
    {
        if (!m_mesh.Alive())
            return;
        m_mesh.Enabled = true;
        m_mesh.Size = actor.m_visibility;
        // Picks the colour at once, since the ring may still have the one from before it was
        // hidden.
        OnUpdate();
    }

    private void Hide(Actor actor)
    {
        if (m_mesh.Alive())
            m_mesh.Enabled = false;
    }

    protected override void OnUpdate()
    {
        if (!m_actor.Alive() || !m_mesh.Alive())
            return;
        // A target exactly at the range counts as inside.
        var sees = m_actor.Target is { } target && Vector3.Distance(Node.WorldPosition, target.Node.WorldPosition) <= m_actor.m_visibility;
        m_mesh.Colour = sees ? m_activeColor : m_normalColor;
    }
}
