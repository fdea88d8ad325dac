using OVMod.Engine;
using OVMod.Engine.Text;
using OVMod.Engine.Ui;
using OVMod.Window.Render;
using Raylib_cs;

namespace OVMod.Window.Ui;

/// <summary>All glyphs that texts have asked for, each in its real size, in one texture that grows.</summary>
internal sealed unsafe class GlyphStore : IGlyphs, IDisposable
{
    private const int FirstSize = 1024, LargestSize = 4096, Gap = 1;

    private readonly record struct Name(FontFace Face, int Character, int Size, int Phase, int Outline);
    private readonly record struct Place(GlyphImage Image, int X, int Y);

    private readonly Dictionary<Name, Place> _places = [];
    private byte[] _pixels = new byte[FirstSize * FirstSize];
    private int _size = FirstSize, _x = Gap, _y = Gap, _rowHeight;

    public GlyphStore() => Upload();

    public uint Texture { get; private set; }
    public int Version { get; private set; } = 1;
    public int Count => _places.Count;

    public GlyphPicture Get(FontFace face, int character, float size, int phase, float outline)
    {
        var name = new Name(face, character, (int)MathF.Round(size * 16), phase, (int)MathF.Round(outline * 4));
        if (!_places.TryGetValue(name, out Place place)) place = Add(name);
        GlyphImage image = place.Image;
        if (image.Width == 0) return default;
        float texel = 1f / _size;
        return new GlyphPicture(image.Left, image.Top - image.Height, image.Left + image.Width, image.Top,
            new Box(place.X * texel, (place.Y + image.Height) * texel, (place.X + image.Width) * texel, place.Y * texel));
    }

    private Place Add(in Name name)
    {
        GlyphImage image = GlyphRaster.Draw(name.Face, name.Character, name.Size / 16f, name.Phase, name.Outline / 4f);
        if (image.Width == 0) return _places[name] = default;
        if (_x + image.Width + Gap > _size)
        {
            _x = Gap;
            _y += _rowHeight + Gap;
            _rowHeight = 0;
        }
        if (_y + image.Height + Gap > _size) Grow();
        var place = new Place(image, _x, _y);
        for (int row = 0; row < image.Height; row++)
            image.Pixels.AsSpan(row * image.Width, image.Width).CopyTo(_pixels.AsSpan((_y + row) * _size + _x));
        fixed (byte* pixels = image.Pixels)
            Rlgl.UpdateTexture(Texture, _x, _y, image.Width, image.Height, PixelFormat.UncompressedGrayscale, pixels);
        _x += image.Width + Gap;
        _rowHeight = Math.Max(_rowHeight, image.Height);
        return _places[name] = place with { Image = image with { Pixels = [] } };
    }

    /// <summary>A larger texture with the old one in its corner; at its largest it begins anew.</summary>
    private void Grow()
    {
        Version++;
        if (_size == LargestSize)
        {
            Log.Info("The glyph store is full and begins anew");
            _places.Clear();
            Array.Clear(_pixels);
            (_x, _y, _rowHeight) = (Gap, Gap, 0);
        }
        else
        {
            var larger = new byte[_size * _size * 4];
            for (int row = 0; row < _size; row++) _pixels.AsSpan(row * _size, _size).CopyTo(larger.AsSpan(row * _size * 2));
            _pixels = larger;
            _size *= 2;
        }
        Rlgl.UnloadTexture(Texture);
        Upload();
    }

    private void Upload()
    {
        fixed (byte* pixels = _pixels) Texture = Rlgl.LoadTexture(pixels, _size, _size, PixelFormat.UncompressedGrayscale, 1);
        Gl.Filter(Texture, true);
    }

    public void Dispose() => Rlgl.UnloadTexture(Texture);
}
