using OVMod.Engine.Text;

namespace OVMod.Engine.Ui;

/// <summary>A drawn glyph: where it lies in the glyph store, and where it stands from the pen's place on the base line, in pixels, y upwards.</summary>
public readonly record struct GlyphPicture(float Left, float Bottom, float Right, float Top, Box Uv)
{
    public bool IsEmpty => Right <= Left;
}

/// <summary>Draws glyphs in their real size when they are first needed and keeps them in one texture.</summary>
public interface IGlyphs
{
    /// <summary>Counts up when the texture was laid out anew: all places known so far are void.</summary>
    int Version { get; }

    /// <param name="size">The font size in pixels</param>
    /// <param name="phase">Quarters of a pixel by which the pen stands right of a whole one, 0 to 3</param>
    /// <param name="outline">Pixels by which the glyph is thickened all round</param>
    GlyphPicture Get(FontFace face, int character, float size, int phase, float outline);
}
