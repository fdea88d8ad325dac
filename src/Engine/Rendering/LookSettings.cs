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

/// <summary>What is far away: stars, nebulae and a planet in the object's direction.</summary>
public sealed class SkyView : LookPart
{
    public Surroundings Surroundings { get; set; } = Surroundings.Deck;
    /// <summary>Over stars; with air, the colour overhead, while the fog's is that of the horizon.</summary>
    public Color Tint { get; set; } = Color.White;
    public float Stars { get; set; } = 1;
    /// <summary>Mist between the stars; with air, veils across the sky.</summary>
    public float Nebula { get; set; } = 1;
    public PlanetKind Planet { get; set; }
    /// <summary>Half the angle that the planet fills, in degrees; 0 is no planet.</summary>
    public float PlanetAngle { get; set; }
    /// <summary>Degrees: how far under the horizon its middle lies, and to which side.</summary>
    public float PlanetPitch { get; set; }
    public float PlanetYaw { get; set; }
    public float PlanetLight { get; set; } = .62f;
    /// <summary>How small its lands are, and which planet it is.</summary>
    public float PlanetScale { get; set; } = 4.2f;
    public float PlanetSeed { get; set; } = 7.7f;

    protected internal override void Apply(SceneLook look)
    {
        look.Surroundings = Surroundings;
        look.SkyTint = new(Tint.R, Tint.G, Tint.B);
        (look.Stars, look.Nebula) = (Stars, Nebula);
        if (PlanetAngle <= 0)
            return;
        // Any size serves: at this distance only the angle counts.
        const float radius = 60;
        look.PlanetRadius = radius;
        look.PlanetLook = PlanetLook.Of(Planet);
        look.Planet = Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(PlanetPitch, PlanetYaw, 0)) * (radius / MathF.Sin(PlanetAngle * MathF.PI / 180));
        (look.PlanetLight, look.PlanetScale, look.PlanetSeed) = (PlanetLight, PlanetScale, PlanetSeed);
    }
}

/// <summary>How a scene's light becomes a picture, and the light that comes from everywhere.</summary>
public sealed class PictureSettings : LookPart
{
    public Color AmbientUp { get; set; } = new(.1f, .12f, .15f);
    public Color AmbientDown { get; set; } = new(.035f, .03f, .026f);
    public float CeilingHeight { get; set; } = 7;
    public float FloorMirror { get; set; } = .8f;
    public float Exposure { get; set; } = 1;
    public float Bloom { get; set; } = .08f;
    public float Vignette { get; set; } = .25f;
    public float Saturation { get; set; } = 1;
    public Color Tint { get; set; } = Color.White;
    public float Occlusion { get; set; } = 1;

    protected internal override void Apply(SceneLook look)
    {
        look.AmbientUp = new(AmbientUp.R, AmbientUp.G, AmbientUp.B);
        look.AmbientDown = new(AmbientDown.R, AmbientDown.G, AmbientDown.B);
        look.Tint = new(Tint.R, Tint.G, Tint.B);
        (look.CeilingHeight, look.FloorMirror, look.Exposure) = (CeilingHeight, FloorMirror, Exposure);
        (look.Bloom, look.Vignette, look.Saturation, look.Occlusion) = (Bloom, Vignette, Saturation, Occlusion);
    }
}

/// <summary>While it is on, the picture turns to the browns of an old photograph.</summary>
public sealed class SepiaFilter : LookPart
{
    private const float Seconds = 1.2f;
    private double _since;

    protected override void OnEnable()
    {
        base.OnEnable();
        _since = GameTime.RealNow;
    }

    protected internal override void Apply(SceneLook look)
    {
        float share = MathF.Min(1, (float)(GameTime.RealNow - _since) / Seconds);
        look.Saturation = float.Lerp(look.Saturation, .12f, share);
        look.Tint = Vector3.Lerp(look.Tint, new(1.08f, .9f, .7f), share);
        look.Vignette = float.Lerp(look.Vignette, .6f, share);
    }
}
