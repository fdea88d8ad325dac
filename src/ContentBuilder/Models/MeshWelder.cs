/*
 * Takes corners in threes, one triangle each, and converts them to the vertices of the mesh file.
 * Corners that are equal after that share one index. When a part is nearly full, Finish stores it
 * and starts the next with empty tables, so vertices are not shared between parts.
 */
using System.Runtime.InteropServices;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>Joins equal corners, and divides a mesh into parts that 16-bit indices can address.</summary>
public static class MeshWelder
{
    public static MeshPart[] Weld(List<SolidVertex> corners)
    {
        var parts = new List<MeshPart>();
        var vertices = new List<ModelVertex>();
        var indices = new List<ushort>();
        var known = new Dictionary<ModelVertex, ushort>();
        var all = CollectionsMarshal.AsSpan(corners);
        for (var i = 0; i < all.Length; i += 3)
        {
            // Tested before each triangle, so its corners stay in one part. At 65532 vertices
            // three more still fit, which makes 65535 and a highest index of 65534.
            if (vertices.Count > ushort.MaxValue - 3)
                Finish();
            for (var k = 0; k < 3; k++)
            {
                var vertex = ModelVertex.From(all[i + k]);
                if (!known.TryGetValue(vertex, out var index))
                {
                    known[vertex] = index = (ushort)vertices.Count;
                    vertices.Add(vertex);
                }
                indices.Add(index);
            }
        }
        if (indices.Count > 0)
            Finish();
        return [.. parts];

        void Finish()
        {
            parts.Add(new([.. vertices], [.. indices]));
            vertices.Clear();
            indices.Clear();
            known.Clear();
        }
    }
}
