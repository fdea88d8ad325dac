using OVMod.Engine.Rendering;

namespace OVMod.Engine.Ui;

/// <summary>Triangles in the x-y plane of its object, made by code. It is drawn like any widget, on the screen or in a scene.</summary>
public sealed class FlatMesh : Widget
{
    public Vector3[] Vertices { get; private set; } = [];
    public Vector2[] UVs { get; private set; } = [];

    /// <summary>Three indices for each triangle.</summary>
    public int[] Triangles { get; private set; } = [];

    /// <summary>
    /// One colour for each vertex, which is multiplied with the widget's colour. When empty, the whole mesh has the widget's
    /// colour.
    /// </summary>
    public Color[] Colors { get; set => Change(ref field, value); } = [];

    public Texture? Texture { get; set => Change(ref field, value); }

    public bool IsHidden { get; set => Change(ref field, value); }

    /// <summary>Sets the mesh. The arrays are kept without a copy, so the caller must not change them.</summary>
    public void Set(Vector3[] vertices, Vector2[] uvs, int[] triangles)
    {
        (Vertices, UVs, Triangles) = (vertices, uvs, triangles);
        MarkChanged();
    }

    protected internal override void Draw(UiShape shape)
    {
        shape.Texture = Texture;
        for (var i = 0; i + 2 < Triangles.Length && !IsHidden; i += 3)
        {
            var last = Corner(Triangles[i + 2]);
            shape.Add(Corner(Triangles[i]), Corner(Triangles[i + 1]), last, last);
        }
    }

    private ShapeVertex Corner(int index)
    {
        var own = index < Colors.Length ? Colors[index] : Color.White;
        var color = new Color(own.R * Color.R, own.G * Color.G, own.B * Color.B, own.A * Color.A);
        return new ShapeVertex { X = Vertices[index].X, Y = Vertices[index].Y, U = UVs[index].X, V = 1 - UVs[index].Y, Color = color.Packed };
    }

    private void Change<T>(ref T stored, T value)
    {
        stored = value;
        MarkChanged();
    }
}
