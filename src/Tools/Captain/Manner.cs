namespace OVMod.Tools.Captain;

/// <summary>How the playing captain plays. Each manner differs from the usual one in what it names.</summary>
public enum Manner
{
    /// <summary>Visits all modes and shops, earns on earlier stages after a defeat, and revives units from the second try on.</summary>
    Usual,

    /// <summary>Only goes on to the next stage or tries again, with revivals, and after a defeat does what the result advises.</summary>
    Onward,

    /// <summary>Never revives a unit.</summary>
    Unrevived,

    /// <summary>Revives units from the first try on.</summary>
    Revived,

    /// <summary>Fights by hand, without dodging.</summary>
    ByHand,

    /// <summary>Fights by hand with one held key: no techniques, no dodging, and another unit only at the HUD's advice or when one is badly hurt.</summary>
    Held,

    /// <summary>Fights by hand with one held key and nothing else: the leader alone wins or falls.</summary>
    OneKey,

    /// <summary>Fights by hand, gets out of announced blows, saves techniques for crowds and strong foes, and changes units early.</summary>
    Dodging,

    /// <summary>Fights on automatic control, and only steers it out of announced blows, rather late and on foot.</summary>
    Stepping,

    /// <summary>Lets another machine lead in each new world.</summary>
    NewLeaders,

    /// <summary>Lets a machine of a low level lead from the first world of the last difficulty on.</summary>
    Recruit,

    /// <summary>Spends all crystals on the wheels.</summary>
    Wheel,
}
