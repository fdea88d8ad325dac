using OVMod.Engine.Rendering;

/// <summary>Changes the colour and pattern of an object, whatever kind of picture it has.</summary>
internal static class OVSurface
{
    public static void SetColor(Drawable? renderer, Color color) => (renderer as ColouredView)?.Colour = color;

    public static Color GetColor(Drawable? renderer) => (renderer as ColouredView)?.Colour ?? Color.White;

    /// <summary>Shifts the pattern of a line or of a model.</summary>
    public static void SetOffset(Drawable? renderer, Vector2 offset)
    {
        if (renderer is LineView line)
            line.Offset = offset.X;
        else if (renderer is ModelView view)
            view.PatternOffset = offset;
    }

    /// <summary>Sets how often the pattern repeats.</summary>
    public static void SetTiling(Drawable? renderer, Vector2 tiling)
    {
        if (renderer is LineView line)
            line.Dashes = tiling.X;
        else if (renderer is ModelView view)
            view.PatternTiling = tiling;
    }
}
