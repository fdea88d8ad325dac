namespace OVMod.Engine.Rendering;

/// <summary>A line through points of the object's own space: borders, routes, beams.</summary>
public sealed class LineView : ColouredView
{
    public List<Vector3> Points { get; set; } = [];
    public float Width { get; set; } = .05f;
    public override Color Colour { get; set; } = Color.White;
    /// <summary>Multiplies the colour; above 1 the line glows.</summary>
    public float Strength { get; set; } = 1;
    public bool Closed { get; set; }
    /// <summary>Dashes per metre; 0 for an unbroken line.</summary>
    public float Dashes { get; set; }
    /// <summary>How fast the dashes move, in dashes per second.</summary>
    public float Speed { get; set; }
    /// <summary>How far the pattern is shifted, in dashes.</summary>
    public float Offset { get; set; }
    /// <summary>Draws a white core with a coloured glow round it.</summary>
    public bool Beam { get; set; }

    protected internal override void Draw(RenderList list)
    {
        var place = Place;
        var pieces = Closed ? Points.Count : Points.Count - 1;
        var along = (float)(-(list.Time * Speed + Offset) % 1000);
        for (var i = 0; i < pieces; i++)
        {
            Vector3 from = Vector3.Transform(Points[i], place), to = Vector3.Transform(Points[(i + 1) % Points.Count], place);
            var length = Vector3.Distance(from, to);
            if (!Beam && Dashes <= 0 && length > 0) // pieces overlap by half a width, so that corners close
            {
                var over = (to - from) * (Width * .25f / length);
                (from, to) = (from - over, to + over);
            }
            var kind = Beam ? SpriteKind.Beam : Dashes > 0 ? SpriteKind.Dashes : SpriteKind.Line;
            var sprite = Sprite.Line(kind, from, to, Width * (Beam ? 1 : .5f), new(Colour.R * Strength, Colour.G * Strength, Colour.B * Strength, Colour.A));
            sprite.Detail = length * Dashes;
            sprite.Seed = along - MathF.Floor(along);
            sprite.Layer = Node.Layer;
            along -= length * Dashes;
            list.Sprites.Add(sprite);
        }
    }
}
