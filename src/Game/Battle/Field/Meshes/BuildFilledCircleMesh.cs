/*
 * Builds the disc as a fan of triangles around a centre vertex. OnUpdate compares the radius and
 * segment count with the values saved at the last build and calls RecalculateMesh when either
 * differs. A change of the texture coordinates alone is not noticed, so it needs a direct call.
 */
using OVMod.Engine.Ui;

/// <summary>A flat disc in the <see cref="FlatMesh"/> of its object. It is built anew when its radius or its number of segments changes.</summary>
public sealed class BuildFilledCircleMesh : Component
{
    private const int LeastElements = 3;

    public int elements = 16;
    public float radius = 50;

    /// <summary>Texture coordinates of the centre and of the rim.</summary>
    public Vector2 uv1, uv2 = Vector2.UnitY;
    public bool createNewMeshInAwake = true;

    private FlatMesh? m_mesh;
    private Vector3[] m_allVertices = [];
    private Vector2[] m_allUVs = [];
    private int[] m_allTriangles = [];
    private int m_savedElements;
    private float m_savedRadius;

    public void RecalculateMesh()
    {
        if (elements < LeastElements)
        {
            Log.Warning("Number of elements can't be < 3");
            // Writing the corrected number back to the field keeps the warning from returning on
            // later builds.
            elements = LeastElements;
        }
        (m_savedElements, m_savedRadius) = (elements, radius);
        // With 16 segments this gives 17 vertices, the centre and 16 on the rim, and 48 indices.
        Array.Resize(ref m_allVertices, elements + 1);
        Array.Resize(ref m_allUVs, elements + 1);
        Array.Resize(ref m_allTriangles, 3 * elements);
        m_allUVs[0] = uv1;
        // The first corner of each triangle is never written: it keeps the array's 0, which is the
        // centre vertex. The modulo closes the rim: with 16 segments the last triangle joins
        // vertex 16 to vertex 1.
        for (var i = 0; i < elements; i++)
        {
            (m_allVertices[i + 1], m_allUVs[i + 1]) = (BuildCircleMesh.RimDirection(i * 360f / elements) * radius, uv2);
            (m_allTriangles[3 * i + 1], m_allTriangles[3 * i + 2]) = (i + 1, (i + 1) % elements + 1);
        }
        m_mesh ??= Node.GetOrAdd<FlatMesh>();
        m_mesh.Set(m_allVertices, m_allUVs, m_allTriangles);
    }

    protected override void OnCreate()
    {
        if (createNewMeshInAwake)
            RecalculateMesh();
    }

    protected override void OnUpdate()
    {
        if (m_mesh is null || elements != m_savedElements || radius != m_savedRadius)
            RecalculateMesh();
    }
}
