using System.Buffers.Binary;

namespace OVMod.Engine.Text;

/// <summary>Finds the system's fonts with Hangul. It prefers some well-known ones, and otherwise takes any font that has the letters.</summary>
public static class HangulFonts
{
    private const string Sample = "가한글힝";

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

    /// <summary>Parts of file names whose fonts suit the game's texts less than others.</summary>
    private static readonly string[] s_unsuited =
        ["serif", "myeongjo", "myungjo", "batang", "bold", "italic", "black", "heavy", "thin", "light", "mono", "coding", "pen", "brush", "script"];

    /// <summary>The folders in which the systems keep their fonts, and those of the user.</summary>
    public static IEnumerable<string> Folders
    {
        get
        {
            var home = Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
            var own = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
            var shared = Environment.GetEnvironmentVariable("XDG_DATA_DIRS")?.Split(':', StringSplitOptions.RemoveEmptyEntries) ?? [];
            return
            [
                Environment.GetFolderPath(Environment.SpecialFolder.Fonts), Path.Combine(own, "fonts"), Path.Combine(own, "Microsoft", "Windows", "Fonts"),
                Path.Combine(home, ".fonts"), Path.Combine(home, "Library", "Fonts"),
                "/usr/share/fonts", "/usr/local/share/fonts", "/System/Library/Fonts", "/Library/Fonts", .. shared.Select(folder => Path.Combine(folder, "fonts")),
                .. Fontconfig.Folders,
            ];
        }
    }

    /// <summary>The best font with Hangul in these folders; null when there is none.</summary>
    public static FontFace? FindRegular(IEnumerable<string> folders)
    {
        var files = FilesIn(folders);
        return FindKnown(files, s_regularFiles) ?? files.OrderBy(Unsuited).Where(HasHangul).Select(file => Read(file, 0)).FirstOrDefault(face => face != null);
    }

    /// <summary>A well-known bold font with Hangul; null when there is none.</summary>
    public static FontFace? FindBold(IEnumerable<string> folders) => FindKnown(FilesIn(folders), s_boldFiles);

    private static List<string> FilesIn(IEnumerable<string> folders)
    {
        var options = new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true };
        return
        [
            .. folders.Where(Directory.Exists).SelectMany(folder => Directory.EnumerateFiles(folder, "*", options)).Distinct()
                .Where(file => Path.GetExtension(file).ToLowerInvariant() is ".ttf" or ".otf" or ".ttc" or ".otc"),
        ];
    }

    private static FontFace? FindKnown(List<string> files, (string File, int Index)[] names)
    {
        foreach (var (name, index) in names)
            if (files.Find(file => Path.GetFileName(file).Equals(name, StringComparison.OrdinalIgnoreCase)) is { } file && Read(file, index) is { } face)
                return face;
        return null;
    }

    private static int Unsuited(string file)
    {
        var name = Path.GetFileName(file);
        return s_unsuited.Count(part => name.Contains(part, StringComparison.OrdinalIgnoreCase));
    }

    private static FontFace? Read(string file, int index)
    {
        try
        {
            var face = FontFace.Read(Path.GetFileName(file), File.ReadAllBytes(file), index);
            return HasSample(face) ? face : null;
        }
        catch (Exception e) when (IsUseless(e))
        {
            Log.Warning($"{file} is no use as a font: {e.Message}");
            return null;
        }
    }

    private static bool HasSample(FontFace face) => Sample.All(letter => face.Has(letter));

    /// <summary>Looks for Hangul in a font without reading all of it. Fonts without outlines, or with outlines that cannot be drawn, do not count.</summary>
    private static bool HasHangul(string file)
    {
        try
        {
            using var stream = File.OpenRead(file);
            // macOS has a font with boxes for all characters.
            return !Path.GetFileName(file).StartsWith("LastResort", StringComparison.OrdinalIgnoreCase)
                && ReadMeasures(stream) is { } tables && HasSample(FontFace.Read(Path.GetFileName(file), tables));
        }
        catch (Exception e) when (IsUseless(e))
        {
            return false;
        }
    }

    private static bool IsUseless(Exception e) => e is IOException or UnauthorizedAccessException or InvalidDataException or ArgumentException or IndexOutOfRangeException or OverflowException;

    /// <summary>Copies the tables with a font's measures into a small font file of their own. Returns null when there are no outlines.</summary>
    private static byte[]? ReadMeasures(FileStream stream)
    {
        var start = 0;
        var head = Take(stream, 0, 16);
        if (head.AsSpan().StartsWith("ttcf"u8))
            head = Take(stream, start = BinaryPrimitives.ReadInt32BigEndian(head.AsSpan(12)), 12);
        int count = BinaryPrimitives.ReadUInt16BigEndian(head.AsSpan(4)), kept = 0;
        var list = Take(stream, start + 12, 16 * count);
        var hasOutlines = false;
        var copy = new MemoryStream();
        copy.SetLength(12 + list.Length);
        copy.Position = copy.Length;
        var entries = new byte[12 + list.Length];
        for (var i = 0; i < count; i++)
        {
            var entry = list.AsSpan(16 * i, 16);
            hasOutlines |= entry.StartsWith("glyf"u8) || entry.StartsWith("CFF "u8);
            if (!(entry.StartsWith("head"u8) || entry.StartsWith("hhea"u8) || entry.StartsWith("hmtx"u8) || entry.StartsWith("cmap"u8)))
                continue;
            var table = Take(stream, BinaryPrimitives.ReadInt32BigEndian(entry[8..]), BinaryPrimitives.ReadInt32BigEndian(entry[12..]));
            BinaryPrimitives.WriteInt32BigEndian(entry[8..], (int)copy.Position);
            entry.CopyTo(entries.AsSpan(12 + 16 * kept++));
            copy.Write(table);
        }
        BinaryPrimitives.WriteUInt16BigEndian(entries.AsSpan(4), (ushort)kept);
        copy.Position = 0;
        copy.Write(entries);
        return hasOutlines ? copy.ToArray() : null;
    }

    private static byte[] Take(FileStream stream, int from, int length)
    {
        if (from < 0 || length < 0 || (long)from + length > stream.Length)
            throw new InvalidDataException("the table list is wrong");
        var bytes = new byte[length];
        stream.Position = from;
        stream.ReadExactly(bytes);
        return bytes;
    }
}
