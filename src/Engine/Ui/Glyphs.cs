using OVMod.Engine.Text;

namespace OVMod.Engine.Ui;

/// <summary>
/// A drawn glyph: its rectangle relative to the pen's position on the base line, in pixels with y upwards, and its place in
/// the glyph texture.
/// </summary>
public readonly record struct GlyphPicture(float Left, float Bottom, float Right, float Top, Box Uv)
{
    public bool IsEmpty => Right <= Left;
}

/// <summary>Draws glyphs in the size needed, when they are first needed, and keeps them in one texture.</summary>
public interface IGlyphs
{
    /// <summary>Increases when the texture is laid out anew. Glyph pictures returned before then are no longer valid.</summary>
    int Version { get; }

    /// <param name="size">The font size in pixels</param>
    /// <param name="phase">Quarters of a pixel by which the pen stands right of a whole one, 0 to 3</param>
    /// <param name="outline">Pixels by which the glyph is thickened all round</param>
    GlyphPicture Get(FontFace face, int character, float size, int phase, float outline);
}
