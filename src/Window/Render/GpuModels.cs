using System.Runtime.CompilerServices;
using OVMod.Engine.Models;
using Raylib_cs;
using Model = OVMod.Engine.Models.Model;

namespace OVMod.Window.Render;

/// <summary>
/// The meshes on the graphics card. A model is uploaded when it is first drawn, and removed when the game does not use it
/// any more.
/// </summary>
internal sealed unsafe class GpuModels : IDisposable
{
    private readonly record struct Part(uint Array, uint Vertices, uint Indices, int Count);

    private sealed class Entry(GpuModels owner, Model model)
    {
        public readonly Part[] Near = [.. model.Near.Select(Upload)];
        public readonly Part[] Far = [.. model.Far.Select(Upload)];

        ~Entry()
        {
            lock (owner.m_dead)
            {
                owner.m_dead.AddRange(Near);
                owner.m_dead.AddRange(Far);
            }
        }
    }

    private readonly ConditionalWeakTable<Model, Entry> m_entries = [];
    private readonly List<Part> m_dead = [];

    public void Draw(Model model, bool far)
    {
        if (!m_entries.TryGetValue(model, out var entry))
            m_entries.Add(model, entry = new Entry(this, model));
        foreach (ref readonly var part in (far ? entry.Far : entry.Near).AsSpan())
        {
            Rlgl.EnableVertexArray(part.Array);
            Rlgl.DrawVertexArrayElements(0, part.Count, null);
        }
    }

    private static Part Upload(MeshPart part)
    {
        uint array = Rlgl.LoadVertexArray(), vertices, indices;
        Rlgl.EnableVertexArray(array);
        fixed (ModelVertex* first = part.Vertices)
            vertices = Rlgl.LoadVertexBuffer(first, part.Vertices.Length * ModelVertex.Size, false);
        fixed (ushort* first = part.Indices)
            indices = Rlgl.LoadVertexBufferElement(first, part.Indices.Length * sizeof(ushort), false);
        Gl.Attribute(0, 3, Gl.Float, false, ModelVertex.Size, 0);
        Gl.Attribute(1, 4, Gl.Short, true, ModelVertex.Size, 12);
        Gl.Attribute(2, 4, Gl.Float, false, ModelVertex.Size, 20);
        Gl.Attribute(3, 4, Gl.UnsignedByte, true, ModelVertex.Size, 36);
        Rlgl.DisableVertexArray();
        return new(array, vertices, indices, part.Indices.Length);
    }

    /// <summary>Frees the meshes of unused models. Must be called on the window's thread.</summary>
    public void Sweep()
    {
        lock (m_dead)
        {
            foreach (var part in m_dead)
            {
                Rlgl.UnloadVertexArray(part.Array);
                Rlgl.UnloadVertexBuffer(part.Vertices);
                Rlgl.UnloadVertexBuffer(part.Indices);
            }
            m_dead.Clear();
        }
    }

    public void Dispose() => Sweep();
}
