namespace OVMod.Entity.Group;

/// <summary>An ambush that appears when somebody walks into its volume.</summary>
public sealed class Trigger : ActorGroup, ITriggerListener
{
    /// <summary>The radius of the volume for a group that has none of its own.</summary>
    private const float Reach = 5;

    public int m_checkLayerMask;

    private bool m_triggered;

    /// <summary>The centre of the volume; null once the ambush has been triggered.</summary>
    public Vector3? WaitingPlace => m_triggered ? null : Get<Collider>()?.WorldCenter;

    public override void Initialize()
    {
        base.Initialize();
        if (Get<Collider>() is not null)
            return;
        // The centre is the middle of the units' places, which come from the layout.
        var middle = Vector3.Zero;
        foreach (var unit in Members)
            middle += unit.Node.WorldPosition / Members.Count;
        Node.Add(new SphereCollider { IsTrigger = true, Radius = Reach, Center = middle - Node.WorldPosition });
        Node.SetLayer(Layers.Index("Trigger"), below: false);
    }

    public override void ReadyToStart() { }

    public override void Cancel() => m_triggered = true;

    public void TriggerEntered(Collider own, Collider other)
    {
        if (m_triggered || (m_checkLayerMask & 1 << other.Node.Layer) == 0)
            return;
        m_triggered = m_spawning = true;
        Release([.. Members]);
    }
}
