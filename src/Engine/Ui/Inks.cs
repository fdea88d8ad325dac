namespace OVMod.Engine.Ui;

/// <summary>Replaces plain colours in texts, such as pure red, by the shades that suit the game's look.</summary>
public static class Inks
{
    private static readonly Dictionary<uint, Color> s_shades = [];

    public static void Set(string plain, string shade) => s_shades[Color.Parse(plain).Packed] = Color.Parse(shade);

    internal static Color Of(Color color) => s_shades.TryGetValue(color.WithAlpha(1).Packed, out var shade) ? shade.WithAlpha(color.A) : color;

    internal static void Clear() => s_shades.Clear();
}
