namespace OVMod.Entity;

/// <summary>Something that a unit can do in a battle.</summary>
public abstract partial class Action : Component
{
    public string m_name = "";

    /// <summary>The farthest distance at which it may be chosen; 0 for any.</summary>
    public float m_maxRange = 2;
}
