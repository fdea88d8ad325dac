/*
 * Expands sprites into quads of one vertex layout, so that a run of them takes a single draw call.
 * Fill comes first: it filters by layer and depth, sorts, builds four corners per sprite and
 * uploads them to the next vertex buffer in rotation. Draw reads the buffer filled last and
 * returns where the next call starts, until Count is reached. Positions given to KindOf and Draw
 * follow the sorted order, not the caller's span.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using OVMod.Engine.Rendering;
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>Turns sprites towards the camera, sorts them from far to near, and draws them from one buffer.</summary>
internal sealed unsafe class SpriteBuffer : IDisposable
{
    private const int Most = 16384; // the most that 16-bit indices can address
    private const int Buffers = 3; // the graphics card may still be reading the last ones

    /// <summary>
    /// The fields start at bytes 0, 12, 20 and 36. The constructor's attribute calls repeat these
    /// offsets, so both must change together.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Corner
    {
        public Vector3 Position;
        public Vector2 At;
        public Vector4 Colour, Settings;
    }

    private readonly (uint Array, uint Vertices)[] m_buffers = new (uint, uint)[Buffers];
    private readonly uint m_indices;
    private int m_next;
    private readonly SpriteKind[] m_kinds = new SpriteKind[Most];
    private readonly Corner[] m_corners = new Corner[Most * 4];
    /// <summary>
    /// Sort key and source index of each kept sprite. Both arrays grow together, so Fill checks
    /// only one length.
    /// </summary>
    private float[] m_distances = new float[256];
    private int[] m_order = new int[256];

    public SpriteBuffer()
    {
        var indices = new ushort[Most * 6];
        for (var i = 0; i < Most; i++)
        {
            ReadOnlySpan<int> quad = [0, 1, 2, 0, 2, 3];
            // The last index is 4 * 16383 + 3 = 65535, the largest ushort.
            for (var k = 0; k < 6; k++)
                indices[6 * i + k] = (ushort)(4 * i + quad[k]);
        }
        var size = sizeof(Corner);
        for (var i = 0; i < Buffers; i++)
        {
            var array = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(array);
            m_buffers[i] = (array, Rlgl.LoadVertexBuffer(null, Most * 4 * size, true));
            Gl.Attribute(0, 3, Gl.Float, false, size, 0);
            Gl.Attribute(1, 2, Gl.Float, false, size, 12);
            Gl.Attribute(2, 4, Gl.Float, false, size, 20);
            Gl.Attribute(3, 4, Gl.Float, false, size, 36);
            // A vertex array remembers its index buffer, so the others only bind the one made
            // here.
            if (i == 0)
            {
                fixed (ushort* first = indices)
                    m_indices = Rlgl.LoadVertexBufferElement(first, indices.Length * sizeof(ushort), false);
            }
            else
            {
                Rlgl.EnableVertexBufferElement(m_indices);
            }
            Rlgl.DisableVertexArray();
        }
    }

    /// <summary>The number of sprites to draw.</summary>
    public int Count { get; private set; }

    public SpriteKind KindOf(int sprite) => m_kinds[sprite];

    /// <summary>Takes the sprites that a camera sees.</summary>
    public void Fill(ReadOnlySpan<Sprite> sprites, in RenderCamera eye, int mask)
    {
        Count = 0;
        if (m_order.Length < sprites.Length)
        {
            m_order = new int[sprites.Length * 2];
            m_distances = new float[sprites.Length * 2];
        }
        var count = 0;
        for (var i = 0; i < sprites.Length; i++)
        {
            ref readonly var s = ref sprites[i];
            if ((mask & 1 << s.Layer) == 0)
                continue;
            var middle = IsLong(s) ? (s.Position + s.Other) / 2 : s.Position;
            var distance = Vector3.Dot(middle - eye.Position, eye.Forward);
            // How far the sprite is taken to extend from its middle. With Near .1 and a reach of
            // .5, it is skipped below a distance of -.4.
            var reach = IsLong(s) ? Vector3.Distance(s.Position, s.Other) / 2 + s.Size : s.Size * MathF.Max(1, s.Stretch);
            if (distance < eye.Near - reach)
                continue;
            // Negated, so that the ascending sort puts the farthest first: distances 10 and 4 give
            // -10 and -4. A Nearer of 7 turns the -10 into -3, and that sprite is drawn last.
            m_distances[count] = s.Nearer - distance;
            m_order[count++] = i;
        }
        // The limit applies before sorting, so sprites late in the span are left out, whatever
        // their distance.
        Count = count = Math.Min(count, Most);
        if (count == 0)
            return;
        Array.Sort(m_distances, m_order, 0, count);
        for (var i = 0; i < count; i++)
        {
            ref readonly var sprite = ref sprites[m_order[i]];
            m_kinds[i] = sprite.Kind;
            Turn(sprite, eye, m_corners.AsSpan(4 * i, 4));
        }
        // Advancing before the upload leaves the two buffers filled before untouched, and Draw
        // finds the new one through m_next.
        m_next = (m_next + 1) % Buffers;
        fixed (Corner* first = m_corners)
            Rlgl.UpdateVertexBuffer(m_buffers[m_next].Vertices, first, count * 4 * sizeof(Corner), 0);
    }

    /// <summary>Draws from a sprite on, either all or up to the next of another kind. Returns the first that is not drawn.</summary>
    public int Draw(int from, bool oneKind)
    {
        // Needs from below Count. Kinds A, A, B, A with oneKind give runs ending at 2, 3 and 4:
        // equal kinds are not gathered, as that would break the depth order.
        var to = from + 1;
        while (to < Count && (!oneKind || m_kinds[to] == m_kinds[from]))
            to++;
        Rlgl.EnableVertexArray(m_buffers[m_next].Array);
        Rlgl.DrawVertexArrayElements(from * 6, (to - from) * 6, null);
        Rlgl.DisableVertexArray();
        return to;
    }

    private static bool IsLong(in Sprite s) => s.Shape is SpriteShape.Line or SpriteShape.Ribbon or SpriteShape.Band;

    private static void Turn(in Sprite s, in RenderCamera eye, Span<Corner> corners)
    {
        Vector3 middle = s.Position, x, y;
        var settings = new Vector4((int)s.Kind, s.Seed, s.Detail, s.Soft);
        if (s.Shape is SpriteShape.Ribbon or SpriteShape.Band)
        {
            // A band takes Before and After directly as its half widths. A ribbon takes them as
            // neighbouring points: each end is turned by the direction between the points on
            // either side of it, so consecutive pieces of equal Size share their edge.
            Vector3 near = s.Before, far = s.After;
            if (s.Shape == SpriteShape.Ribbon)
                (near, far) = (Across(s.Other - s.Before, s.Position, eye) * s.Size, Across(s.After - s.Position, s.Other, eye) * s.Size);
            var end = settings with { Z = s.FarDetail };
            corners[0] = new() { Position = s.Position - near, At = new(-1, -1), Colour = s.Colour, Settings = settings };
            corners[1] = new() { Position = s.Other - far, At = new(1, -1), Colour = s.Colour, Settings = end };
            corners[2] = new() { Position = s.Other + far, At = new(1, 1), Colour = s.Colour, Settings = end };
            corners[3] = new() { Position = s.Position + near, At = new(-1, 1), Colour = s.Colour, Settings = settings };
            return;
        }
        if (s.Shape == SpriteShape.Line)
        {
            middle = (s.Position + s.Other) / 2;
            x = (s.Other - s.Position) / 2;
            y = Across(x, middle, eye) * s.Size;
        }
        else
        {
            Vector3 right = eye.Right, up = eye.Up;
            if (s.Shape == SpriteShape.Flat)
            {
                // Other is the normal here. Near the vertical the helper axis changes, because a
                // cross product of parallel vectors is zero and cannot be normalized.
                right = Vector3.Normalize(Vector3.Cross(MathF.Abs(s.Other.Y) > .9f ? Vector3.UnitZ : Vector3.UnitY, s.Other));
                up = Vector3.Cross(s.Other, right);
            }
            // Turn rotates both axes within the sprite's plane, in radians; Stretch lengthens only
            // the second.
            var (sin, cos) = MathF.SinCos(s.Turn);
            x = (right * cos + up * sin) * s.Size;
            y = (up * cos - right * sin) * s.Size * s.Stretch;
        }
        corners[0] = new() { Position = middle - x - y, At = new(-1, -1), Colour = s.Colour, Settings = settings };
        corners[1] = new() { Position = middle + x - y, At = new(1, -1), Colour = s.Colour, Settings = settings };
        corners[2] = new() { Position = middle + x + y, At = new(1, 1), Colour = s.Colour, Settings = settings };
        corners[3] = new() { Position = middle - x + y, At = new(-1, 1), Colour = s.Colour, Settings = settings };
    }

    /// <summary>The direction across a line, as the camera sees it.</summary>
    private static Vector3 Across(Vector3 way, Vector3 at, in RenderCamera eye)
    {
        // Perpendicular to both the line and the view ray. If the line points at the eye or has no
        // length, the result is zero, so the width collapses instead of becoming NaN.
        var across = Vector3.Cross(way, at - eye.Position);
        return across.LengthSquared() > 1e-12f ? Vector3.Normalize(across) : default;
    }

    public void Dispose()
    {
        foreach (var (array, vertices) in m_buffers)
        {
            Rlgl.UnloadVertexArray(array);
            Rlgl.UnloadVertexBuffer(vertices);
        }
        Rlgl.UnloadVertexBuffer(m_indices);
    }
}
