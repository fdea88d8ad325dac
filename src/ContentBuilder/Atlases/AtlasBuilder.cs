/*
 * Turns the atlas descriptions and picture folders into one build step per atlas name. Each step
 * draws the described sprites, loads the PNG pictures of the same name, and gives both lists to
 * AtlasWriter. Sprite errors are collected in the step's BuildOutput with file and line, so one
 * run reports many of them. The atlas is written only when none were reported.
 */
using OVMod.ContentBuilder.Fonts;
using SkiaSharp;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>
/// Draws an atlas for each description in content/ui/atlas and each folder in content/pictures. A description and a folder
/// of the same name share an atlas. The atlas "ui" is part of the program.
/// </summary>
public sealed class AtlasBuilder : IBuilder
{
    private const string Descriptions = "content/ui/atlas", Icons = "content/icons", Pictures = "content/pictures";

    public IEnumerable<BuildStep> Steps(Sources sources)
    {
        var described = sources.Files(Descriptions, "*.xml").Select(file => Path.GetFileNameWithoutExtension(file)!).ToList();
        // The folder below content/pictures is the atlas name: "content/pictures/items/a.png"
        // gives "items". Distinct leaves one entry for a folder with many pictures.
        var shot = sources.Files(Pictures, "*.png").Select(file => file[(Pictures.Length + 1)..file.LastIndexOf('/')]).Distinct().ToList();
        foreach (var name in described.Union(shot))
        {
            // A described atlas lists the whole descriptions folder as input, not just its own
            // file, because it may use colours from all descriptions.
            string[] inputs = [$"{Pictures}/{name}", .. described.Contains(name) ? (string[])[Descriptions, Icons, "Directory.Packages.props"] : []];
            yield return new BuildStep("atlas/" + name, inputs, output =>
            {
                // Filling the list runs both parallel queries to their end. Errors are added while
                // they run, so HasErrors can be asked only after this line.
                List<SpritePicture> sprites = [.. described.Contains(name) ? Draw(output, $"{Descriptions}/{name}.xml") : [], .. Load(output.Sources, $"{Pictures}/{name}")];
                // A file name in a bundle may not contain a slash, so the atlas "npc/faces" is
                // written as "npc-faces".
                if (!output.HasErrors)
                    AtlasWriter.Write(output, name == "ui" ? "program/ui" : "uipack", name.Replace('/', '-'), sprites);
            });
        }
    }

    private static IEnumerable<SpritePicture> Draw(BuildOutput output, string file)
    {
        var icons = new IconDrawer(output.Sources, Icons);
        var description = new AtlasDescription(output.Sources, Descriptions, file, icons);
        // One sprite can have several names, separated by spaces, and each must be unique in the
        // description. A sprite without a name is passed over here, and SpriteDrawer reports it.
        var known = new HashSet<string>(StringComparer.Ordinal);
        foreach (var source in description.Sprites)
            foreach (var name in source.Element.Attribute("name")?.Value.Split(' ') ?? [])
                if (!known.Add(name))
                    output.Error(source.File, source.Line, $"There is another sprite called \"{name}\"");

        var drawer = new SpriteDrawer(description.Colours, icons, FontBuilder.PathOf);
        // Sprites are drawn on several threads with one shared drawer, whose colours must be
        // complete by now. AsOrdered keeps the order of the description.
        return description.Sprites.AsParallel().AsOrdered().Select(source =>
        {
            try
            {
                return drawer.Draw(source.Element);
            }
            catch (Exception e) when (e is FormatException or InvalidOperationException or FileNotFoundException)
            {
                // A sprite that fails becomes an error at its own line and a null, which OfType
                // drops, so the other sprites are still drawn.
                output.Error(source.File, source.Line, e.Message);
                return null;
            }
        }).OfType<SpritePicture>();
    }

    private static IEnumerable<SpritePicture> Load(Sources sources, string folder) => sources.Files(folder, "*.png").AsParallel().AsOrdered().Select(file =>
    {
        using var image = SKImage.FromEncodedData(sources.FullPath(file)) ?? throw new FormatException($"{file} is no picture");
        // A picture's size in screen units follows from its pixels: 128 pixels at Scale 2 are 64
        // units. It has no padding and no border.
        return SpritePicture.FromImage([Path.GetFileNameWithoutExtension(file)], image,
            new SKSize(image.Width / (float)SpritePicture.Scale, image.Height / (float)SpritePicture.Scale), new float[4], new float[4]);
    });
}
