namespace OVMod;

public static class MathUtils
{
    public const float FloatMaxValue = 9000;
    public const float FloatMinValue = -9000;

    /// <summary>True for 0 and for values too small to be told from it.</summary>
    public static bool IsZeroFloat(float value) =>
        Math.Abs(value) < Math.Max(0.000001f * Math.Abs(value), 8 * float.Epsilon);
}
