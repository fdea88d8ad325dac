using System.Buffers.Binary;
using OVMod.Engine.Content;

namespace OVMod.Engine;

/// <summary>
/// A picture that can be drawn: a file's bytes, pixels made by code, or what a camera saw. The window brings it to the
/// graphics card when it is first drawn; everything else only knows its size.
/// </summary>
public sealed class Texture
{
    private Texture(string name, int width, int height)
    {
        Name = name;
        Width = width;
        Height = height;
    }

    public string Name { get; }
    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <summary>A PNG or JPEG file, or null.</summary>
    public ReadOnlyMemory<byte> File { get; private init; }

    /// <summary>Red, green, blue and alpha of each pixel, top row first, not multiplied by alpha; or null.</summary>
    public byte[]? Pixels { get; private set; }

    /// <summary>Increases whenever the pixels or the size change.</summary>
    public int Version { get; private set; }

    /// <summary>Keeps smaller copies for drawing it small. Off for textures that are often redrawn.</summary>
    public bool HasMipmaps { get; init; } = true;

    /// <summary>Repeats the picture beyond its edges instead of stretching the last pixels.</summary>
    public bool Repeats { get; init; }

    /// <summary>The window's own handle to the texture on the graphics card.</summary>
    public object? Device { get; set; }

    /// <summary>Creates a texture from the bytes of a PNG or JPEG file, whatever its name ends in. Null when they are neither.</summary>
    public static Texture? FromFile(string name, ReadOnlyMemory<byte> file) =>
        SizeOf(file.Span) is { } size ? new Texture(name, size.Width, size.Height) { File = file } : null;

    /// <summary>A picture that the window draws into, such as what a camera sees.</summary>
    public static Texture ForDrawing(string name, int width, int height) => new(name, width, height) { HasMipmaps = false };

    public void Resize(int width, int height)
    {
        if (width == Width && height == Height)
            return;
        (Width, Height, Pixels) = (width, height, null);
        Version++;
    }

    /// <summary>Loads "bundle:name"; null when there is none.</summary>
    public static Texture? Load(ContentFolder content, string reference) =>
        content.TryRead(reference, out var bytes, ".png", ".jpg") ? FromFile(reference, bytes) : null;

    private static (int Width, int Height)? SizeOf(ReadOnlySpan<byte> file)
    {
        if (file.Length > 24 && file[0] == 0x89 && file[1..].StartsWith("PNG"u8))
            return (BinaryPrimitives.ReadInt32BigEndian(file[16..]), BinaryPrimitives.ReadInt32BigEndian(file[20..]));
        if (file.Length < 4 || file[0] != 0xFF || file[1] != 0xD8)
            return null;
        for (var at = 2; at + 9 < file.Length;)
        {
            if (file[at] != 0xFF)
                return null;
            int kind = file[at + 1];
            if (kind is >= 0xC0 and <= 0xCF and not (0xC4 or 0xC8 or 0xCC))
                return (BinaryPrimitives.ReadUInt16BigEndian(file[(at + 7)..]), BinaryPrimitives.ReadUInt16BigEndian(file[(at + 5)..]));
            at += 2 + BinaryPrimitives.ReadUInt16BigEndian(file[(at + 2)..]);
        }
        return null;
    }
}
