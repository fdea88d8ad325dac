using OVMod.Engine;
using OVMod.Window.Render;
using Raylib_cs;
using EngineTexture = OVMod.Engine.Texture;

namespace OVMod.Window.Ui;

/// <summary>Brings textures to the graphics card when they are first drawn. Colours are multiplied by alpha on the way, so that edges stay clean at any size.</summary>
internal sealed unsafe class TextureStore : IDisposable
{
    private sealed class Entry(uint id, int version)
    {
        public readonly uint Id = id;
        public readonly int Version = version;
        public int LastUse;
    }

    private const int PicturesKept = 600;

    private readonly Dictionary<EngineTexture, Entry> _entries = [];
    private readonly List<EngineTexture> _old = [];
    private int _picture;

    private readonly uint _nothing = Nothing();

    /// <summary>The card's number for a texture; a clear one where there is nothing to show.</summary>
    public uint Get(EngineTexture texture)
    {
        if (SceneRenderer.PictureIn(texture) is > 0 and uint drawn) return drawn;
        if (_entries.TryGetValue(texture, out Entry? entry) && entry.Version == texture.Version)
        {
            entry.LastUse = _picture;
            return entry.Id;
        }
        if (entry != null) Unload(entry);
        entry = new Entry(Load(texture), texture.Version) { LastUse = _picture };
        _entries[texture] = entry;
        return entry.Id;
    }

    /// <summary>Once a picture: lets go what has not been drawn for long.</summary>
    public void Sweep()
    {
        if (++_picture % 120 != 0) return;
        foreach ((EngineTexture texture, Entry entry) in _entries)
            if (_picture - entry.LastUse > PicturesKept) _old.Add(texture);
        foreach (EngineTexture texture in _old)
            if (_entries.Remove(texture, out Entry? entry)) Unload(entry);
        _old.Clear();
    }

    private static uint Nothing()
    {
        uint clear = 0;
        return Rlgl.LoadTexture(&clear, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
    }

    private uint Load(EngineTexture texture)
    {
        if (texture.Pixels is { } pixels) return Upload(texture, (byte[])pixels.Clone(), texture.Width, texture.Height);
        if (texture.File.IsEmpty) return _nothing;
        Image image;
        fixed (byte* file = texture.File.Span)
        fixed (byte* kind = texture.File.Span[0] == 0x89 ? ".png\0"u8 : ".jpg\0"u8)
            image = Raylib.LoadImageFromMemory((sbyte*)kind, file, texture.File.Length);
        if (image.Data == null)
        {
            Log.Error($"The picture {texture.Name} cannot be read");
            return _nothing;
        }
        Raylib.ImageFormat(&image, PixelFormat.UncompressedR8G8B8A8);
        byte[] own = new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * 4).ToArray();
        (int width, int height) = (image.Width, image.Height);
        Raylib.UnloadImage(image);
        return Upload(texture, own, width, height);
    }

    private static uint Upload(EngineTexture texture, byte[] pixels, int width, int height)
    {
        for (int i = 0; i < pixels.Length; i += 4)
        {
            int alpha = pixels[i + 3];
            if (alpha == 255) continue;
            pixels[i] = (byte)((pixels[i] * alpha + 127) / 255);
            pixels[i + 1] = (byte)((pixels[i + 1] * alpha + 127) / 255);
            pixels[i + 2] = (byte)((pixels[i + 2] * alpha + 127) / 255);
        }
        uint id;
        fixed (byte* first = pixels) id = Rlgl.LoadTexture(first, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Gl.Filter(id, true, texture.Repeats ? Gl.Repeat : Gl.ClampToEdge);
        if (texture.HasMipmaps)
        {
            int levels = 1;
            Rlgl.GenTextureMipmaps(id, width, height, PixelFormat.UncompressedR8G8B8A8, &levels);
            Rlgl.TextureParameters(id, Gl.MinFilter, Gl.LinearMipmapLinear);
        }
        return id;
    }

    private void Unload(Entry entry)
    {
        if (entry.Id != _nothing) Rlgl.UnloadTexture(entry.Id);
    }

    public void Dispose()
    {
        foreach (Entry entry in _entries.Values) Unload(entry);
        _entries.Clear();
        Rlgl.UnloadTexture(_nothing);
    }
}
