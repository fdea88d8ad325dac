/*
 * Reads atlas descriptions from XML and turns them into a flat list of sprite elements, each with
 * its line for error messages. The constructor does all the work: it first collects the colours,
 * then expands the elements of its own file. Expansion calls itself for nested Each elements, so
 * that SpriteDrawer gets only elements that stand for a single sprite.
 */
using System.Xml;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>A Sprite element that can be drawn, and where it is written.</summary>
public sealed record SpriteSource(string File, int Line, XElement Element);

/// <summary>Reads the description of an atlas. Elements that stand for several sprites are expanded.</summary>
public sealed class AtlasDescription
{
    private readonly IconDrawer m_icons;

    /// <summary>Takes the colours from all descriptions, and the sprites from this file only.</summary>
    public AtlasDescription(Sources sources, string folder, string file, IconDrawer icons)
    {
        // This must be set before Sprites is filled, because an Icons element reads the names from
        // it.
        m_icons = icons;
        // A value is parsed as soon as it is added, so a colour can refer only to colours added
        // before it. The same name in two descriptions makes Add throw.
        foreach (var other in sources.Files(folder, "*.xml"))
            foreach (var colour in Read(sources, other).Elements("Colour"))
                Colours.Add(colour.Attribute("name")!.Value, colour.Attribute("value")!.Value);
        Sprites = [.. Expand(Read(sources, file)).Select(sprite => new SpriteSource(file, sprite.Line, sprite.Element))];
    }

    public Colours Colours { get; } = new();

    public IReadOnlyList<SpriteSource> Sprites { get; }

    /// <summary>
    /// SetLineInfo is needed for the line numbers that Expand reads. Without it they would all be
    /// 0.
    /// </summary>
    private static XElement Read(Sources sources, string file)
        => XDocument.Load(sources.FullPath(file), LoadOptions.SetLineInfo | LoadOptions.SetBaseUri).Root!;

    private IEnumerable<(int Line, XElement Element)> Expand(XElement parent)
        => parent.Elements().Where(element => element.Name != "Colour").SelectMany(element => element.Name.LocalName switch
        {
            "Each" => Repeat(element),
            "Icons" => AllIcons(element),
            "Figures" => Figures(element),
            _ => [(((IXmlLineInfo)element).LineNumber, element)],
        });

    /// <summary>Repeats the sprites inside &lt;Each cut="8|12"&gt; for each value. "{cut}" in them is replaced by 8, then by 12.</summary>
    private IEnumerable<(int Line, XElement Element)> Repeat(XElement each)
    {
        var lists = each.Attributes().Select(list => (Name: "{" + list.Name + "}", Values: list.Value.Split('|'))).ToList();
        // The content is expanded first, so an Each inside another has its own placeholders
        // replaced before the outer ones.
        foreach (var (line, sprite) in Expand(each))
            for (var i = 0; i < lists.Max(list => list.Values.Length); i++)
            {
                // Each round needs a fresh copy, because replacing the placeholders in the element
                // itself would leave none for the next value.
                var copy = new XElement(sprite);
                // Shorter lists start again from their beginning. With a="1|2" and b="x|y|z" there
                // are three rounds: 1 x, 2 y, 1 z.
                foreach (var attribute in copy.DescendantsAndSelf().Attributes())
                    foreach (var (name, values) in lists)
                        attribute.Value = attribute.Value.Replace(name, values[i % values.Length]);
                yield return (line, copy);
            }
    }

    /// <summary>
    /// Makes one sprite for each icon. XElement ignores null content, so a missing "size" or "line"
    /// is simply left out. The layer gets no colour and is therefore drawn in SpriteDrawer's
    /// default, white.
    /// </summary>
    private IEnumerable<(int, XElement)> AllIcons(XElement element) => m_icons.Names.Select(icon =>
        (((IXmlLineInfo)element).LineNumber, new XElement("Sprite",
            new XAttribute("name", icon + (string?)element.Attribute("suffix")), element.Attribute("size"),
            new XElement("Icon", new XAttribute("name", icon), element.Attribute("line")))));

    private static IEnumerable<(int, XElement)> Figures(XElement element) => element.Attribute("text")!.Value.Select(character =>
    {
        // The layer takes over all attributes, so "size" here is the size of the font. The sprite
        // gets no size of its own, which makes SpriteDrawer measure the character.
        var layer = new XElement("Text", element.Attributes());
        layer.SetAttributeValue("text", character);
        // With name="big" and text="1:/" the sprites are called big1, bigCOLON and bigSLASH.
        var name = element.Attribute("name")!.Value + character switch { ':' => "COLON", '/' => "SLASH", _ => character.ToString() };
        return (((IXmlLineInfo)element).LineNumber, new XElement("Sprite", new XAttribute("name", name), layer));
    });
}
