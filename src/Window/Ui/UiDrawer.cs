using System.Numerics;
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Window.Render;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>Draws widgets: those of the screen over everything else, and those in the scene with the camera's matrix.</summary>
public sealed unsafe class UiDrawer : IDisposable
{
    private const int MostQuads = 16384; // the most that 16-bit indices can address

    /// <summary>The alpha, of 255, from which a page hides the scene. An opaque widget covers a change of scenes, and the new scene must get ready behind it.</summary>
    private const uint LeastCover = 225, MostCover = 254;

    private const int Buffers = 3; // the graphics card may still be reading the last two

    private const string VertexCode = """
        layout(location = 0) in vec3 place;
        layout(location = 1) in vec2 uv;
        layout(location = 2) in vec4 colour;
        layout(location = 3) in vec4 clip;
        uniform mat4 view;
        out vec2 at;
        out vec4 paint, edge;
        void main() {
            gl_Position = view * vec4(place, 1.0);
            at = uv;
            paint = vec4(colour.rgb * colour.a, colour.a);
            edge = clip;
        }
        """;

    private const string FragmentCode = """
        in vec2 at;
        in vec4 paint, edge;
        uniform sampler2D source;
        out vec4 result;
        void main() {
            vec4 e = clamp(edge, 0.0, 1.0);
            result = SOURCE * paint * (e.x * e.y * e.z * e.w);
        }
        """;

    private readonly GpuProgram m_plain = Program("vec4(1.0)");
    private readonly GpuProgram m_text = Program("texture(source, at).r");
    private readonly GpuProgram m_picture = Program("texture(source, at, -0.5)"); // sprites are stored at twice their size; this makes them sharper
    private readonly uint[] m_arrays = new uint[Buffers], m_vertices = new uint[Buffers];
    private readonly int[] m_sizes = new int[Buffers];
    private readonly uint m_indices;
    private readonly GlyphStore m_glyphs = new();
    private readonly TextureStore m_textures = new();
    private readonly UiPainter m_screenPainter = new(), m_scenePainter = new();
    private readonly UiBatch m_screen = new(), m_scene = new();
    private int m_buffer, m_screenVersion;

    public UiDrawer()
    {
        var indices = new ushort[MostQuads * 6];
        for (var i = 0; i < MostQuads; i++)
            for (var corner = 0; corner < 6; corner++)
                indices[i * 6 + corner] = (ushort)(i * 4 + (corner < 3 ? corner : corner == 3 ? 0 : corner - 2));
        fixed (ushort* first = indices)
            m_indices = Rlgl.LoadVertexBufferElement(first, indices.Length * sizeof(ushort), false);
        for (var i = 0; i < Buffers; i++)
            m_arrays[i] = Rlgl.LoadVertexArray();
        UiPainter.Glyphs = m_glyphs;
    }

    /// <summary>When true, waits for textures that are still being decoded. Used for pictures that are saved.</summary>
    public bool IsPatient { get => m_textures.IsPatient; set => m_textures.IsPatient = value; }

    /// <summary>True when the widgets that <see cref="TakeScreen"/> has taken are the first with pictures. Those take long to upload.</summary>
    public bool AreFirst => m_textures.IsEmpty && m_screen.Textures.Count > 0;

    /// <summary>The number of draw calls in the last frame.</summary>
    public int Calls { get; private set; }

    /// <summary>Takes the widgets of all screens for the next picture. Returns true when a page hides almost the whole scene.</summary>
    public bool TakeScreen()
    {
        Paint(m_screen, ScreenView.Instance);
        m_screenVersion = m_glyphs.Version;
        var vertices = m_screen.Vertices;
        for (var i = 0; i < vertices.Length; i += 4)
            if (vertices[i].Slot == UiBatch.Plain && CoversScreen(vertices.Slice(i, 4)))
                return true;
        return false;
    }

    private static bool CoversScreen(ReadOnlySpan<UiVertex> quad)
    {
        float x = UiRoot.UnitsWide / 2f - 1, y = UiRoot.UnitsHigh / 2f - 1;
        float left = 0, right = 0, low = 0, high = 0;
        foreach (ref readonly var corner in quad)
        {
            if (corner.Color >> 24 is < LeastCover or > MostCover || corner.Clip != Vector4.One)
                return false;
            (left, right) = (MathF.Min(left, corner.Position.X), MathF.Max(right, corner.Position.X));
            (low, high) = (MathF.Min(low, corner.Position.Y), MathF.Max(high, corner.Position.Y));
        }
        return left <= -x && right >= x && low <= -y && high >= y;
    }

    /// <summary>Draws the widgets in the scene, then those that <see cref="TakeScreen"/> has taken.</summary>
    public void DrawScreen()
    {
        m_textures.Sweep();
        Calls = 0;
        for (var i = 0; i < Drawables.Cameras.Count; i++)
            if (Drawables.Cameras[i].Target == null)
                DrawScene(Drawables.Cameras[i]);
        if (m_screenVersion != m_glyphs.Version)
            Paint(m_screen, ScreenView.Instance);
        Draw(m_screen, Matrix4x4.CreateOrthographic(UiRoot.UnitsWide, UiRoot.UnitsHigh, -10_000, 10_000));
    }

