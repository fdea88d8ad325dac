using System.Runtime.CompilerServices;
using OVMod.Engine.Models;
using Raylib_cs;
using Model = OVMod.Engine.Models.Model;

namespace OVMod.Window.Render;

/// <summary>How much of a model is drawn; each form is lighter than the last.</summary>
internal enum ModelForm { Near, Far, Tiny }

/// <summary>
/// The meshes on the graphics card. A form is uploaded when it is first drawn, and removed when the game does not use it
/// any more.
/// </summary>
internal sealed unsafe class GpuModels : IDisposable
{
    /// <param name="Starts">Where the triangles of each surface begin among the indices; the last value is their number</param>
    private readonly record struct Part(uint Array, uint Vertices, uint Indices, int[] Starts);

    private sealed class Mesh(MeshPart[] parts)
    {
        public readonly Part[] Parts = [.. parts.Select(Upload)];
        public readonly int Surfaces = SurfacesOf(parts);
    }

    private sealed class Entry(GpuModels owner, Model model)
    {
        private readonly Mesh?[] m_forms = new Mesh?[3];

        public Mesh this[ModelForm form] => m_forms[(int)form] ??= new Mesh(form switch { ModelForm.Near => model.Near, ModelForm.Far => model.Far, _ => TinyForm.Of(model) });

        ~Entry()
        {
            lock (owner.m_dead)
            {
                foreach (var mesh in m_forms)
                    owner.m_dead.AddRange(mesh?.Parts ?? []);
            }
        }
    }

    private readonly ConditionalWeakTable<Model, Entry> m_entries = [];
    private readonly List<Part> m_dead = [];

    /// <summary>The surfaces that a model has, a bit each.</summary>
    public int SurfacesOf(Model model, ModelForm form) => Find(model)[form].Surfaces;

    /// <param name="surface">Draws only the triangles of this surface; all when null</param>
    public void Draw(Model model, ModelForm form, Surface? surface = null)
    {
        foreach (ref readonly var part in Find(model)[form].Parts.AsSpan())
        {
            int from = surface is { } first ? part.Starts[(int)first] : 0, to = surface is { } last ? part.Starts[(int)last + 1] : part.Starts[^1];
            if (to == from)
                continue;
            Rlgl.EnableVertexArray(part.Array);
            Rlgl.DrawVertexArrayElements(from, to - from, null);
        }
    }

    private Entry Find(Model model)
    {
        if (!m_entries.TryGetValue(model, out var entry))
            m_entries.Add(model, entry = new Entry(this, model));
        return entry;
    }

    private static int SurfacesOf(MeshPart[] parts) => parts.Aggregate(0, (found, part) => part.Vertices.Aggregate(found, (bits, vertex) => bits | 1 << (int)SurfaceOf(vertex)));

    /// <summary>The upper bits of the field are the face's soft sides.</summary>
    private static Surface SurfaceOf(in ModelVertex vertex) => (Surface)(vertex.Surface & 15);

    /// <summary>Orders the triangles by surface. Within one they keep their order, because later ones cover earlier ones in the same plane.</summary>
    private static ushort[] Sort(MeshPart part, int[] starts)
    {
        // All corners of a triangle have the same surface.
        int Of(int triangle) => (int)SurfaceOf(part.Vertices[part.Indices[3 * triangle]]);
        var triangles = part.Indices.Length / 3;
        for (var i = 0; i < triangles; i++)
            starts[Of(i) + 1] += 3;
        for (var i = 1; i < starts.Length; i++)
            starts[i] += starts[i - 1];
        var next = starts.ToArray();
        var sorted = new ushort[part.Indices.Length];
        for (var i = 0; i < triangles; i++)
        {
            ref var at = ref next[Of(i)];
            part.Indices.AsSpan(3 * i, 3).CopyTo(sorted.AsSpan(at));
            at += 3;
        }
        return sorted;
    }

    private static Part Upload(MeshPart part)
    {
        var starts = new int[Programs.SurfaceCount + 1];
        var sorted = Sort(part, starts);
        uint array = Rlgl.LoadVertexArray(), vertices, indices;
        Rlgl.EnableVertexArray(array);
        fixed (ModelVertex* first = part.Vertices)
            vertices = Rlgl.LoadVertexBuffer(first, part.Vertices.Length * ModelVertex.Size, false);
        fixed (ushort* first = sorted)
            indices = Rlgl.LoadVertexBufferElement(first, sorted.Length * sizeof(ushort), false);
        Gl.Attribute(0, 3, Gl.Float, false, ModelVertex.Size, 0);
        Gl.Attribute(1, 4, Gl.Short, true, ModelVertex.Size, 12);
        Gl.Attribute(2, 4, Gl.Float, false, ModelVertex.Size, 20);
        Gl.Attribute(3, 4, Gl.UnsignedByte, true, ModelVertex.Size, 36);
        Rlgl.DisableVertexArray();
        return new(array, vertices, indices, starts);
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
