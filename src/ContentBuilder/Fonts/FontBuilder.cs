namespace OVMod.ContentBuilder.Fonts;

/// <summary>Copies the fonts. Open Sans comes from a package, whose files the project puts beside this program.</summary>
public sealed class FontBuilder : IBuilder
{
    /// <summary>Each font's name in the game, and its file in the font package.</summary>
    private static readonly (string Name, string File)[] s_cuts =
    [
        ("regular", "OpenSans-Regular"),
        ("semibold", "OpenSans-SemiBold"),
        ("bold", "OpenSans-Bold"),
        ("italic", "OpenSans-Italic"),
        ("semicondensed", "OpenSans_SemiCondensed-Regular"),
        ("semicondensed-semibold", "OpenSans_SemiCondensed-SemiBold"),
        ("semicondensed-bold", "OpenSans_SemiCondensed-Bold"),
        ("condensed-semibold", "OpenSans_Condensed-SemiBold"),
        ("condensed-bold", "OpenSans_Condensed-Bold"),
        ("condensed-extrabold-italic", "OpenSans_Condensed-ExtraBoldItalic"),
    ];

    public static string PathOf(string cut)
        => Path.Combine(AppContext.BaseDirectory, "fonts", s_cuts.First(known => known.Name == cut).File + ".ttf");

    public IEnumerable<BuildStep> Steps(Sources sources) =>
    [
        new("fonts", ["Directory.Packages.props"], output =>
        {
            foreach (var (name, _) in s_cuts)
                output.Write("program/fonts", name + ".ttf", File.ReadAllBytes(PathOf(name)));
        }),
    ];
}
