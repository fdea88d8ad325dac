using System.Runtime.InteropServices;

namespace OVMod.Engine.Ui;

/// <summary>One corner as the graphics card gets it.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct UiVertex
{
    /// <summary>In the world; for the screen, units from its middle.</summary>
    public Vector3 Position;
    public Vector2 Uv;

    /// <summary>Red in the lowest byte.</summary>
    public uint Color;

    /// <summary>Which of the run's textures; see <see cref="UiBatch"/>.</summary>
    public float Slot;

    /// <summary>Distances to the four edges of the clipped window, as shares of its fading: each kept within 0 and 1, their product fades the pixel.</summary>
    public Vector4 Clip;
}

/// <summary>Quads that are drawn in one call.</summary>
public readonly record struct UiRun(int FirstVertex, int VertexCount, int FirstTexture, int TextureCount);

/// <summary>
/// All that the widgets of one view show, as plain quads in drawing order: four corners each, two triangles 0-1-2 and
/// 0-2-3. Slot <see cref="Plain"/> has no picture, <see cref="Text"/> takes its alpha from the glyph store, 0 and more
/// stand for the run's textures. Filling it again allocates nothing.
/// </summary>
public sealed class UiBatch
{
    public const float Plain = -1, Text = -2;

    /// <summary>Most textures a run can have, beside the glyphs.</summary>
    public const int Slots = 7;

    private UiVertex[] _vertices = new UiVertex[4096];
    private UiRun[] _runs = new UiRun[16];
    private readonly List<Texture> _textures = [];
    private int _count, _runCount, _runStart, _textureStart;

    public ReadOnlySpan<UiVertex> Vertices => _vertices.AsSpan(0, _count);
    public ReadOnlySpan<UiRun> Runs => _runs.AsSpan(0, _runCount);

    /// <summary>The textures of all runs, one run's after the other's.</summary>
    public IReadOnlyList<Texture> Textures => _textures;

    public int QuadCount => _count / 4;

    public void Clear()
    {
        _textures.Clear();
        _count = _runCount = _runStart = _textureStart = 0;
    }

    /// <summary>Ends the last run; call it once after filling.</summary>
    public void Close()
    {
        if (_count == _runStart) return;
        if (_runCount == _runs.Length) Array.Resize(ref _runs, _runCount * 2);
        _runs[_runCount++] = new UiRun(_runStart, _count - _runStart, _textureStart, _textures.Count - _textureStart);
        _runStart = _count;
        _textureStart = _textures.Count;
    }

    /// <summary>The slot of a texture in the run that is being filled; begins a new run when all slots are taken.</summary>
    public float SlotOf(Texture? texture)
    {
        if (texture == null) return Plain;
        for (int i = _textures.Count - 1; i >= _textureStart; i--)
            if (ReferenceEquals(_textures[i], texture)) return i - _textureStart;
        if (_textures.Count - _textureStart == Slots) Close();
        _textures.Add(texture);
        return _textures.Count - 1 - _textureStart;
    }

    internal Span<UiVertex> Add(int vertices)
    {
        if (_count + vertices > _vertices.Length) Array.Resize(ref _vertices, Math.Max(_vertices.Length * 2, _count + vertices));
        _count += vertices;
        return _vertices.AsSpan(_count - vertices, vertices);
    }
}
