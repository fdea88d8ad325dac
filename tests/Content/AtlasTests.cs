/*
 * Runs the atlas builder on a small source tree in a temporary folder and checks what comes out.
 * One test loads the finished atlas and compares names, measures and single pixels with the
 * description; the other expects a failed build whose log names the line of each mistake. Both go
 * through Build, which writes the sources and returns the result with the log.
 */
using OVMod.ContentBuilder;
using OVMod.ContentBuilder.Atlases;
using OVMod.Engine.Content;
using OVMod.Engine.Ui;
using SkiaSharp;

namespace OVMod.Tests.Content;

public sealed class AtlasTests : IDisposable
{
    /// <summary>
    /// The test runner creates an instance for each test, so each has its own folder, which Dispose
    /// deletes.
    /// </summary>
    private readonly string m_root = Directory.CreateTempSubdirectory("ovmod-atlas").FullName;

    public void Dispose() => Directory.Delete(m_root, recursive: true);

    /// <summary>
    /// Writes the description and one icon, a white square from 8 to 24 in a box of 32, then builds
    /// into "out". Other sources, such as pictures, must be in place before the call.
    /// </summary>
    private (bool Done, string Log) Build(string description)
    {
        Directory.CreateDirectory(Path.Combine(m_root, "content/ui/atlas"));
        Directory.CreateDirectory(Path.Combine(m_root, "content/icons"));
        File.WriteAllText(Path.Combine(m_root, "content/ui/atlas/ui.xml"), description);
        File.WriteAllText(Path.Combine(m_root, "content/icons/dot.svg"),
            """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><path d="M8 8H24V24H8Z" fill="#fff"/></svg>""");
        var log = new StringWriter();
        var done = new ContentBuild(new Sources(m_root), Path.Combine(m_root, "out"), log).Run([new AtlasBuilder()], []);
        return (done, log.ToString());
    }

    [Fact]
    public void Sprites_are_found_with_their_measures_and_colours()
    {
        Directory.CreateDirectory(Path.Combine(m_root, "content/pictures/ui"));
        using (var shot = new SKBitmap(8, 6))
            File.WriteAllBytes(Path.Combine(m_root, "content/pictures/ui/shot.png"), shot.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        var (done, log) = Build("""
            <Atlas>
              <Colour name="sky" value="#204060" />
              <Each name="small|large" size="8|20">
                <Sprite name="{name} also-{name}" size="{size} 10" border="2 3 4 1"><Fill colour="sky" /></Sprite>
              </Each>
              <Sprite name="lit" size="10 10"><Shadow blur="2" down="3" colour="#FF0000/50" /></Sprite>
              <Icons size="16 16" line="2" />
            </Atlas>
            """);
        Assert.True(done, log);

        var content = new ContentFolder(Path.Combine(m_root, "out"));
        var atlas = Atlas.Load(content, "program/ui:ui")!;
        // Two sizes with two names each make four sprites; "lit", the icon and the picture file
        // make seven.
        Assert.Equal(["also-large", "also-small", "dot", "large", "lit", "shot", "small"], atlas.Sprites.Select(sprite => sprite.Name).Order(StringComparer.Ordinal));
        var large = atlas.Find("large")!;
        // The atlas holds two pixels for each unit: the described 20 by 10 takes 40 by 20 pixels,
        // while size and border stay in units.
        Assert.Equal((40, 20, new Vector2(20, 10), new Edges(2, 3, 4, 1), default(Edges)), (large.Width, large.Height, large.Size, large.Border, large.Padding));
        // A blur of 2 reaches 6 units to each side. Moving the shadow down by 3 leaves 6 - 3 = 3
        // at the top and makes 6 + 3 = 9 at the bottom.
        Assert.True(atlas.Find("lit") is { Padding: { Left: 6, Top: 3, Bottom: 9 }, IsSliced: false });
        // The picture of 8 by 6 pixels counts as double resolution too, hence 4 by 3.
        Assert.Equal(new Vector2(4, 3), atlas.Find("shot")!.Size);
        Assert.Null(atlas.Find("huge"));

        Assert.True(content.TryRead(atlas.Picture, out var png));
        using var picture = SKBitmap.Decode(png.Span);
        Assert.Equal((atlas.Width, atlas.Height), (picture.Width, picture.Height));
        Assert.Equal(new SKColor(0x20, 0x40, 0x60), picture.GetPixel(large.X, large.Y + large.Height - 1));
        var dot = atlas.Find("dot")!;
        // At 16 units the icon is 32 pixels wide, one for each unit of its drawing: (16, 16) is
        // inside the square, and (2, 2) is in the clear margin.
        Assert.Equal(SKColors.White, picture.GetPixel(dot.X + 16, dot.Y + 16));
        Assert.Equal(0, picture.GetPixel(dot.X + 2, dot.Y + 2).Alpha);
    }

    [Fact]
    public void Mistakes_name_their_line()
    {
        var (done, log) = Build("""
            <Atlas>
              <Sprite name="one" size="8 8"><Fill colour="mauve" /></Sprite>
              <Sprite name="two" size="8 8"><Icon name="nothing" /></Sprite>
              <Each name="one|three">
                <Sprite name="{name}" size="8 8" border="5"><Fill colour="white" /></Sprite>
              </Each>
              <Sprite name="four" size="8 8"><Blob /></Sprite>
            </Atlas>
            """);
        Assert.False(done);
        Assert.Equal(
        [
            "content/ui/atlas/ui.xml:2: There is no colour \"mauve\"",
            "content/ui/atlas/ui.xml:3: There is no icon \"nothing\"",
            "content/ui/atlas/ui.xml:5: The border is larger than the sprite",
            "content/ui/atlas/ui.xml:5: There is another sprite called \"one\"",
            "content/ui/atlas/ui.xml:7: A sprite has no layer \"Blob\"",
        ], log.ReplaceLineEndings("\n").Split('\n').Where(line => line.StartsWith("content/")));
    }
}
