namespace OVMod.Engine.Ui;

/// <summary>A corner in a widget's own space.</summary>
public struct ShapeVertex
{
    public float X, Y, U, V;
    public uint Color;
}

/// <summary>What a widget looks like: quads of four corners each, kept until the widget changes.</summary>
public sealed class UiShape
{
    internal ShapeVertex[] Vertices = [];

    /// <summary>Number of corners.</summary>
    public int Count { get; private set; }

    /// <summary>The picture on the quads; null paints them plain.</summary>
    public Texture? Texture { get; set; }

    /// <summary>The quads show glyphs from the window's glyph texture.</summary>
    public bool IsText { get; set; }

    /// <summary>The scale at which the widget is drawn; only texts use it.</summary>
    public PixelScale Scale { get; internal set; }

    internal Box Bounds = Box.Nothing;

    public void Clear()
    {
        Count = 0;
        Texture = null;
        IsText = false;
        Bounds = Box.Nothing;
    }

    /// <summary>Makes room for so many more quads at once. Without it the room grows step by step.</summary>
    public void Reserve(int quads)
    {
        if (Count + quads * 4 > Vertices.Length)
            Array.Resize(ref Vertices, Count + quads * 4);
    }

    public void Add(in Box box, in Box uv, uint color) => Add(box, uv, color, color);

    /// <summary>Adds a rectangle with one colour at the top and another at the foot.</summary>
    public void Add(in Box box, in Box uv, uint color, uint foot)
    {
        var quad = Next();
        quad[0] = new ShapeVertex { X = box.Left, Y = box.Bottom, U = uv.Left, V = uv.Bottom, Color = foot };
        quad[1] = new ShapeVertex { X = box.Left, Y = box.Top, U = uv.Left, V = uv.Top, Color = color };
        quad[2] = new ShapeVertex { X = box.Right, Y = box.Top, U = uv.Right, V = uv.Top, Color = color };
        quad[3] = new ShapeVertex { X = box.Right, Y = box.Bottom, U = uv.Right, V = uv.Bottom, Color = foot };
        Bounds = Bounds.And(box);
    }

    /// <summary>Adds a quad with free corners, in either direction round it.</summary>
    public void Add(in ShapeVertex a, in ShapeVertex b, in ShapeVertex c, in ShapeVertex d)
    {
        var quad = Next();
        (quad[0], quad[1], quad[2], quad[3]) = (a, b, c, d);
        foreach (ref var corner in quad)
            Bounds = Bounds.And(new Vector2(corner.X, corner.Y));
    }

    private Span<ShapeVertex> Next()
    {
        if (Count + 4 > Vertices.Length)
            Array.Resize(ref Vertices, Math.Max(4, Vertices.Length * 2));
        Count += 4;
        return Vertices.AsSpan(Count - 4, 4);
    }
}
