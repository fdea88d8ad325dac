namespace OVMod.Engine.Rendering;

/// <summary>The kind of surroundings that surfaces reflect.</summary>
public enum Surroundings { Hall, Deck, Space, Air }

/// <summary>
/// Light, fog and finish of a scene. A light of 1 shows paint in its own colour. Usual are a warm key light of 3 to 5 from
/// the side, a cool rim light from behind and hardly any ambient light. Directions point towards the light.
/// </summary>
public sealed class SceneLook
{
    public Surroundings Surroundings;

    // The key light: the only one that throws shadows.
    public Vector3 KeyDirection, KeyColour;
    /// <summary>If <see cref="KeyCone"/> is above 0, the key light is a lamp that stands here.</summary>
    public Vector3 KeyPosition;
    /// <summary>Cosines of the outer and inner half angle of the key lamp's cone.</summary>
    public Vector2 KeyCone;
    /// <summary>
    /// Limits the key light to three pools, so that walls recede behind what stands in them: distance between the pools,
    /// their radius, their soft edge, and the light in between.
    /// </summary>
    public Vector4 KeyPools;
    /// <summary>The middle and half size of what gets shadows; size 0 leaves both to the camera.</summary>
    public Vector3 ShadowCentre;
    public float ShadowSize, ShadowSoftness;

    public Vector3 RimDirection, RimColour, FillDirection, FillColour;
    public Vector3 AmbientUp, AmbientDown;
    /// <summary>The height of the ceiling lamps that surfaces reflect.</summary>
    public float CeilingHeight;

    public Vector3 FogColour;
    /// <summary>Density per metre, and how fast it decreases upwards.</summary>
    public float FogDensity, FogFall;
    /// <summary>If the end is above 0, the fog increases evenly between these distances instead.</summary>
    public float FogStart, FogEnd;
    /// <summary>Strength of the light shafts under the key lamp.</summary>
    public float Shafts;

    /// <summary>How much the floor at height 0 mirrors what stands on it.</summary>
    public float FloorMirror;

    public Vector3 SkyTint;
    /// <summary>Brightness of stars and of nebulae.</summary>
    public float Stars, Nebula;
    /// <summary>The vector from the viewer to the planet's middle, and the planet's radius; a radius of 0 means that there is no planet.</summary>
    public Vector3 Planet;
    public float PlanetRadius;
    /// <summary>The planet's brightness, how small its lands are, and a seed for their shapes.</summary>
    public float PlanetLight, PlanetScale, PlanetSeed;

    public bool WideBloom;
    public float Exposure, Bloom, Vignette, Saturation;
    public Vector3 Tint;
    /// <summary>How much corners and gaps are darkened, which is done only at high graphics quality.</summary>
    public float Occlusion;

    public PlanetLook PlanetLook = PlanetLook.Of(PlanetKind.Meadow);

    public SceneLook() => Reset();

    /// <summary>Applies a part. Of one that takes over gradually, colours, brightness and directions come by its share, and the rest at once.</summary>
    internal void Take(LookPart part)
    {
        if (part.Share >= 1)
        {
            part.Apply(this);
            return;
        }
        var old = (SceneLook)MemberwiseClone();
        part.Apply(this);
        var share = part.Share;
        KeyDirection = Turn(old.KeyDirection, KeyDirection);
        RimDirection = Turn(old.RimDirection, RimDirection);
        FillDirection = Turn(old.FillDirection, FillDirection);
        KeyColour = Vector3.Lerp(old.KeyColour, KeyColour, share);
        RimColour = Vector3.Lerp(old.RimColour, RimColour, share);
        FillColour = Vector3.Lerp(old.FillColour, FillColour, share);
        AmbientUp = Vector3.Lerp(old.AmbientUp, AmbientUp, share);
        AmbientDown = Vector3.Lerp(old.AmbientDown, AmbientDown, share);
        FogColour = Vector3.Lerp(old.FogColour, FogColour, share);
        SkyTint = Vector3.Lerp(old.SkyTint, SkyTint, share);
        FogDensity = float.Lerp(old.FogDensity, FogDensity, share);
        FloorMirror = float.Lerp(old.FloorMirror, FloorMirror, share);
        ShadowSoftness = float.Lerp(old.ShadowSoftness, ShadowSoftness, share);
        Stars = float.Lerp(old.Stars, Stars, share);
        Nebula = float.Lerp(old.Nebula, Nebula, share);
        PlanetLight = float.Lerp(old.PlanetLight, PlanetLight, share);

        Vector3 Turn(Vector3 from, Vector3 to) => Vector3.Normalize(Vector3.Lerp(from, to, share));
    }

    /// <summary>Resets to a neutral studio light for an object at the origin.</summary>
    public void Reset()
    {
        Surroundings = Surroundings.Hall;
        KeyDirection = Vector3.Normalize(new(-.55f, .75f, -.62f));
        KeyColour = new(3, 2.55f, 2);
        KeyPosition = default;
        KeyCone = default;
        KeyPools = default;
        ShadowCentre = default;
        ShadowSize = 0;
        ShadowSoftness = 1;
        RimDirection = Vector3.Normalize(new(.7f, .45f, .75f));
        RimColour = new(.75f, 1.3f, 2);
        FillDirection = Vector3.Normalize(new(.8f, .2f, -.6f));
        FillColour = new(.1f, .14f, .2f);
        AmbientUp = new(.1f, .12f, .15f);
        AmbientDown = new(.035f, .03f, .026f);
        CeilingHeight = 7;
        FogColour = new(.035f, .055f, .08f);
        FogDensity = 0;
        FogFall = 0;
        FogStart = FogEnd = 0;
        Shafts = 0;
        FloorMirror = .8f;
        SkyTint = Vector3.One;
        Stars = 1;
        Nebula = 1;
        Planet = default;
        PlanetRadius = 0;
        PlanetLight = .6f;
        PlanetScale = 4.2f;
        PlanetSeed = 7.7f;
        PlanetLook = PlanetLook.Of(PlanetKind.Meadow);
        Exposure = 1;
        Bloom = .08f;
        WideBloom = false;
        Vignette = .25f;
        Saturation = 1;
        Tint = Vector3.One;
        Occlusion = 1;
    }
}
