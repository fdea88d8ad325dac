using System.Numerics;
using System.Runtime.InteropServices;
using OVMod.Engine.Rendering;
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>
/// Draws nebulae and planet into a cube map. This happens only when a scene needs another sky; after that, a frame just
/// reads the map.
/// </summary>
internal sealed unsafe class SkyPainter : IDisposable
{
    private readonly record struct Key(float Nebula, Vector3 Planet, float Radius, Vector4 Settings, Vector3 Sun, PlanetLook Look);

    /// <summary>The directions of the cube map's faces, in the order that the graphics card expects.</summary>
    private static readonly (Vector3 Forward, Vector3 Right, Vector3 Up)[] s_faces =
    [
        (Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitY),
        (Vector3.UnitY, Vector3.UnitX, Vector3.UnitZ), (-Vector3.UnitY, Vector3.UnitX, -Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitY), (-Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY),
    ];

    /// <summary>The size of a first, coarse sky. It is shown while the real one is drawn face by face.</summary>
    private const int DraftSize = 256;

    private sealed class Sky(Key key, uint map)
    {
        public readonly Key Key = key;
        public readonly uint Map = map;
        public uint Draft;
        public bool HasDraft;
        public int Faces; // number of faces that are drawn
    }

    private readonly List<Sky> m_skies = [];
    private readonly uint m_framebuffer = Rlgl.LoadFramebuffer();
    private readonly int m_size;

    public SkyPainter(int size) => m_size = size;

    /// <summary>The cube map for a scene's look. The last two are kept, so that two scenes can be shown in turn.</summary>
    /// <param name="atOnce">False to draw a little in each frame, so that a running game does not stop. Returns 0 while there is nothing to show</param>
    public uint Of(SceneLook look, Programs programs, ScreenTriangle screen, bool atOnce)
    {
        var key = new Key(look.Nebula, look.Planet, look.PlanetRadius, new(look.PlanetRadius, look.PlanetLight, look.PlanetScale, look.PlanetSeed), Rounded(look.KeyDirection), look.PlanetLook);
        Sky? sky = null;
        foreach (var known in m_skies)
        {
            if (known.Key == key)
                sky = known;
        }
        if (sky == null)
        {
            var map = m_skies.Count < 2 ? MakeMap(m_size) : Forget(m_skies[0]);
            m_skies.Add(sky = new Sky(key, map));
            if (!atOnce)
            {
                sky.Draft = MakeMap(DraftSize);
                PaintNebulae(sky.Draft, DraftSize, key, programs, screen, 0, 6);
                sky.HasDraft = key.Radius <= 0;
                return sky.HasDraft ? sky.Draft : 0;
            }
        }
        if (!sky.HasDraft && !atOnce)
        {
            PaintPlanet(sky.Draft, DraftSize, key, programs, screen, 0, 6);
            sky.HasDraft = true;
            return sky.Draft;
        }
        if (sky.Faces < 6)
        {
            var until = atOnce ? 6 : sky.Faces + 1;
            PaintNebulae(sky.Map, m_size, key, programs, screen, sky.Faces, until);
            if (key.Radius > 0)
                PaintPlanet(sky.Map, m_size, key, programs, screen, sky.Faces, until);
            sky.Faces = until;
        }
        if (sky.Faces < 6)
            return sky.Draft;
        DropDraft(sky);
        return sky.Map;
    }

    /// <summary>Rounds the sun's direction, so that a tiny change does not redraw the sky.</summary>
    private static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.X, 2), MathF.Round(v.Y, 2), MathF.Round(v.Z, 2));

    private uint Forget(Sky sky)
    {
        DropDraft(sky);
        m_skies.Remove(sky);
        return sky.Map;
    }

    private static void DropDraft(Sky sky)
    {
        if (sky.Draft != 0)
            Rlgl.UnloadTexture(sky.Draft);
        sky.Draft = 0;
    }

    public static void Set(GpuProgram program, PlanetLook look) => program.Set("planetSea", look.Sea).Set("planetLand", look.Land).Set("planetPeak", look.Peak)
        .Set("planetWeather", new Vector3(look.Water, look.Cloud, look.Fire));

    /// <summary>Raylib can only create cube maps of 16-bit floats from data, so this one starts black.</summary>
    private static uint MakeMap(int size)
    {
        var black = NativeMemory.AllocZeroed((nuint)size * (nuint)size * 6 * 8);
        var map = Rlgl.LoadTextureCubemap(black, size, PixelFormat.UncompressedR16G16B16A16, 1);
        NativeMemory.Free(black);
        return map;
    }

    private void PaintNebulae(uint map, int size, in Key key, Programs programs, ScreenTriangle screen, int from, int to)
    {
        Gl.Blend(Gl.Zero); // covers all, as without blending, but for that Mesa would compile the shader twice
        PaintFaces(programs.Nebula.Use().Set("nebula", key.Nebula), map, size, screen, from, to);
        Rlgl.DisableColorBlend();
    }

    private void PaintPlanet(uint map, int size, in Key key, Programs programs, ScreenTriangle screen, int from, int to)
    {
        Gl.Blend();
        var program = programs.Backdrop.Use().Set("planetAt", key.Planet).Set("planetSettings", key.Settings).Set("sun", key.Sun);
        Set(program, key.Look);
        PaintFaces(program, map, size, screen, from, to);
        Rlgl.DisableColorBlend();
    }

    private void PaintFaces(GpuProgram program, uint map, int size, ScreenTriangle screen, int from, int to)
    {
        for (var i = from; i < to; i++)
        {
            Rlgl.FramebufferAttach(m_framebuffer, map, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.CubemapPositiveX + i, 0);
            Rlgl.EnableFramebuffer(m_framebuffer); // attaching a texture has disabled the framebuffer
            Rlgl.Viewport(0, 0, size, size);
            program.Set("faceForward", s_faces[i].Forward).Set("faceRight", s_faces[i].Right).Set("faceUp", s_faces[i].Up);
            screen.Draw();
        }
    }

    public void Dispose()
    {
        foreach (var sky in m_skies)
        {
            DropDraft(sky);
            Rlgl.UnloadTexture(sky.Map);
        }
        Rlgl.UnloadFramebuffer(m_framebuffer);
    }
}
