using OVMod.Engine;
using OVMod.Engine.Templates;
using OVMod.Entity;

/// <summary>Where a unit is hit, and what is seen and heard there.</summary>
public partial class OVHitHelper : Component
{
    /// <summary>The object's own place without one.</summary>
    public Node? m_hitTransform;

    public Node HitTransform => m_hitTransform.OrNull() ?? Node;

    public Vector3 HitPosition => HitTransform.WorldPosition;

    public void OnHit(Entity entity, NodeTemplate? hitEffect) => NotBuilt.Yet();

    public void OnDeath(Entity entity) => NotBuilt.Yet();
}
