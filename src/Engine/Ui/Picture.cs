namespace OVMod.Engine.Ui;

/// <summary>A whole texture as a widget: photos, pages' pictures, what a camera sees.</summary>
public sealed class Picture : Widget
{
    public Texture? Texture { get; set => Repaint(ref field, value); }

    /// <summary>The part of the texture that is shown: left, top, width and height as shares; (0, 0, 1, 1) is all.</summary>
    public Vector4 Part { get; set => Repaint(ref field, value); } = new(0, 0, 1, 1);

    /// <summary>Shows the largest middle part that has the widget's shape, so that nothing is squashed.</summary>
    public bool Crop { get; set => Repaint(ref field, value); }

    public override Vector2 NaturalSize => Texture == null ? Vector2.Zero : new Vector2(Texture.Width, Texture.Height);

    protected internal override void Draw(UiShape shape)
    {
        if (Texture == null)
            return;
        shape.Texture = Texture;
        var part = Part;
        var box = Box;
        if (Crop && box.Height > 0 && Texture.Height > 0)
        {
            float shape0 = Texture.Width * part.Z / (Texture.Height * part.W), wanted = box.Width / box.Height;
            if (shape0 > wanted)
                part = new Vector4(part.X + part.Z * (1 - wanted / shape0) / 2, part.Y, part.Z * wanted / shape0, part.W);
            else
                part = new Vector4(part.X, part.Y + part.W * (1 - shape0 / wanted) / 2, part.Z, part.W * shape0 / wanted);
        }
        shape.Add(box, new Box(part.X, part.Y + part.W, part.X + part.Z, part.Y), Color.Packed);
    }
}
