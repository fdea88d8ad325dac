using OVMod.Engine;
using OVMod.Window.Render;
using Raylib_cs;
using EngineTexture = OVMod.Engine.Texture;

namespace OVMod.Window.Ui;

/// <summary>
/// Uploads textures to the graphics card when they are first drawn. Files are decoded on another thread, so a new atlas
/// appears some frames later instead of stopping the game. Colours are multiplied by alpha, which keeps edges clean at any
/// size.
/// </summary>
internal sealed unsafe class TextureStore : IDisposable
{
    private readonly record struct Unpacked(int Width, int Height, byte[] Pixels);

    private sealed class Entry(int version)
    {
        public readonly int Version = version;
        public Task<Unpacked>? Unpacking;
        public uint Id;
        public int LastUse;
        public long Bytes;
    }

    private const long MostBytes = 384 << 20;
    private const int PicturesKept = 600;

    private readonly Dictionary<EngineTexture, Entry> m_entries = [];
    private readonly List<EngineTexture> m_old = [];
    private readonly uint m_nothing = Nothing();
    private int m_picture;
    private long m_bytes;

    public bool IsEmpty => m_entries.Count == 0;

    /// <summary>When true, waits for a file instead of drawing nothing meanwhile. Used for pictures that are saved.</summary>
    public bool IsPatient { get; set; }

    /// <summary>The OpenGL id of a texture, or of a clear one while it is loading.</summary>
    public uint Get(EngineTexture texture)
    {
        if (SceneRenderer.PictureIn(texture) is > 0 and uint drawn)
            return drawn;
        if (!m_entries.TryGetValue(texture, out var entry) || entry.Version != texture.Version)
        {
            if (entry != null)
                Unload(entry);
            // The first texture is the atlas of the widgets, without which nothing can be drawn.
            var isFirst = m_entries.Count == 0;
            m_entries[texture] = entry = new Entry(texture.Version);
            if (texture.Pixels is { } pixels)
                Upload(texture, entry, Multiplied(new Unpacked(texture.Width, texture.Height, (byte[])pixels.Clone())));
            else if (!texture.File.IsEmpty)
                entry.Unpacking = UnpackBeside(texture);
            if (isFirst)
                entry.Unpacking?.Wait();
        }
        entry.LastUse = m_picture;
        if (entry.Unpacking is { } unpacking && (IsPatient || unpacking.IsCompleted))
        {
            entry.Unpacking = null;
            Upload(texture, entry, unpacking.GetAwaiter().GetResult());
        }
        return entry.Id != 0 ? entry.Id : m_nothing;
    }

    /// <summary>Called once a frame. If the textures use too much memory, frees those that were not drawn for a while.</summary>
    public void Sweep()
    {
        if (++m_picture % 120 != 0 || m_bytes < MostBytes)
            return;
        foreach ((var texture, var entry) in m_entries)
            if (m_picture - entry.LastUse > PicturesKept)
                m_old.Add(texture);
        foreach (var texture in m_old)
            if (m_entries.Remove(texture, out var entry))
                Unload(entry);
        m_old.Clear();
    }

    private static uint Nothing()
    {
        uint clear = 0;
        return Rlgl.LoadTexture(&clear, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
    }

    private static Task<Unpacked> UnpackBeside(EngineTexture texture) => Task.Run(() => Unpack(texture));

    private static Unpacked Unpack(EngineTexture texture)
    {
        Image image;
        fixed (byte* file = texture.File.Span)
        fixed (byte* kind = texture.File.Span[0] == 0x89 ? ".png\0"u8 : ".jpg\0"u8)
            image = Raylib.LoadImageFromMemory((sbyte*)kind, file, texture.File.Length);
        if (image.Data == null)
        {
            Log.Error($"The picture {texture.Name} cannot be read");
            return default;
        }
        Raylib.ImageFormat(&image, PixelFormat.UncompressedR8G8B8A8);
        var unpacked = new Unpacked(image.Width, image.Height, new ReadOnlySpan<byte>(image.Data, image.Width * image.Height * 4).ToArray());
        Raylib.UnloadImage(image);
        return Multiplied(unpacked);
    }

    private static Unpacked Multiplied(in Unpacked unpacked)
    {
        var pixels = unpacked.Pixels;
        for (var i = 0; i + 3 < pixels.Length; i += 4)
        {
            int alpha = pixels[i + 3];
            if (alpha == 255)
                continue;
            pixels[i] = (byte)((pixels[i] * alpha + 127) / 255);
            pixels[i + 1] = (byte)((pixels[i + 1] * alpha + 127) / 255);
            pixels[i + 2] = (byte)((pixels[i + 2] * alpha + 127) / 255);
        }
        return unpacked;
    }

    private void Upload(EngineTexture texture, Entry entry, in Unpacked unpacked)
    {
        (var width, var height, var pixels) = unpacked;
        if (pixels == null)
            return;
        fixed (byte* first = pixels)
            entry.Id = Rlgl.LoadTexture(first, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        Gl.Filter(entry.Id, true, texture.Repeats ? Gl.Repeat : Gl.ClampToEdge);
        if (texture.HasMipmaps)
        {
            var levels = 1;
            Rlgl.GenTextureMipmaps(entry.Id, width, height, PixelFormat.UncompressedR8G8B8A8, &levels);
            Rlgl.TextureParameters(entry.Id, Gl.MinFilter, Gl.LinearMipmapLinear);
        }
        m_bytes += entry.Bytes = width * height * 4L;
    }

    private void Unload(Entry entry)
    {
        m_bytes -= entry.Bytes;
        if (entry.Id != 0)
            Rlgl.UnloadTexture(entry.Id);
    }

    public void Dispose()
    {
        foreach (var entry in m_entries.Values)
            Unload(entry);
        m_entries.Clear();
        Rlgl.UnloadTexture(m_nothing);
    }
}
