namespace OVMod.Field;

/// <summary>What a player can have to do in a phase.</summary>
public enum StepKind
{
    /// <summary>Nothing, or only to wait for the next enemies.</summary>
    None,
    Fight,

    /// <summary>To return to the thing that he guards.</summary>
    Guard,

    /// <summary>To walk to where an ambush waits.</summary>
    Scout,
    Switch,
    Pad,
    Gate,
}

/// <summary>What the player has to do now, and where.</summary>
public readonly record struct NextStep(StepKind Kind, Vector3 Place);
