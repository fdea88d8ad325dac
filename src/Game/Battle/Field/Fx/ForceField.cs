using OVMod.Engine.Templates;

namespace OVMod.Fx;

/// <summary>A force field that shows an effect where it was hit.</summary>
public sealed class ForceField : Component
{
    /// <summary>The effect, which faces outwards.</summary>
    public NodeTemplate? m_hitPrefab;

    /// <summary>Shows the effect at a place; the strength scales its size.</summary>
    public void OnHit(Vector3 place, float strength)
    {
        var outwards = place - Node.WorldPosition;
        var turn = outwards.LengthSquared() > 1e-8f ? Angles.Looking(outwards, Vector3.UnitY) : Quaternion.Identity;
        if (OVPoolManager.Spawn(m_hitPrefab, place, turn) is { } effect)
            effect.Scale = new Vector3(strength);
    }
}
