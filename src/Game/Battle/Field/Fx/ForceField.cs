using OVMod.Engine.Templates;

namespace OVMod.Fx;

/// <summary>A shield of pure force. It shows where it was struck.</summary>
public sealed class ForceField : Component
{
    /// <summary>The effect at the place, facing outwards.</summary>
    public NodeTemplate? m_hitPrefab;

    /// <summary>A strength of 1 shows the effect in its own size.</summary>
    public void OnHit(Vector3 place, float strength)
    {
        var outwards = place - Node.WorldPosition;
        var turn = outwards.LengthSquared() > 1e-8f ? Angles.Looking(outwards, Vector3.UnitY) : Quaternion.Identity;
        if (OVPoolManager.Spawn(m_hitPrefab, place, turn) is { } effect)
            effect.Scale = new Vector3(strength);
    }
}
