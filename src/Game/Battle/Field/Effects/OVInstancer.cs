using OVMod.Engine;
using OVMod.Entity.Equip;

/// <summary>Effects by name, for a unit's clips.</summary>
public partial class OVInstancer : Component
{
    /// <summary>False when it knows no such effect.</summary>
    public bool Instance(string name, MountHelper? mountHelper) => NotBuilt.Yet(false);
}
