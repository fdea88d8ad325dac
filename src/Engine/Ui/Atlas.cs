using System.Globalization;
using OVMod.Engine.Content;

namespace OVMod.Engine.Ui;

/// <summary>Distances from the four sides of a rectangle.</summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom);

/// <summary>A picture inside an atlas, stored at twice the size at which it is usually shown, so that it stays sharp on large screens.</summary>
/// <param name="X">Left, top, width and height of the picture in texels, padding included</param>
/// <param name="Size">The size in units at which it is usually shown, without padding</param>
/// <param name="Padding">Units by which a shadow or glow extends beyond the widget's rectangle</param>
/// <param name="Border">Units inside the rectangle that keep their size when it is stretched; all 0: a plain picture</param>
public sealed record AtlasSprite(string Name, int X, int Y, int Width, int Height, Vector2 Size, Edges Padding, Edges Border)
{
    public bool IsSliced => Border != default;
}

/// <summary>One texture holding many sprites, found by name.</summary>
public sealed class Atlas
{
    private readonly Dictionary<string, AtlasSprite> m_sprites = new(StringComparer.Ordinal);

    private Atlas(string name, string picture, int width, int height)
    {
        Name = name;
        Picture = picture;
        Width = width;
        Height = height;
    }

    public string Name { get; }

    /// <summary>Where the texture is, as "bundle:file". Its colours are not multiplied by alpha.</summary>
    public string Picture { get; }

    /// <summary>The texture itself, once loaded.</summary>
    public Texture? Texture { get; set; }

    public int Width { get; }
    public int Height { get; }

    public IReadOnlyCollection<AtlasSprite> Sprites => m_sprites.Values;

    public AtlasSprite? Find(string? name) => name != null && m_sprites.TryGetValue(name, out var sprite) ? sprite : null;

    /// <summary>Loads "bundle:name"; null when the bundle or the atlas is missing.</summary>
    public static Atlas? Load(ContentFolder content, string reference)
        => content.TryRead(reference, out var bytes, ".atlas") ? Read(reference, System.Text.Encoding.UTF8.GetString(bytes.Span)) : null;

    /// <summary>Reads an atlas: a first line with the texture's size, then one line per sprite with its name and 14 numbers.</summary>
    public static Atlas Read(string reference, string text)
    {
        Atlas? atlas = null;
        Span<float> numbers = stackalloc float[14];
        Span<Range> words = stackalloc Range[16];
        foreach (var line in text.AsSpan().EnumerateLines())
        {
            if (line.IsEmpty)
                continue;
            var count = line.Split(words, ' ');
            for (var i = 1; i < count; i++)
                numbers[i - 1] = float.Parse(line[words[i]], CultureInfo.InvariantCulture);
            var name = line[words[0]].ToString();
            if (atlas == null)
            {
                atlas = new Atlas(reference[(reference.IndexOf(':') + 1)..], reference + ".png", (int)numbers[0], (int)numbers[1]);
                continue;
            }
            atlas.m_sprites[name] = new AtlasSprite(name,
                (int)numbers[0], (int)numbers[1], (int)numbers[2], (int)numbers[3], new Vector2(numbers[4], numbers[5]),
                new Edges(numbers[6], numbers[7], numbers[8], numbers[9]), new Edges(numbers[10], numbers[11], numbers[12], numbers[13]));
        }
        return atlas ?? throw new InvalidDataException($"{reference} is no atlas");
    }
}
