using OVMod.Engine;
using OVMod.Entity;
using OVMod.Entity.Helper;

/// <summary>An attack on its way: a shot, a beam, an explosion.</summary>
public abstract partial class OVDamager : Component
{
    public Hit m_hitInfo = new();

    /// <summary>It goes along with the muzzle that it left.</summary>
    public bool m_isAttach;

    /// <summary>How far it flies, for those that fly.</summary>
    public virtual float MaxRange { set { } }

    public OVMod.Data.Buff? Buff
    {
        get => m_hitInfo.Buff;
        set => m_hitInfo.Buff = value;
    }

    public void Init(Actor? generator, float powerIncrease, bool isTechnique)
    {
        m_hitInfo.Generator = generator;
        m_hitInfo.PowerIncrease = powerIncrease;
        m_hitInfo.IsTechnique = isTechnique;
    }

    /// <summary>Aims, and returns where it points then.</summary>
    public virtual Quaternion SetTarget(Vector3 position) => NotBuilt.Yet(Node.WorldRotation);

    public void SpawnMuzzle() => NotBuilt.Yet();
}
