/*
 * Opens and closes one door with separate clips, a solid collider that bars the way and a trigger
 * that notices units. Opening frees the way only halfway through the clip, while closing bars it
 * at once. The open flag makes a repeated Open do nothing.
 */
using OVMod.Engine.Motion;
using OVMod.Field;

/// <summary>A door without a switch. An automatic one opens for a player's unit that steps into the trigger on its object.</summary>
public sealed class OVDoor : Component, ITriggerListener
{
    public bool m_automatic, m_openAtStart;
    public Clip? m_openAniClip, m_closeAniClip;

    private Collider? m_collider, m_trigger;
    private bool m_isOpen;

    public void Open()
    {
        if (m_isOpen)
            return;
        m_isOpen = true;
        m_trigger?.Enabled = false; // an enabled trigger would block lines of sight
        // With a clip of 2 seconds the way is free after 1. If no clip can be played, nothing is
        // waited for.
        if (Play(m_openAniClip))
            Delay(m_openAniClip!.Length / 2, Unbar);
        else
            Unbar();
    }

    public void Close()
    {
        m_isOpen = false;
        m_trigger?.Enabled = true;
        // An Unbar still pending from a recent Open would otherwise free the way through the
        // closed door.
        CancelDelay(Unbar);
        Play(m_closeAniClip);
        Passage.Bar(m_collider, true);
    }

    public void TriggerEntered(Collider own, Collider other)
    {
        if (m_automatic && other.Node.Layer == Layers.Index("Player"))
            Open();
    }

    protected override void OnCreate()
    {
        // Both colliders sit on the same object and only IsTrigger tells them apart, so the first
        // of each kind is taken.
        m_collider = Node.Components.OfType<Collider>().FirstOrDefault(static shape => !shape.IsTrigger);
        m_trigger = Node.Components.OfType<Collider>().FirstOrDefault(static shape => shape.IsTrigger);
    }

    protected override void OnStart()
    {
        if (m_openAtStart)
            Open();
    }

    private void Unbar() => Passage.Bar(m_collider, false);

    private bool Play(Clip? clip)
    {
        if (clip is null || Get<ClipAnimation>() is not { } player || player.AddClip(clip) is not { } state)
            return false;
        state.Wrap = WrapMode.Hold;
        return player.Play(clip.Name);
    }
}
