using System.Numerics;
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>All render targets for one size of view.</summary>
internal sealed class FrameTargets : IDisposable
{
    private const int Halvings = 7;

    private GpuTarget? m_silhouette;

    public FrameTargets(int width, int height, int samples)
    {
        (Width, Height, Samples) = (width, height, samples);
        int w = width * samples, h = height * samples, halfWidth = Math.Max(1, width / 2), halfHeight = Math.Max(1, height / 2);
        Scene = new(w, h, depth: true);
        Depth = new(w, h, colour: null, depth: true, sharedDepth: Scene.Depth);
        Colour = new(w, h, sharedColour: Scene.Colour);
        Mirror = new(halfWidth, halfHeight, depth: true);
        Occlusion = new(width, height, PixelFormat.UncompressedR8G8B8A8);
        OcclusionDraft = new(width, height, PixelFormat.UncompressedR8G8B8A8);
        Shafts = new(halfWidth, halfHeight);
        ShaftsDraft = new(halfWidth, halfHeight);
        Finished = new(width, height, PixelFormat.UncompressedR8G8B8A8);
        Bloom = new GpuTarget[Halvings];
        for (var i = 0; i < Halvings; i++)
            Bloom[i] = new(Math.Max(width >> (i + 1), 4), Math.Max(height >> (i + 1), 4));
    }

    public int Width { get; }
    public int Height { get; }
    public int Samples { get; }

    /// <summary>Colour and depth together, then each of them alone, so that effects can read the depth while they change the colour.</summary>
    public GpuTarget Scene { get; }
    public GpuTarget Depth { get; }
    public GpuTarget Colour { get; }
    public GpuTarget Mirror { get; }

    /// <summary>For one silhouette at a time, with a depth of its own. Made in the first battle.</summary>
    public GpuTarget Silhouette => m_silhouette ??= new(Scene.Width, Scene.Height, PixelFormat.UncompressedR8G8B8A8, depth: true);

    public GpuTarget Occlusion { get; }
    public GpuTarget OcclusionDraft { get; private set; }
    public GpuTarget Shafts { get; }
    public GpuTarget ShaftsDraft { get; }
    public GpuTarget Finished { get; private set; }
    public GpuTarget[] Bloom { get; }

    /// <summary>The number of the frame in which the targets were last used.</summary>
    public int Used { get; set; }

    /// <summary>The part of the screen whose picture is in <see cref="Finished"/>; null when it holds none of the screen.</summary>
    public Vector4? Shown { get; set; }

    /// <summary>Whether the edges in <see cref="Finished"/> need no more smoothing.</summary>
    public bool IsSmooth { get; set; }

    /// <summary>Takes the smoothed copy of the finished picture in its place.</summary>
    public void TakeSmooth()
    {
        (Finished, OcclusionDraft) = (OcclusionDraft, Finished);
        IsSmooth = true;
    }

    public void Dispose()
    {
        foreach (var target in (GpuTarget[])[Depth, Colour, Scene, Mirror, Occlusion, OcclusionDraft, Shafts, ShaftsDraft, Finished, .. Bloom])
            target.Dispose();
        m_silhouette?.Dispose();
    }
}
