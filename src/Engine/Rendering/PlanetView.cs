namespace OVMod.Engine.Rendering;

public enum PlanetKind { Meadow, Desert, Ice, Storm, Forge, Ocean, Moon, Rust }

/// <summary>
/// The surface of a kind of planet. Water is the level of the sea. Cloud is the share covered by clouds; 0 means no
/// atmosphere, but craters. Fire is the glow in its cracks.
/// </summary>
public sealed record PlanetLook(Vector3 Sea, Vector3 Land, Vector3 Peak, float Water, float Cloud, float Fire)
{
    private static readonly PlanetLook[] s_kinds =
    [
        new(new(.014f, .085f, .135f), new(.050f, .070f, .030f), new(.19f, .135f, .075f), .50f, .5f, 0),
        new(new(.085f, .040f, .020f), new(.19f, .095f, .040f), new(.27f, .165f, .080f), .36f, .12f, 0),
        new(new(.05f, .15f, .24f), new(.22f, .29f, .36f), new(.32f, .37f, .42f), .46f, .36f, 0),
        new(new(.060f, .050f, .090f), new(.10f, .085f, .15f), new(.20f, .17f, .25f), .46f, 1.05f, 0),
        new(new(.020f, .014f, .012f), new(.045f, .034f, .030f), new(.085f, .060f, .050f), .36f, .16f, 1),
        new(new(.010f, .105f, .150f), new(.06f, .10f, .05f), new(.22f, .20f, .13f), .68f, .62f, 0),
        new(new(.036f, .036f, .038f), new(.075f, .074f, .072f), new(.11f, .108f, .104f), .34f, 0, 0),
        new(new(.060f, .016f, .006f), new(.148f, .036f, .011f), new(.205f, .070f, .027f), .34f, 0, 0),
    ];

    public static PlanetLook Of(PlanetKind kind) => s_kinds[(int)kind];
}

/// <summary>A planet of radius 1 times the object's size, turning about its axis and with the object.</summary>
public sealed class PlanetView : Drawable
{
    public PlanetKind Kind { get; set; }
    /// <summary>Varies the shapes of its lands.</summary>
    public float Seed { get; set; } = 7.7f;
    /// <summary>The higher, the smaller its lands.</summary>
    public float Detail { get; set; } = 1.6f;
    public float Light { get; set; } = .8f;
    /// <summary>Rotation in degrees per second.</summary>
    public float Speed { get; set; } = 1.5f;

    protected internal override void Draw(RenderList list)
    {
        var place = Place;
        list.Planets.Add() = new PlanetDraw
        {
            Centre = place.Translation,
            Radius = new Vector3(place.M11, place.M12, place.M13).Length(),
            Look = PlanetLook.Of(Kind),
            Settings = new(Light, Detail, Seed, (float)(list.Time * Speed % 360) * Angles.ToRadians + MathF.Atan2(place.M31, place.M33)),
            Layer = Node.Layer,
        };
    }
}
