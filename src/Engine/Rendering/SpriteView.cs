namespace OVMod.Engine.Rendering;

/// <summary>One sprite of light at the object: a glow, an engine's flame, a lamp's cone, a ring on the floor.</summary>
public sealed class SpriteView : ColouredView
{
    public SpriteKind Kind { get; set; } = SpriteKind.Glow;
    /// <summary>Above 0: draws a line of this length along the object's z axis.</summary>
    public float Length { get; set; }
    /// <summary>Lies across the object's y axis instead of turning to the camera.</summary>
    public bool Flat { get; set; }
    public float Size { get; set; } = .5f;
    public override Color Colour { get; set; } = Color.White;
    /// <summary>Multiplies the colour.</summary>
    public float Strength { get; set; } = 1;
    public float Detail { get; set; }
    /// <summary>Metres over which it fades out where it meets solid things.</summary>
    public float Soft { get; set; } = .1f;
    /// <summary>The share of the brightness that flickers.</summary>
    public float Flicker { get; set; }
    /// <summary>The size follows the object's scale instead of being in metres. For things that are shown at several scales.</summary>
    public bool Scales { get; set; }

    protected internal override void Draw(RenderList list)
    {
        var place = Place;
        var colour = new Vector4(Colour.R * Strength, Colour.G * Strength, Colour.B * Strength, Colour.A);
        var seed = Node.Id * .618034f % 1;
        if (Flicker > 0)
        {
            var t = (float)(list.Time % 1000);
            colour *= 1 - Flicker * (.5f + .3f * MathF.Sin(t * 61 + seed * 50) + .2f * MathF.Sin(t * 97 + seed * 90));
        }
        var sprite = Length > 0 ? Sprite.Line(Kind, place.Translation, Vector3.Transform(new Vector3(0, 0, Length), place), Size, colour)
            : Flat ? Sprite.Flat(Kind, place.Translation, Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, place)), Size, colour)
            : Sprite.Facing(Kind, place.Translation, Size, colour);
        sprite.Detail = Detail;
        sprite.Seed = seed;
        var scale = Scales ? new Vector3(place.M11, place.M12, place.M13).Length() : 1;
        sprite.Size *= scale;
        sprite.Soft = Soft * scale;
        sprite.Layer = Node.Layer;
        list.Sprites.Add(sprite);
    }
}
