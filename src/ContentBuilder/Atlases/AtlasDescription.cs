using System.Xml;
using System.Xml.Linq;

namespace OVMod.ContentBuilder.Atlases;

/// <summary>A Sprite element ready to be drawn, and where it was written.</summary>
public sealed record SpriteSource(string File, int Line, XElement Element);

/// <summary>Reads the descriptions of an atlas and writes out everything that stands for several sprites.</summary>
public sealed class AtlasDescription
{
    private readonly IconDrawer _icons;

    public AtlasDescription(Sources sources, string folder, IconDrawer icons)
    {
        _icons = icons;
        foreach (var file in sources.Files(folder, "*.xml"))
        {
            var root = XDocument.Load(sources.FullPath(file), LoadOptions.SetLineInfo | LoadOptions.SetBaseUri).Root!;
            foreach (var colour in root.Elements("Colour"))
                Colours.Add(colour.Attribute("name")!.Value, colour.Attribute("value")!.Value);
            Sprites.AddRange(Expand(root).Select(sprite => new SpriteSource(file, sprite.Line, sprite.Element)));
        }
    }

    public Colours Colours { get; } = new();

    public List<SpriteSource> Sprites { get; } = [];

    private IEnumerable<(int Line, XElement Element)> Expand(XElement parent)
        => parent.Elements().Where(element => element.Name != "Colour").SelectMany(element => element.Name.LocalName switch
        {
            "Each" => Repeat(element),
            "Icons" => AllIcons(element),
            "Figures" => Figures(element),
            _ => [(((IXmlLineInfo)element).LineNumber, element)],
        });

    /// <summary>
    /// In &lt;Each cut="8|12"&gt; the sprites come once for every value, and a "{cut}" in them stands for 8, then for 12.
    /// </summary>
    private IEnumerable<(int Line, XElement Element)> Repeat(XElement each)
    {
        var lists = each.Attributes().Select(list => (Name: "{" + list.Name + "}", Values: list.Value.Split('|'))).ToList();
        foreach (var (line, sprite) in Expand(each))
            for (var i = 0; i < lists.Max(list => list.Values.Length); i++)
            {
                var copy = new XElement(sprite);
                foreach (var attribute in copy.DescendantsAndSelf().Attributes())
                    foreach (var (name, values) in lists)
                        attribute.Value = attribute.Value.Replace(name, values[i % values.Length]);
                yield return (line, copy);
            }
    }

    private IEnumerable<(int, XElement)> AllIcons(XElement element) => _icons.Names.Select(icon =>
        (((IXmlLineInfo)element).LineNumber, new XElement("Sprite",
            new XAttribute("name", icon + (string?)element.Attribute("suffix")), element.Attribute("size"),
            new XElement("Icon", new XAttribute("name", icon), element.Attribute("line")))));

    private static IEnumerable<(int, XElement)> Figures(XElement element) => element.Attribute("text")!.Value.Select(character =>
    {
        var layer = new XElement("Text", element.Attributes());
        layer.SetAttributeValue("text", character);
        var name = element.Attribute("name")!.Value + character switch { ':' => "COLON", '/' => "SLASH", _ => character.ToString() };
        return (((IXmlLineInfo)element).LineNumber, new XElement("Sprite", new XAttribute("name", name), layer));
    });
}
