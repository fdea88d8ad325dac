namespace OVMod.Engine.Rendering;

/// <summary>Fog: by thickness, or evenly between two distances.</summary>
public sealed class FogSettings : LookPart
{
    /// <summary>The fog that counts now: the one that was switched on last.</summary>
    public static FogSettings? Current => Drawables.Latest<FogSettings>();

    public bool On { get; set; } = true;

    public Color Colour { get; set; } = new(.035f, .055f, .08f);
    public float Density { get; set; } = .045f;
    /// <summary>How fast it thins out upwards.</summary>
    public float Fall { get; set; }
    public float Start { get; set; }
    public float End { get; set; }

    protected internal override void Apply(SceneLook look)
    {
        look.FogColour = new(Colour.R, Colour.G, Colour.B);
        (look.FogDensity, look.FogFall, look.FogStart, look.FogEnd) = On ? (Density, Fall, Start, End) : default;
    }
}
