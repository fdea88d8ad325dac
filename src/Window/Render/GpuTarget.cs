/*
 * Wraps a framebuffer whose textures are either made here or borrowed from another target. The
 * constructor settles the ownership, attaches what there is and checks the result; Begin directs
 * drawing to it, and Dispose frees only the target's own textures. FrameTargets uses borrowing to
 * see one scene's colour and depth together or apart, and disposes the borrowers before the owner.
 */
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>A framebuffer with a colour texture, a depth texture, or both. Several targets can share a depth texture.</summary>
internal sealed unsafe class GpuTarget : IDisposable
{
    private readonly bool m_ownsColour, m_ownsDepth;

    public GpuTarget(int width, int height, PixelFormat? colour = PixelFormat.UncompressedR16G16B16A16, bool depth = false, uint sharedColour = 0, uint sharedDepth = 0)
    {
        (Width, Height) = (width, height);
        Id = Rlgl.LoadFramebuffer();
        Rlgl.EnableFramebuffer(Id);
        (m_ownsColour, m_ownsDepth) = (colour != null && sharedColour == 0, depth && sharedDepth == 0);
        Colour = sharedColour;
        Depth = sharedDepth;
        // A shared texture wins over the colour and depth arguments: its id is attached as it is,
        // and neither made nor filtered here.
        if (m_ownsColour)
        {
            Colour = Rlgl.LoadTexture(null, width, height, colour!.Value, 1);
            Gl.Filter(Colour, smooth: true);
        }
        if (m_ownsDepth)
        {
            Depth = Rlgl.LoadTextureDepth(width, height, false);
            Gl.Filter(Depth, smooth: false);
        }
        if (Colour != 0)
            Rlgl.FramebufferAttach(Id, Colour, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (Depth != 0)
            Rlgl.FramebufferAttach(Id, Depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        // Must come before the check below, which can fail while a missing colour buffer is still
        // selected.
        if (Colour == 0)
            Gl.UseNoColour(Id);
        if (!Rlgl.FramebufferComplete(Id))
            throw new InvalidOperationException($"The graphics card refuses a target of {width} x {height}");
    }

    public uint Id { get; }
    public uint Colour { get; }
    public uint Depth { get; }
    public int Width { get; }
    public int Height { get; }

    public void Begin(bool clear = true)
    {
        Rlgl.EnableFramebuffer(Id);
        Rlgl.Viewport(0, 0, Width, Height);
        // Clearing also wipes borrowed textures for their owner, so passes that build on earlier
        // drawing give false.
        if (!clear)
            return;
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
    }

    public void Dispose()
    {
        if (m_ownsColour)
            Rlgl.UnloadTexture(Colour);
        // Unloading a framebuffer also deletes its depth texture, so a shared one is detached first.
        if (Depth != 0 && !m_ownsDepth)
            Rlgl.FramebufferAttach(Id, 0, FramebufferAttachType.Depth, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.UnloadFramebuffer(Id);
    }
}
