namespace OVMod.Window.Render;

/// <summary>The shader programs for one quality level.</summary>
internal sealed class Programs(Func<string, string> read, int quality) : IDisposable
{
    public GpuProgram Depth { get; } = new(read, "solid.vert", "depth.frag", quality);
    public GpuProgram Solid { get; } = new(read, "solid.vert", "solid.frag", quality);
    public GpuProgram Sprite { get; } = new(read, "sprite.vert", "sprite.frag", quality);
    public GpuProgram Planet { get; } = new(read, "planet.vert", "planet.frag", quality);
    public GpuProgram Space { get; } = Picture(read, "space", quality);
    public GpuProgram Sky { get; } = Picture(read, "sky", quality);
    public GpuProgram Air { get; } = Picture(read, "air", quality);
    public GpuProgram Fill { get; } = Picture(read, "fill", quality);
    public GpuProgram Occlusion { get; } = Picture(read, "occlusion", quality);
    public GpuProgram Smooth { get; } = Picture(read, "smooth", quality);
    public GpuProgram Shafts { get; } = Picture(read, "shafts", quality);
    public GpuProgram Shrink { get; } = Picture(read, "shrink", quality);
    public GpuProgram Grow { get; } = Picture(read, "grow", quality);
    public GpuProgram Finish { get; } = Picture(read, "finish", quality);
    public GpuProgram Edges { get; } = Picture(read, "edges", quality);

    private static GpuProgram Picture(Func<string, string> read, string name, int quality) => new(read, "screen.vert", name + ".frag", quality);

    public void Dispose()
    {
        foreach (var program in (GpuProgram[])[Depth, Solid, Sprite, Planet, Space, Sky, Air, Fill, Occlusion, Smooth, Shafts, Shrink, Grow, Finish, Edges])
            program.Dispose();
    }
}
