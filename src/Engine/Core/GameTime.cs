namespace OVMod.Engine;

/// <summary>The clocks of the game. Only <see cref="Loop"/> moves them, so a headless run can set its own pace.</summary>
public static class GameTime
{
    public const float PhysicsStep = 0.02f;

    /// <summary>The longest step of scaled time. After a long load, fades and launches therefore go on where they were.</summary>
    public const float LongestStep = 0.1f;

    /// <summary>Scaled seconds since the last tick.</summary>
    public static float Delta { get; internal set; }

    /// <summary>Real seconds since the last tick, whatever the time scale.</summary>
    public static float RealDelta { get; internal set; }

    /// <summary>Scaled seconds since the start.</summary>
    public static double Now { get; internal set; }

    /// <summary>Real seconds since the start; goes on in a pause.</summary>
    public static double RealNow { get; internal set; }

    /// <summary>0 pauses the game, 1 is normal.</summary>
    public static float Scale
    {
        get;
        set => field = float.IsFinite(value) ? Math.Clamp(value, 0, 100) : 1;
    } = 1;

    /// <summary>Ticks since the start.</summary>
    public static int Tick { get; internal set; } = 1;

    internal static void Advance(float seconds)
    {
        if (!float.IsFinite(seconds) || seconds < 0)
            seconds = 0;
        RealDelta = seconds;
        Delta = Math.Min(seconds, LongestStep) * Scale;
        Now += Delta;
        RealNow += seconds;
        Tick++;
    }

    internal static void Reset()
    {
        Delta = RealDelta = 0;
        Now = RealNow = 0;
        Scale = 1;
    }
}
