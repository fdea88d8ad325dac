namespace OVMod.Engine;

/// <summary>What a routine waits for. Yield one of these; <c>default</c> waits for the next frame.</summary>
public readonly struct Wait
{
    internal enum Kind : byte { Frame, Seconds, RealSeconds, EndOfFrame, Routine, Until }

    internal readonly Kind What;
    internal readonly float Length;
    internal readonly object? For_;

    private Wait(Kind what, float length = 0, object? waited = null)
    {
        What = what;
        Length = length;
        For_ = waited;
    }

    public static Wait Frame => default;

    /// <summary>After update, tweens and late update of this frame.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    /// <summary>Scaled seconds; 0 waits for the next tick.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);

    /// <summary>Real seconds, also while the game is paused.</summary>
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds);

    public static Wait For(Routine routine) => new(Kind.Routine, 0, routine);

    /// <summary>Waits until the condition holds; it is checked once a tick.</summary>
    public static Wait Until(Func<bool> holds) => new(Kind.Until, 0, holds);
}
