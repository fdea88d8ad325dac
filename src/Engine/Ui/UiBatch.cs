using System.Runtime.InteropServices;

namespace OVMod.Engine.Ui;

/// <summary>One corner of a quad, as the graphics card gets it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct UiVertex
{
    /// <summary>The corner's position in the world, or for a view on the screen, in units from the screen's middle.</summary>
    public Vector3 Position;
    public Vector2 Uv;

    /// <summary>The colour, with red in the lowest byte.</summary>
    public uint Color;

    /// <summary>Which of the run's textures; see <see cref="UiBatch"/>.</summary>
    public float Slot;

    /// <summary>
    /// How far the corner lies inside the four edges of the clipping window, in widths of their fading. The shader limits
    /// each value to 0 to 1 and fades the pixel by their product.
    /// </summary>
    public Vector4 Clip;
}

/// <summary>Quads that are drawn in one call.</summary>
public readonly record struct UiRun(int FirstVertex, int VertexCount, int FirstTexture, int TextureCount);

/// <summary>
/// Everything that the widgets of one view show, as quads in drawing order: four corners each, two triangles 0-1-2 and 0-2-3.
/// Slot <see cref="Plain"/> has no picture, <see cref="Text"/> takes its alpha from the glyph texture, 0 and more stand for
/// the run's textures. Refilling it allocates nothing.
/// </summary>
public sealed class UiBatch
{
    public const float Plain = -1, Text = -2;

    /// <summary>Most textures a run can have, beside the glyphs.</summary>
    public const int Slots = 7;

    private UiVertex[] m_vertices = new UiVertex[4096];
    private UiRun[] m_runs = new UiRun[16];
    private readonly List<Texture> m_textures = [];
    private int m_count, m_runCount, m_runStart, m_textureStart;

    public ReadOnlySpan<UiVertex> Vertices => m_vertices.AsSpan(0, m_count);
    public ReadOnlySpan<UiRun> Runs => m_runs.AsSpan(0, m_runCount);

    /// <summary>The textures of all runs, one run's after the other's.</summary>
    public IReadOnlyList<Texture> Textures => m_textures;

    public int QuadCount => m_count / 4;

    public void Clear()
    {
        m_textures.Clear();
        m_count = m_runCount = m_runStart = m_textureStart = 0;
    }

    /// <summary>Ends the last run; call it once after filling.</summary>
    public void Close()
    {
        if (m_count == m_runStart)
            return;
        if (m_runCount == m_runs.Length)
            Array.Resize(ref m_runs, m_runCount * 2);
        m_runs[m_runCount++] = new UiRun(m_runStart, m_count - m_runStart, m_textureStart, m_textures.Count - m_textureStart);
        m_runStart = m_count;
        m_textureStart = m_textures.Count;
    }

    /// <summary>The slot of a texture in the run that is being filled; begins a new run when all slots are taken.</summary>
    public float SlotOf(Texture? texture)
    {
        if (texture == null)
            return Plain;
        for (var i = m_textures.Count - 1; i >= m_textureStart; i--)
            if (ReferenceEquals(m_textures[i], texture))
                return i - m_textureStart;
        if (m_textures.Count - m_textureStart == Slots)
            Close();
        m_textures.Add(texture);
        return m_textures.Count - 1 - m_textureStart;
    }

    internal Span<UiVertex> Add(int vertices)
    {
        if (m_count + vertices > m_vertices.Length)
            Array.Resize(ref m_vertices, Math.Max(m_vertices.Length * 2, m_count + vertices));
        m_count += vertices;
        return m_vertices.AsSpan(m_count - vertices, vertices);
    }
}
