using OVMod.Engine.Rendering;

/// <summary>Changes the colour and pattern of an object, whatever kind of picture it has.</summary>
internal static class OVSurface
{
    public static void SetColor(Drawable? renderer, Color color)
    {
        switch (renderer)
        {
            case ModelView view:
                view.Tint = color;
                view.Presence = color.A;
                break;
            case SpriteView view:
                view.Colour = color;
                break;
            case LineView view:
                view.Colour = color;
                break;
            case TrailView view:
                view.Colour = color;
                break;
            case ParticleView view:
                view.Colour = color;
                break;
            case SweepView view:
                view.Colour = color;
                break;
            case PulseView view:
                view.Colour = color;
                break;
            case EffectView view:
                view.Colour = color;
                break;
        }
    }

    public static Color GetColor(Drawable? renderer) => renderer switch
    {
        ModelView view => view.Tint,
        SpriteView view => view.Colour,
        LineView view => view.Colour,
        TrailView view => view.Colour,
        ParticleView view => view.Colour,
        EffectView view => view.Colour,
        _ => Color.White,
    };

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
