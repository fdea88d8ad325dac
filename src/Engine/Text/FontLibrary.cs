using System.Collections.Concurrent;
using OVMod.Engine.Content;

namespace OVMod.Engine.Text;

/// <summary>The game's faces by name, as "condensed-bold", each with a system font behind it for Hangul.</summary>
public sealed class FontLibrary(ContentFolder content)
{
    // Linux, Windows, macOS. In the Noto collections the second face is the Korean one.
    private static readonly (string File, int Index)[] s_regularFiles =
    [
        ("NotoSansCJK-Regular.ttc", 1), ("NotoSansCJKkr-Regular.otf", 0), ("NotoSansKR-Regular.otf", 0), ("NotoSansKR-Regular.ttf", 0),
        ("NanumGothic.ttf", 0), ("malgun.ttf", 0), ("AppleSDGothicNeo.ttc", 0), ("AppleGothic.ttf", 0),
    ];
    private static readonly (string File, int Index)[] s_boldFiles =
    [
        ("NotoSansCJK-Bold.ttc", 1), ("NotoSansCJKkr-Bold.otf", 0), ("NotoSansKR-Bold.otf", 0), ("NotoSansKR-Bold.ttf", 0),
        ("NanumGothicBold.ttf", 0), ("malgunbd.ttf", 0), ("AppleSDGothicNeo.ttc", 6),
    ];

    private static readonly Lazy<FontFace?> s_regular = new(() =>
    {
        var face = LoadSystemFont(s_regularFiles);
        if (face == null)
            Log.Warning("No system font with Hangul was found, so Korean text shows boxes");
        return face;
    });
    private static readonly Lazy<FontFace?> s_bold = new(() => LoadSystemFont(s_boldFiles) ?? s_regular.Value);

    private readonly ConcurrentDictionary<string, FontFace> m_faces = new(StringComparer.Ordinal);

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

    private static FontFace? LoadSystemFont((string File, int Index)[] names)
    {
        var files = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        foreach (var folder in FontFolders().Where(Directory.Exists))
            foreach (var file in Directory.EnumerateFiles(folder, "*", options))
                files.TryAdd(Path.GetFileName(file), file);
        foreach (var (name, index) in names)
        {
            if (!files.TryGetValue(name, out var file))
                continue;
            try
            {
                return FontFace.Read(name, File.ReadAllBytes(file), index);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException)
            {
                Log.Warning($"{file} is no use as a font: {e.Message}");
            }
        }
        return null;
    }

    private static IEnumerable<string> FontFolders()
    {
        var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
        return
        [
            Environment.GetFolderPath(Environment.SpecialFolder.Fonts),
            Path.Combine(home, ".local/share/fonts"), Path.Combine(home, ".fonts"), Path.Combine(home, "Library/Fonts"),
            "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts",
        ];
    }
}
