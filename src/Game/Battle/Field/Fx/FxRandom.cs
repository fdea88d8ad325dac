namespace OVMod.Fx;

/// <summary>Random numbers for what is only seen. Those of the battle must not depend on visual effects.</summary>
public static class FxRandom
{
    private static uint s_state = 1;

    /// <summary>From 0 to 1.</summary>
    public static float Value => ((s_state = s_state * 1664525 + 1013904223) >> 8) / (float)(1 << 24);

    public static float Range(float least, float most) => least + (most - least) * Value;
}
