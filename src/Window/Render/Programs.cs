using OVMod.Engine.Models;
using OVMod.Engine.Rendering;

namespace OVMod.Window.Render;

/// <summary>
/// The shader programs for one quality level, each made when it is first needed. Without a graphics card every branch of a
/// program costs time, whether a pixel takes it or not, so at the lowest level each surface and each kind of sprite has a
/// program of its own. A graphics card skips branches and prefers fewer draw calls, so the other levels have one for all.
/// </summary>
internal sealed class Programs(Func<string, string> read, Quality quality) : IDisposable
{
    private readonly List<GpuProgram> m_made = [];
    private readonly GpuProgram?[] m_solids = new GpuProgram?[SurfaceCount], m_sprites = new GpuProgram?[Enum.GetValues<SpriteKind>().Length], m_finishes = new GpuProgram?[4];

    /// <summary>The number of programs that were made.</summary>
    public int Count => m_made.Count;

    public static int SurfaceCount { get; } = Enum.GetValues<Surface>().Length;

    /// <summary>True when <see cref="Solid"/> and <see cref="Sprite"/> return a program for one surface or kind only.</summary>
    public bool AreSplit => quality == Quality.Low;

    public GpuProgram Depth => field ??= Make("solid.vert", "depth");
    public GpuProgram Silhouette => field ??= Make("solid.vert", "silhouette");
    public GpuProgram SilhouetteFill => field ??= Make("silhouette-fill.vert", "silhouette-fill");
    public GpuProgram Planet => field ??= Make("planet.vert", "planet");
    public GpuProgram Nebula => field ??= Picture("nebula");
    public GpuProgram Backdrop => field ??= Picture("backdrop");
    public GpuProgram Sky => field ??= Picture("sky");
    public GpuProgram Air => field ??= Picture("air");
    public GpuProgram Fill => field ??= Picture("fill");
    public GpuProgram Occlusion => field ??= Picture("occlusion");
    public GpuProgram Smooth => field ??= Picture("smooth");
    public GpuProgram Shafts => field ??= Picture("shafts");
    public GpuProgram Shrink => field ??= Picture("shrink");
    public GpuProgram Grow => field ??= Picture("grow");
    public GpuProgram Edges => field ??= Picture("edges");
    public GpuProgram Copy => field ??= Picture("copy");

    public GpuProgram Solid(Surface surface) =>
        AreSplit ? m_solids[(int)surface] ??= Make("solid.vert", "solid", $"#define SURFACE {(int)surface}\n") : m_solids[0] ??= Make("solid.vert", "solid");

    public GpuProgram Sprite(SpriteKind kind) =>
        AreSplit ? m_sprites[(int)kind] ??= Make("sprite.vert", "sprite", $"#define KIND {(int)kind}\n") : m_sprites[0] ??= Make("sprite.vert", "sprite");

    /// <param name="isCutOut">True for a picture whose background stays transparent</param>
    /// <param name="isSoft">True when what is far away is blurred</param>
    public GpuProgram Finish(bool isCutOut, bool isSoft) =>
        m_finishes[(isCutOut ? 1 : 0) + (isSoft ? 2 : 0)] ??= Picture("finish", (isCutOut ? "#define CUT_OUT\n" : "") + (isSoft ? "#define SOFT\n" : ""));

    private GpuProgram Picture(string name, string defines = "") => Make("screen.vert", name, defines);

    private GpuProgram Make(string vertex, string fragment, string defines = "")
    {
        m_made.Add(new GpuProgram(read, vertex, fragment + ".frag", $"#define QUALITY {(int)quality}\n{defines}"));
        return m_made[^1];
    }

    public void Dispose()
    {
        foreach (var program in m_made)
            program.Dispose();
    }
}
