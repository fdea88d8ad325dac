using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;

/// <summary>One triangle in the <see cref="FlatMesh"/> of its object. Code sets its corners, colours and texture.</summary>
public sealed class Triangle : Component
{
    public Vector3[] m_vertices = [Vector3.Zero, new(10, 0, 0), new(0, -10, 0)];
    public Vector2[] m_uvs = [new(0, 1), new(1, 1), new(0, 0)];
    public Color[] m_colors = [Color.White, Color.White, Color.White];
    public bool m_hideAtStart;

    private readonly int[] m_faces = [0, 1, 2];
    private Color m_color = Color.White;
    private FlatMesh? m_mesh;

    public Color Color
    {
        get => m_color;
        set => SetColor(value);
    }

    public void SetColor(Color color)
    {
        m_color = color;
        Array.Fill(m_colors, color);
        m_mesh?.Colors = m_colors;
    }

    public void Clear() => SetColor(Color.White);

    /// <summary>Ignores an index other than 0, 1 and 2.</summary>
    public void SetVertexPoint(int index, Vector3 point)
    {
        if ((uint)index < (uint)m_vertices.Length)
            m_vertices[index] = point;
        UpdateVertices();
    }

    public void UpdateVertices() => m_mesh?.Set([.. m_vertices], m_mesh.UVs, m_faces);

    public void UpdateUVs() => m_mesh?.Set(m_mesh.Vertices, [.. m_uvs], m_faces);

    public void UpdateMesh() => CreateTriangleMesh();

    public void UpdateValueFromInspector() => CreateTriangleMesh();

    public void Hide(bool isHidden) => m_mesh?.IsHidden = isHidden;

    public void SetTexture(Texture? texture) => m_mesh?.Texture = texture;

    /// <summary>Takes over another mesh's texture and colour, which are all the material that a flat mesh has.</summary>
    public void SetMaterial(FlatMesh material)
    {
        if (m_mesh is not null)
            (m_mesh.Texture, m_mesh.Color) = (material.Texture, material.Color);
    }

    /// <summary>The centre of the bounding box, for a triangle whose first corner has a horizontal and a vertical side.</summary>
    public Vector3 GetCenterPoint() => m_mesh?.Vertices is [var a, var b, var c] ? new Vector3((a.X + b.X) / 2, (a.Y + c.Y) / 2, 0) : Vector3.Zero;

    protected override void OnCreate() => CreateTriangleMesh();

    protected override void OnStart()
    {
        UpdateVertices();
        if (m_hideAtStart)
            Hide(true);
    }

    private void CreateTriangleMesh()
    {
        m_mesh ??= Node.GetOrAdd<FlatMesh>();
        m_mesh.Colors = m_colors;
        UpdateUVs();
        UpdateVertices();
    }
}
