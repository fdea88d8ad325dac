/*
 * Uploads one oversized triangle when constructed and redraws it from its vertex array on each
 * Draw, with whatever shader and target the caller has bound.
 */
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>A triangle that covers the whole target, for passes that process a picture.</summary>
internal sealed unsafe class ScreenTriangle : IDisposable
{
    private readonly uint m_array, m_vertices;

    public ScreenTriangle()
    {
        m_array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(m_array);
        // The long edge from (3, -1) to (-1, 3) passes through (1, 1), so the clip square from -1
        // to 1 is just covered.
        var corners = stackalloc float[] { -1, -1, 3, -1, -1, 3 };
        m_vertices = Rlgl.LoadVertexBuffer(corners, 6 * sizeof(float), false);
        Gl.Attribute(0, 2, Gl.Float, false, 2 * sizeof(float), 0);
        Rlgl.DisableVertexArray();
    }

    public void Draw()
    {
        Rlgl.EnableVertexArray(m_array);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.DisableVertexArray();
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(m_array);
        Rlgl.UnloadVertexBuffer(m_vertices);
    }
}
