using System.Collections.Concurrent;
using OVMod.Engine.Content;

namespace OVMod.Engine.Text;

/// <summary>The game's faces by name, as "condensed-bold", each with a system font behind it for Hangul.</summary>
public sealed class FontLibrary(ContentFolder content)
{
    private static readonly Lazy<FontFace?> s_regular = new(() =>
    {
        var face = HangulFonts.FindRegular(HangulFonts.Folders);
        if (face == null)
            Log.Info("No font with Hangul was found, so the game does not offer Korean");
        return face;
    });
    private static readonly Lazy<FontFace?> s_bold = new(() => HangulFonts.FindBold(HangulFonts.Folders) ?? s_regular.Value);

    private static bool? s_hasHangul;

    private readonly ConcurrentDictionary<string, FontFace> m_faces = new(StringComparer.Ordinal);

    /// <summary>Whether this computer has a font for Korean. Reads the font at the first call. Tests replace the answer.</summary>
    public static bool HasHangul
    {
        get => s_hasHangul ?? s_regular.Value != null;
        set => s_hasHangul = value;
    }

    /// <summary>An unknown name gives the regular face and one line in the log.</summary>
    public FontFace Get(string name) => m_faces.GetOrAdd(name, key =>
    {
        if (!content.TryRead("program/fonts:" + key, out var bytes, ".ttf"))
        {
            if (key == "regular")
                throw new FileNotFoundException($"There are no fonts in {content.FullPath}: build the content first");
            Log.Warning($"There is no font \"{key}\"");
            return Get("regular");
        }
        var face = FontFace.Read(key, bytes.ToArray());
        face.LateFallback = key.Contains("bold") ? s_bold : s_regular;
        return face;
    });

    /// <summary>Reads the system's fonts before a text needs them. Any thread may call it.</summary>
    public static void PreloadFallbacks() => _ = (s_regular.Value, s_bold.Value);
}
