namespace OVMod.Engine.Rendering;

/// <summary>
/// One sprite that appears, changes and fades: a spreading ring, a flash, the arc that a blade has drawn. It starts anew
/// whenever its object is activated.
/// </summary>
public sealed class PulseView : ColouredView
{
    private double m_start;

    public SpriteKind Kind { get; set; } = SpriteKind.Glow;
    /// <summary>Lies across the object's y axis instead of turning to the camera.</summary>
    public bool Flat { get; set; }
    /// <summary>Above 0: draws a line of this length along the object's z axis.</summary>
    public float Length { get; set; }
    public float Wait { get; set; }
    public float Life { get; set; } = .4f;
    /// <summary>Begins again at the end.</summary>
    public bool Repeat { get; set; }
    public float Size { get; set; } = .5f;
    /// <summary>The size at the end, as a multiple of the first; it grows fast at first.</summary>
    public float Growth { get; set; } = 2;
    /// <summary>Radians a second.</summary>
    public float Spin { get; set; }
    public override Color Colour { get; set; } = Color.White;
    /// <summary>Multiplies the colour.</summary>
    public float Strength { get; set; } = 1;
    /// <summary>The share of its life in which it fades in.</summary>
    public float Rise { get; set; } = .05f;
    public float Detail { get; set; }
    public float Soft { get; set; } = .05f;
    /// <summary>The radius within which it lights its surroundings; 0 for no light.</summary>
    public float Light { get; set; }

    public void Play() => m_start = GameTime.Now;

    protected override void OnEnable()
    {
        base.OnEnable();
        Play();
    }

    protected internal override void Draw(RenderList list)
    {
        var t = (float)(list.Time - m_start - Wait) / MathF.Max(Life, 1e-3f);
        if (Repeat && t > 0)
            t -= MathF.Floor(t);
        if (t is < 0 or >= 1)
            return;
        float light = MathF.Min(1, t / MathF.Max(Rise, 1e-3f)) * (1 - t) * (1 - t * .5f), grown = 1 - (1 - t) * (1 - t);
        var place = Place;
        var size = Size * (1 + (Growth - 1) * grown) * new Vector3(place.M11, place.M12, place.M13).Length();
        var colour = new Vector4(new Vector3(Colour.R, Colour.G, Colour.B) * Strength * light, Kind is SpriteKind.Smoke or SpriteKind.Fire or SpriteKind.Shadow ? Colour.A * light : 0);
        ref var sprite = ref list.Sprites.Add();
        sprite = Length > 0 ? Sprite.Line(Kind, place.Translation, Vector3.Transform(new Vector3(0, 0, Length), place), size, colour)
            : Flat ? Sprite.Flat(Kind, place.Translation, Vector3.Normalize(Vector3.TransformNormal(Vector3.UnitY, place)), size, colour)
            : Sprite.Facing(Kind, place.Translation, size, colour);
        (sprite.Detail, sprite.Soft, sprite.Layer, sprite.Seed) = (Detail, Soft, Node.Layer, Node.Id * .618034f % 1);
        sprite.Turn = Spin * (float)(list.Time - m_start);
        if (Light > 0)
            list.Lights.Add(new SmallLight(place.Translation, Light, new Vector3(Colour.R, Colour.G, Colour.B) * Strength * light, 1 << Node.Layer));
    }
}
