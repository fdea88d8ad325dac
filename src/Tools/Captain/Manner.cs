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

    /// <summary>Lets another machine lead in each new world.</summary>
    NewLeaders,

    /// <summary>Lets a machine of a low level lead from the first world of the last difficulty on.</summary>
    Recruit,

    /// <summary>Spends all crystals on the wheels.</summary>
    Wheel,
}
