using OVMod.StateMachine;

namespace OVMod.Entity.ShipComponent;

/// <summary>A module of a battleship: waits, works for a while, waits again.</summary>
public abstract partial class Module : Machine
{
    public abstract ESHIP_MODULE_CATEGORY Category { get; }

    public bool IsActivated => NotBuilt.Yet(false);

    /// <summary>Where what it sends out comes from.</summary>
    public virtual void UpdateSpawnPoints(Node[] points) => NotBuilt.Yet();

    /// <summary>Works for so many seconds, after a delay, against the targets.</summary>
    public virtual void Activate(float activateDuration, float delay, Entity[] targetArray) => NotBuilt.Yet();

    public virtual void Inactivate() => NotBuilt.Yet();
}

public partial class WeaponModule : Module
{
    /// <summary>Tells where on the ship it sits.</summary>
    public ESHIP_W_MODULE_TYPE m_type;

    public override ESHIP_MODULE_CATEGORY Category => ESHIP_MODULE_CATEGORY.SHIP_MODULE_WEAPON;
}
