namespace OVMod.Entity.Group;

/// <summary>Units of a stage that come together and warn each other.</summary>
public partial class ActorGroup : Component
{
    /// <summary>The group has been alerted.</summary>
    public bool IsInvalid { get; set; }

    /// <summary>Gives the target to every member that has none, once.</summary>
    public void SetTarget(Actor? target, Actor? reporter) => NotBuilt.Yet();
}
