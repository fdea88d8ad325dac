using OVMod.Entity.Group;

namespace OVMod.Field;

/// <summary>Holds the units that a phase has in one difficulty.</summary>
public sealed class DiffFilter : Component
{
    public int m_diffLevel;

    /// <summary>Finds the group of that name or creates it. Returns null when the type is unknown.</summary>
    public ActorGroup? GetGroup(string groupName, string groupType, string groupTarget, int groupLayer, float groupValue)
    {
        foreach (var found in Node.GetAllBelow<ActorGroup>(inactiveToo: true))
            if (string.Equals(found.Node.Name, groupName, StringComparison.OrdinalIgnoreCase))
                return found;
        var group = groupType.ToUpperInvariant() switch
        {
            "ACTORGROUP" => new ActorGroup(),
            "SUPPORTINGUNITGROUP" or "DELAYEDSUPPORTINGUNITGROUP" => new SupportingUnit { m_delay = groupValue },
            "TRIGGERENTERGROUP" => new Entity.Group.Trigger { m_checkLayerMask = groupLayer },
            "HEALTHCHECKERGROUP" => new HealthChecker { m_hpRate = groupValue },
            _ => null,
        };
        if (group is null)
            return null;
        (group as SupportingUnit)?.SetTargetGroup(groupTarget);
        (group as HealthChecker)?.SetTarget(groupTarget);
        new Node(groupName, Node).Add(group);
        return group;
    }
}