    private void DrawScene(Camera camera)
    {
        Paint(m_scene, camera.Widgets);
        if (m_scene.Runs.IsEmpty)
            return;
        var view = camera.MakeView();
        int width = (int)(view.Area.Z * Screen.Width), height = (int)(view.Area.W * Screen.Height);
        Rlgl.Viewport((int)(view.Area.X * Screen.Width), Screen.Height - (int)(view.Area.Y * Screen.Height) - height, width, height);
        Draw(m_scene, RenderCamera.Of(view, (float)width / Math.Max(1, height)).View);
        Rlgl.Viewport(0, 0, Screen.Width, Screen.Height);
    }

    /// <summary>Draws a batch. If new glyphs have changed the texture meanwhile, it is drawn again.</summary>
    private void Paint(UiBatch batch, IUiView view)
    {
        var version = m_glyphs.Version;
        var painter = view.SceneMask == null ? m_screenPainter : m_scenePainter;
        painter.Paint(batch, view);
        if (m_glyphs.Version != version)
            painter.Paint(batch, view);
    }

    /// <summary>Draws a batch with a matrix for view and projection.</summary>
    private void Draw(UiBatch batch, in Matrix4x4 view)
    {
        if (batch.Runs.IsEmpty)
            return;
        Rlgl.DrawRenderBatchActive();
        Rlgl.DisableBackfaceCulling();
        Gl.Blend();
        Upload(batch.Vertices);
        foreach (ref readonly var run in batch.Runs)
        {
            for (var done = 0; done < run.VertexCount; done += MostQuads * 4)
                Draw(batch, run, run.FirstVertex + done, Math.Min(MostQuads * 4, run.VertexCount - done), view);
        }
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
    }

    /// <summary>Draws some quads of a run. Those that follow each other with the same texture go out in one call.</summary>
    private void Draw(UiBatch batch, in UiRun run, int first, int count, in Matrix4x4 view)
    {
        var vertices = batch.Vertices.Slice(first, count);
        PointAt(first);
        for (int from = 0, to; from < count; from = to)
        {
            var slot = vertices[from].Slot;
            for (to = from + 4; to < count && vertices[to].Slot == slot;)
                to += 4;
            var program = (slot == UiBatch.Text ? m_text : slot == UiBatch.Plain ? m_plain : m_picture).Use().Set("view", view);
            if (slot != UiBatch.Plain)
                program.Texture("source", slot == UiBatch.Text ? m_glyphs.Texture : m_textures.Get(batch.Textures[run.FirstTexture + (int)slot]));
            Rlgl.DrawVertexArrayElements(from / 4 * 6, (to - from) / 4 * 6, null);
            Calls++;
        }
    }

    private static GpuProgram Program(string source) => new(name => name == "vertex" ? VertexCode : FragmentCode, "vertex", "fragment", $"#define SOURCE {source}\n");

    private void Upload(ReadOnlySpan<UiVertex> vertices)
    {
        m_buffer = (m_buffer + 1) % Buffers;
        Rlgl.EnableVertexArray(m_arrays[m_buffer]);
        var size = vertices.Length * sizeof(UiVertex);
        if (size > m_sizes[m_buffer])
        {
            if (m_vertices[m_buffer] != 0)
                Rlgl.UnloadVertexBuffer(m_vertices[m_buffer]);
            m_sizes[m_buffer] = size * 2;
            m_vertices[m_buffer] = Rlgl.LoadVertexBuffer(null, size * 2, true);
        }
        Rlgl.EnableVertexBuffer(m_vertices[m_buffer]);
        Rlgl.EnableVertexBufferElement(m_indices);
        fixed (UiVertex* first = vertices)
            Rlgl.UpdateVertexBuffer(m_vertices[m_buffer], first, size, 0);
    }

    /// <summary>Makes the indices start at a vertex.</summary>
    private static void PointAt(int vertex)
    {
        int size = sizeof(UiVertex), at = vertex * size;
        Gl.Attribute(0, 3, Gl.Float, false, size, at);
        Gl.Attribute(1, 2, Gl.Float, false, size, at + 12);
        Gl.Attribute(2, 4, Gl.UnsignedByte, true, size, at + 20);
        Gl.Attribute(3, 4, Gl.Float, false, size, at + 28);
    }

    public void Dispose()
    {
        UiPainter.Glyphs = null;
        m_glyphs.Dispose();
        m_textures.Dispose();
        m_plain.Dispose();
        m_text.Dispose();
        m_picture.Dispose();
        for (var i = 0; i < Buffers; i++)
        {
            Rlgl.UnloadVertexArray(m_arrays[i]);
            if (m_vertices[i] != 0)
                Rlgl.UnloadVertexBuffer(m_vertices[i]);
        }
        Rlgl.UnloadVertexBuffer(m_indices);
    }
}
