namespace OVMod.Engine.Rendering;

/// <summary>What is far away: stars, nebulae and a planet in the object's direction.</summary>
public sealed class SkyView : LookPart
{
    public Surroundings Surroundings { get; set; } = Surroundings.Deck;
    /// <summary>
    /// Colours the stars. With <see cref="Surroundings.Air"/> it is the colour of the sky overhead; the fog has that of the
    /// horizon.
    /// </summary>
    public Color Tint { get; set; } = Color.White;
    public float Stars { get; set; } = 1;
    /// <summary>Brightness of the nebulae; with <see cref="Surroundings.Air"/>, of thin clouds.</summary>
    public float Nebula { get; set; } = 1;
    public PlanetKind Planet { get; set; }
    /// <summary>Half the angle that the planet fills, in degrees; 0 is no planet.</summary>
    public float PlanetAngle { get; set; }
    /// <summary>Where the planet's middle lies, in degrees: PlanetPitch below the horizon, PlanetYaw to the right.</summary>
    public float PlanetPitch { get; set; }
    public float PlanetYaw { get; set; }
    public float PlanetLight { get; set; } = .62f;
    /// <summary>How small its lands are, and a seed for their shapes.</summary>
    public float PlanetScale { get; set; } = 4.2f;
    public float PlanetSeed { get; set; } = 7.7f;

    protected internal override void Apply(SceneLook look)
    {
        look.Surroundings = Surroundings;
        look.SkyTint = new(Tint.R, Tint.G, Tint.B);
        (look.Stars, look.Nebula) = (Stars, Nebula);
        if (PlanetAngle <= 0)
            return;
        // Any radius will do, since only the visible angle matters.
        const float radius = 60;
        look.PlanetRadius = radius;
        look.PlanetLook = PlanetLook.Of(Planet);
        look.Planet = Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(PlanetPitch, PlanetYaw, 0)) * (radius / MathF.Sin(PlanetAngle * MathF.PI / 180));
        (look.PlanetLight, look.PlanetScale, look.PlanetSeed) = (PlanetLight, PlanetScale, PlanetSeed);
    }
}
