using System.Globalization;

namespace OVMod.Data;

public sealed class ColorTable
{
    public static Vector4 HexToColor(string hex)
    {
        var color = Vector4.One;
        for (var i = 0; i < 4 && i * 2 + 2 <= hex.Length; i++)
            color[i] = byte.Parse(hex.AsSpan(i * 2, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
        return color;
    }
}
