using System.Numerics;
using OVMod.Engine.Models;
using Model = OVMod.Engine.Models.Model;

namespace OVMod.Window.Render;

/// <summary>
/// Makes a mesh for a model that is only a few dozen pixels high: all corners in a cell of a coarse grid become one, and
/// triangles that collapse are left out.
/// </summary>
internal static class TinyForm
{
    /// <summary>The model's height in pixels up to which its cells are too small to be seen.</summary>
    public const float MostPixels = 56;

    private const int Cells = 32; // along the model's diagonal

    /// <summary>Models with fewer triangles are not worth it.</summary>
    private const int LeastTriangles = 600;

    private readonly record struct Cell(int X, int Y, int Z, byte Joint, byte Tone, byte Surface, int Side);

    public static MeshPart[] Of(Model model)
    {
        if (model.Far.Sum(part => part.Indices.Length) < 3 * LeastTriangles)
            return model.Far;
        var size = Vector3.Distance(model.Low, model.High) / Cells;
        return [.. model.Far.Select(part => Merge(part, size))];
    }

    private static MeshPart Merge(MeshPart part, float size)
    {
        var corners = new Dictionary<Cell, ushort>();
        var vertices = new List<ModelVertex>();
        var triangles = new HashSet<(ushort, ushort, ushort)>();
        var indices = new List<ushort>();
        for (var i = 0; i < part.Indices.Length; i += 3)
        {
            ushort a = Find(part.Indices[i]), b = Find(part.Indices[i + 1]), c = Find(part.Indices[i + 2]);
            // Begins with the lowest, so that equal triangles are found.
            var triangle = a < b && a < c ? (a, b, c) : b < c ? (b, c, a) : (c, a, b);
            if (!Collapses(a, b, c) && triangles.Add(triangle))
                indices.AddRange([a, b, c]);
        }
        return new([.. vertices], [.. indices]);

        ushort Find(int index)
        {
            var vertex = part.Vertices[index];
            var (x, y, z) = ((int)MathF.Round(vertex.Position.X / size), (int)MathF.Round(vertex.Position.Y / size), (int)MathF.Round(vertex.Position.Z / size));
            var cell = new Cell(x, y, z, (byte)vertex.Joint, vertex.Tone, (byte)(vertex.Surface & 15), SideOf(vertex));
            if (corners.TryGetValue(cell, out var known))
                return known;
            // The corner keeps its place, so that a thin plate stays above what it lies on. Seams and wear along edges would not
            // fit the merged faces, so they become free-form faces far from any edge.
            vertices.Add(vertex with { Half = new(1000, SolidVertex.Cap) });
            return corners[cell] = (ushort)(vertices.Count - 1);
        }

        bool Collapses(ushort a, ushort b, ushort c) =>
            Vector3.Cross(vertices[b].Position - vertices[a].Position, vertices[c].Position - vertices[a].Position).LengthSquared() < 1e-12f;
    }

    /// <summary>The axis to which the normal is closest, so that faces of different light stay apart.</summary>
    private static int SideOf(in ModelVertex vertex)
    {
        int x = Math.Abs((int)vertex.NormalX), y = Math.Abs((int)vertex.NormalY), z = Math.Abs((int)vertex.NormalZ);
        return x >= y && x >= z ? Math.Sign(vertex.NormalX) : y >= z ? 2 * Math.Sign(vertex.NormalY) : 3 * Math.Sign(vertex.NormalZ);
    }
}
