namespace OVMod.Entity;

/// <summary>Makes a unit one of the stage's own.</summary>
public partial class NpcBooster : Component
{
    public enum Type
    {
        Melee = 0,
        Range = 1,
        PhaseBoss = 2,
        StageBoss = 3,
        _Max = 4,
    }
}
