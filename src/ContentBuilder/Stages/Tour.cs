using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

/// <summary>
/// Changes a world's stages for a later tour of the campaign, so that nobody fights twice in the same place. The second tour is
/// mirrored, each tour has another light unless the stage keeps its <c>hour</c>, and what is marked with <c>from</c> exists only
/// from its tour on. Cover and scenery stand elsewhere, because they are scattered by the scene's name.
/// </summary>
internal static class Tour
{
    private const int Mirrored = 1;

    /// <summary>What each tour adds to the names of its scenes.</summary>
    private static readonly string[] s_suffixes = ["", "_hard", "_hell"];

    /// <summary>Only the stages of a campaign world are told more than once. Their file names the world.</summary>
    public static int CountOf(XElement stages) => stages.Attribute("world") is null ? 1 : s_suffixes.Length;

    public static void Apply(XElement stages, XElement kit, int tour)
    {
        var lights = kit.Elements("World").FirstOrDefault(world => world.Text("name") == stages.Text("world"))?.Words("lights") ?? [];
        foreach (var late in stages.Descendants().Where(each => FirstTourOf(each) > tour).ToList())
            late.Remove();
        foreach (var element in stages.Descendants())
        {
            if (element.Attribute("scene") is { } scene)
                scene.Value += s_suffixes[tour];
            // A stage's light that is not on the world's list is for the first tour only.
            if (!KeepsHour(element) && element.Attribute("light") is { } light && Array.IndexOf(lights, light.Value) is var index && (index >= 0 || (tour > 0 && element.Name == "Stage" && lights.Length > 0)))
                light.Value = lights[(Math.Max(0, index) + tour) % lights.Length];
            if (tour == Mirrored)
                Mirror(element);
        }
    }

    private static bool KeepsHour(XElement element) => element.AncestorsAndSelf().Any(static each => each.Attribute("hour") is not null);

    private static int FirstTourOf(XElement element) => element.Text("from") switch
    {
        "" => 0,
        var name when Array.IndexOf(s_suffixes, "_" + name) is > 0 and var tour => tour,
        var other => throw new StageException(element, $"the later tours are hard and hell, not \"{other}\""),
    };

    private static void Mirror(XElement element)
    {
        foreach (var name in (string[])["to", "at", "route"])
            if (element.Attribute(name) is { } attribute)
                attribute.Value = string.Join(' ', attribute.Value.Split(' ').Select(static word => word switch
                {
                    "east" => "west",
                    "west" => "east",
                    "left" => "right",
                    "right" => "left",
                    _ when word.Contains(',') => word[0] == '-' ? word[1..] : "-" + word,
                    _ => word,
                }));
    }
}
