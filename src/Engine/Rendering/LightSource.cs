namespace OVMod.Engine.Rendering;

public enum LightKind
{
    /// <summary>The sun, or with a cone a great lamp: the one light with shadows.</summary>
    Key,
    /// <summary>A light from behind that brings out outlines.</summary>
    Rim,
    /// <summary>A weak light opposite the key light.</summary>
    Fill,
    /// <summary>A small lamp that shines all around.</summary>
    Lamp,
}

/// <summary>A light. Key, rim and fill shine along the object's z axis; a lamp shines all around.</summary>
public sealed class LightSource : LookPart
{
    public LightKind Kind { get; set; } = LightKind.Lamp;
    public Color Colour { get; set; } = Color.White;
    /// <summary>Multiplies the colour; 3 to 5 for a key light.</summary>
    public float Strength { get; set; } = 1;
    /// <summary>How far a lamp reaches.</summary>
    public float Radius { get; set; } = 3;
    /// <summary>Key: half angle of the cone in degrees; 0 is a sun.</summary>
    public float Cone { get; set; }
    /// <summary>Key: the middle and size of the area with shadows. With size 0 it follows the camera.</summary>
    public Vector3 ShadowCentre { get; set; }
    public float ShadowSize { get; set; }
    public float ShadowSoftness { get; set; } = 1;
    /// <summary>
    /// Key: three pools of light on a stage. X is the distance between them, Y their radius, Z their soft edge, W the light
    /// in between.
    /// </summary>
    public Vector4 Pools { get; set; }
    /// <summary>Key: strength of light shafts in the air.</summary>
    public float Shafts { get; set; }

    private Vector3 Light => new Vector3(Colour.R, Colour.G, Colour.B) * Strength;

    protected internal override void Apply(SceneLook look)
    {
        var place = Node.Drawn;
        var towards = -Vector3.Normalize(new Vector3(place.M31, place.M32, place.M33));
        switch (Kind)
        {
            case LightKind.Key:
                look.KeyDirection = towards;
                look.KeyColour = Light;
                look.KeyPosition = place.Translation;
                look.KeyCone = Cone > 0 ? new(MathF.Cos(Cone * MathF.PI / 180), MathF.Cos(Cone * .8f * MathF.PI / 180)) : default;
                look.KeyPools = Pools;
                look.ShadowCentre = ShadowCentre;
                look.ShadowSize = ShadowSize;
                look.ShadowSoftness = ShadowSoftness;
                look.Shafts = Shafts;
                break;
            case LightKind.Rim:
                (look.RimDirection, look.RimColour) = (towards, Light);
                break;
            case LightKind.Fill:
                (look.FillDirection, look.FillColour) = (towards, Light);
                break;
        }
    }

    protected internal override void Draw(RenderList list)
    {
        if (Kind == LightKind.Lamp)
            list.Lights.Add(new SmallLight(Node.Drawn.Translation, Radius, Light, Mask));
    }
}
