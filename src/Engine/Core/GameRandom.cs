namespace OVMod.Engine;

/// <summary>The one shared random source. With the same seed a fight runs the same way again.</summary>
public static class GameRandom
{
    private static Random s_random = new();

    /// <summary>Number of values drawn since the last seeding.</summary>
    public static long Draws { get; private set; }

    public static void Seed(int seed)
    {
        s_random = new Random(seed);
        Draws = 0;
    }

    /// <summary>Seeds, and does so again for each battle: how often the game draws before one depends on how long it loads.</summary>
    public static void SeedBattles(int seed)
    {
        s_battleSeed = seed;
        Seed(seed);
    }
    private static int? s_battleSeed;

    /// <summary>Called as a battle or a part of it begins.</summary>
    public static void BeginBattle()
    {
        if (s_battleSeed is { } seed)
            Seed(seed);
    }

    /// <summary>For tests of formulas: returns the given values first, then random ones again.</summary>
    public static void Script(params float[] values) => s_script = new Queue<float>(values);
    private static Queue<float>? s_script;

    /// <summary>A random number from 0 to 1, both included.</summary>
    public static float Value
    {
        get
        {
            Draws++;
            if (s_script is { Count: > 0 })
                return s_script.Dequeue();
            return s_random.Next(0x1000001) / (float)0x1000000;
        }
    }

    /// <summary>Between the two, both included.</summary>
    public static float Range(float least, float most) => least + (most - least) * Value;

    /// <summary>From least up to, but not including, end. Returns least when the range is empty.</summary>
    public static int Range(int least, int end)
    {
        Draws++;
        if (end <= least)
            return least;
        if (s_script is { Count: > 0 })
            return Math.Min(end - 1, least + (int)(s_script.Dequeue() * (end - (long)least)));
        return s_random.Next(least, end);
    }

    public static Vector3 OnUnitSphere
    {
        get
        {
            float z = Range(-1f, 1f), turn = Range(0f, MathF.Tau), r = MathF.Sqrt(MathF.Max(0, 1 - z * z));
            return new Vector3(r * MathF.Cos(turn), r * MathF.Sin(turn), z);
        }
    }

    public static Vector3 InsideUnitSphere => OnUnitSphere * MathF.Cbrt(Value);
}
