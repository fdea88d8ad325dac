using System.Text;

public static class ExtensionMethods
{
    public static void Clear(this StringBuilder builder) => builder.Length = 0;

    /// <summary>True when no coordinate differs by more than <paramref name="Epsilon"/>.</summary>
    public static bool EqualsEpsilon(this Vector3 a, Vector3 b, float Epsilon) => Vector3.LessThanOrEqualAll(Vector3.Abs(a - b), new Vector3(Epsilon));
}
