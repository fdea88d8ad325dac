using System.Numerics;
using System.Runtime.InteropServices;
using OVMod.Engine.Rendering;
using Raylib_cs;

namespace OVMod.Window.Render;

/// <summary>Paints nebulae and planet into a cube map whenever a look asks for other ones; they stand still, so a picture only reads them.</summary>
internal sealed unsafe class SkyPainter : IDisposable
{
    private readonly record struct Key(float Nebula, Vector3 Planet, float Radius, Vector4 Settings, Vector3 Sun, PlanetLook Look);

    /// <summary>Directions of a cube map's faces for u and v from -1 to 1, as the card reads them.</summary>
    private static readonly (Vector3 Forward, Vector3 Right, Vector3 Up)[] s_faces =
    [
        (Vector3.UnitX, -Vector3.UnitZ, -Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitY),
        (Vector3.UnitY, Vector3.UnitX, Vector3.UnitZ), (-Vector3.UnitY, Vector3.UnitX, -Vector3.UnitZ),
        (Vector3.UnitZ, Vector3.UnitX, -Vector3.UnitY), (-Vector3.UnitZ, -Vector3.UnitX, -Vector3.UnitY),
    ];

    private readonly List<(Key Key, uint Map)> _skies = [];
    private readonly uint _framebuffer = Rlgl.LoadFramebuffer();
    private readonly int _size;

    public SkyPainter(int size) => _size = size;

    /// <summary>The sky of a look; two are kept, so that two scenes can take turns.</summary>
    public uint Of(SceneLook look, GpuProgram program, ScreenTriangle screen)
    {
        var key = new Key(look.Nebula, look.Planet, look.PlanetRadius, new(look.PlanetRadius, look.PlanetLight, look.PlanetScale, look.PlanetSeed), look.KeyDirection, look.PlanetLook);
        for (int i = 0; i < _skies.Count; i++)
        {
            if (_skies[i].Key == key)
                return _skies[i].Map;
        }
        uint map;
        if (_skies.Count < 2)
        {
            map = MakeMap(_size);
        }
        else
        {
            map = _skies[0].Map;
            _skies.RemoveAt(0);
        }
        Paint(map, key, program, screen);
        _skies.Add((key, map));
        return map;
    }

    public static void Set(GpuProgram program, PlanetLook look) => program.Set("planetSea", look.Sea).Set("planetLand", look.Land).Set("planetPeak", look.Peak)
        .Set("planetWeather", new Vector3(look.Water, look.Cloud, look.Fire));

    /// <summary>Raylib makes cube maps of 16-bit floats only out of data, so it gets black ones.</summary>
    private static uint MakeMap(int size)
    {
        void* black = NativeMemory.AllocZeroed((nuint)size * (nuint)size * 6 * 8);
        uint map = Rlgl.LoadTextureCubemap(black, size, PixelFormat.UncompressedR16G16B16A16, 1);
        NativeMemory.Free(black);
        return map;
    }

    private void Paint(uint map, in Key key, GpuProgram program, ScreenTriangle screen)
    {
        program.Use().Set("planetAt", key.Planet).Set("planetSettings", key.Settings).Set("sun", key.Sun).Set("nebula", key.Nebula);
        Set(program, key.Look);
        for (int i = 0; i < 6; i++)
        {
            Rlgl.FramebufferAttach(_framebuffer, map, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.CubemapPositiveX + i, 0);
            Rlgl.EnableFramebuffer(_framebuffer); // attaching lets go of it
            Rlgl.Viewport(0, 0, _size, _size);
            program.Set("faceForward", s_faces[i].Forward).Set("faceRight", s_faces[i].Right).Set("faceUp", s_faces[i].Up);
            screen.Draw();
        }
    }

    public void Dispose()
    {
        foreach (var (_, map) in _skies)
            Rlgl.UnloadTexture(map);
        Rlgl.UnloadFramebuffer(_framebuffer);
    }
}

/// <summary>One triangle over the whole target, for passes that work on pictures.</summary>
internal sealed unsafe class ScreenTriangle : IDisposable
{
    private readonly uint _array, _vertices;

    public ScreenTriangle()
    {
        _array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(_array);
        float* corners = stackalloc float[] { -1, -1, 3, -1, -1, 3 };
        _vertices = Rlgl.LoadVertexBuffer(corners, 6 * sizeof(float), false);
        Gl.Attribute(0, 2, Gl.Float, false, 2 * sizeof(float), 0);
        Rlgl.DisableVertexArray();
    }

    public void Draw()
    {
        Rlgl.EnableVertexArray(_array);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.DisableVertexArray();
    }

    public void Dispose()
    {
        Rlgl.UnloadVertexArray(_array);
        Rlgl.UnloadVertexBuffer(_vertices);
    }
}
