/*
 * Rejects elements and attributes that its two tables do not list. Each table line is an element
 * name followed by its attributes; Read turns the lines into a dictionary once per table, and
 * CheckStages and CheckKit choose the elements that Check compares with it. The first mismatch
 * throws a StageException that holds the element's line.
 */
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Stages;

/// <summary>The elements of stages and of the kit, and their attributes. Others would have no effect, so they are errors.</summary>
internal static class StageNames
{
    private static readonly Dictionary<string, string[]> s_stages = Read("""
        Stages world
        Stage scene light hour camera world mode hud caption episode escort seconds ward
        Area floor cover scenery to way light air ward route drums
        Phase light air ward route drums scenery
        Wave units hard hell at after below ambush
        Stream unit alive total after follows
        Switch machine keeper
        Pursuit unit total after
        """);

    /// <summary>What lies deeper in the kit belongs to templates, whose names are checked with the scenes that use them.</summary>
    private static readonly Dictionary<string, string[]> s_kit = Read("""
        Kit
        World name tones light lights level footing ground below
        Strew pieces count distance height built scale
        Floor name half cover cap
        Piece name radius height footing
        Machine name clip
        Camera name eye eyeTurn
        Air name
        Light name weather
        """);

    public static void CheckStages(XElement stages) => Check(stages.DescendantsAndSelf(), s_stages);

    /// <summary>
    /// The kit is searched to a fixed depth: its root, the children, and the children of each
    /// World, which is how Strew is reached.
    /// </summary>
    public static void CheckKit(XElement kit) => Check([kit, .. kit.Elements(), .. kit.Elements("World").Elements()], s_kit);

    private static void Check(IEnumerable<XElement> elements, Dictionary<string, string[]> known)
    {
        foreach (var element in elements)
        {
            if (!known.TryGetValue(element.Name.LocalName, out var attributes))
                throw new StageException(element, $"nothing is called {element.Name} here");
            // "from" passes on every element, so the tables leave it out. Only local names are
            // compared.
            if (element.Attributes().FirstOrDefault(attribute => attribute.Name.LocalName != "from" && !attributes.Contains(attribute.Name.LocalName)) is { } unknown)
                throw new StageException(element, $"{element.Name} has no \"{unknown.Name}\"");
        }
    }

    /// <summary>
    /// A doubled space in a table would become an empty attribute name, and an element listed twice
    /// in one table throws in ToDictionary.
    /// </summary>
    private static Dictionary<string, string[]> Read(string list) =>
        list.Split('\n').Select(static line => line.Split(' ')).ToDictionary(static words => words[0], static words => words[1..]);
}
