using OVMod.ContentBuilder.Fonts;
using SkiaSharp;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>
/// Draws the atlases: one for each description in content/ui/atlas, and one for each folder of finished
/// pictures in content/pictures. "ui" comes with the program.
/// </summary>
public sealed class AtlasBuilder : IBuilder
{
    private const string Description = "content/ui/atlas", Icons = "content/icons", Pictures = "content/pictures";

    public IEnumerable<BuildStep> Steps(Sources sources)
    {
        foreach (var file in sources.Files(Description, "*.xml"))
            yield return new BuildStep("atlas/" + Path.GetFileNameWithoutExtension(file), [Description, Icons, "Directory.Packages.props"], output => Draw(output, file));
        foreach (var folder in sources.Files(Pictures, "*.png").Select(file => file[..file.LastIndexOf('/')]).Distinct())
            yield return new BuildStep("atlas/" + folder[(Pictures.Length + 1)..], [folder], output => BuildPictures(output, folder));
    }

    private static void Draw(BuildOutput output, string file)
    {
        var icons = new IconDrawer(output.Sources, Icons);
        var description = new AtlasDescription(output.Sources, Description, file, icons);
        var drawer = new SpriteDrawer(description.Colours, icons, FontBuilder.PathOf);
        var sprites = description.Sprites.AsParallel().AsOrdered().Select(source =>
        {
            try
            {
                return drawer.Draw(source.Element);
            }
            catch (Exception e) when (e is FormatException or InvalidOperationException or FileNotFoundException)
            {
                output.Error(source.File, source.Line, e.Message);
                return null;
            }
        }).OfType<SpritePicture>().ToList();

        var known = new HashSet<string>(StringComparer.Ordinal);
        foreach (var source in description.Sprites)
            foreach (var name in source.Element.Attribute("name")?.Value.Split(' ') ?? [])
                if (!known.Add(name))
                    output.Error(source.File, source.Line, $"There is another sprite called \"{name}\"");
        if (sprites.Count == description.Sprites.Count)
        {
            var name = Path.GetFileNameWithoutExtension(file);
            AtlasWriter.Write(output, name == "ui" ? "program/ui" : "uipack", name, sprites);
        }
    }

    private static void BuildPictures(BuildOutput output, string folder)
    {
        var sprites = output.Sources.Files(folder, "*.png").AsParallel().AsOrdered().Select(file =>
        {
            using var image = SKImage.FromEncodedData(output.Sources.FullPath(file)) ?? throw new FormatException($"{file} is no picture");
            return SpritePicture.FromImage([Path.GetFileNameWithoutExtension(file)], image,
                new SKSize(image.Width / (float)SpritePicture.Scale, image.Height / (float)SpritePicture.Scale), new float[4], new float[4]);
        }).ToList();
        AtlasWriter.Write(output, "uipack", folder[(Pictures.Length + 1)..].Replace('/', '-'), sprites);
    }
}
