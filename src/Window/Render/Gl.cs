using System.Runtime.InteropServices;
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>Constants and calls of OpenGL that Rlgl does not name.</summary>
internal static unsafe class Gl
{
    public const int UnsignedByte = 0x1401, Short = 0x1402, Float = 0x1406;
    public const int MagFilter = 0x2800, MinFilter = 0x2801, WrapS = 0x2802, WrapT = 0x2803;
    public const int Nearest = 0x2600, Linear = 0x2601, LinearMipmapNearest = 0x2701, LinearMipmapLinear = 0x2703, Repeat = 0x2901, ClampToEdge = 0x812F;
    public const int Zero = 0, One = 1, OneMinusSourceAlpha = 0x0303, Add = 0x8006;
    public const int CullBack = 1, CullFront = 0;

    private static readonly string[] s_softwareRenderers = ["llvmpipe", "softpipe", "SwiftShader", "Software", "Microsoft Basic Render", "GDI Generic"];

    private static readonly nint s_library = NativeLibrary.Load(
        OperatingSystem.IsWindows() ? "opengl32.dll" : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL" : "libGL.so.1");

    /// <summary>Whether the processor does the work of a graphics card, by the names that such renderers give themselves.</summary>
    public static bool IsSoftware { get; } = Array.Exists(s_softwareRenderers, RendererName().Contains);

    private static string RendererName() =>
        Marshal.PtrToStringUTF8(((delegate* unmanaged<int, nint>)NativeLibrary.GetExport(s_library, "glGetString"))(0x1F01)) ?? "";

    /// <summary>Detaches the colour buffers of a framebuffer. OpenGL 3.3 needs that if there is no colour texture, and Rlgl cannot do it.</summary>
    public static void UseNoColour(uint framebuffer)
    {
        Rlgl.EnableFramebuffer(framebuffer);
        ((delegate* unmanaged<int, void>)NativeLibrary.GetExport(s_library, "glDrawBuffer"))(0);
        ((delegate* unmanaged<int, void>)NativeLibrary.GetExport(s_library, "glReadBuffer"))(0);
    }

    public static void Filter(uint texture, bool smooth, int wrap = ClampToEdge)
    {
        Rlgl.TextureParameters(texture, MinFilter, smooth ? Linear : Nearest);
        Rlgl.TextureParameters(texture, MagFilter, smooth ? Linear : Nearest);
        Rlgl.TextureParameters(texture, WrapS, wrap);
        Rlgl.TextureParameters(texture, WrapT, wrap);
    }

    public static void Attribute(uint index, int size, int type, bool normalised, int stride, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, type, normalised, stride, offset);
        Rlgl.EnableVertexAttribute(index);
    }

    /// <summary>Switches blending on for premultiplied colours: an alpha of 0 adds the colour, and an alpha of 1 covers.</summary>
    public static void Blend(int target = OneMinusSourceAlpha)
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactors(One, target, Add);
        Rlgl.SetBlendMode(BlendMode.Custom);
    }
}
