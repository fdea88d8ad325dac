/*
 * Reads named tone sets from XML in document order and keeps them for lookup by name. Parse copies
 * a base set's tones first, then ReadTone lays each listed tone over that copy.
 */
namespace OVMod.Engine.Models;

/// <summary>All tone sets of the game. A set may name an earlier one as its base and then hold only the differences.</summary>
public sealed class ToneSets
{
    private readonly Dictionary<string, ToneSet> m_sets = [];

    public IReadOnlyCollection<string> Names => m_sets.Keys;
    public ToneSet? Find(string name) => m_sets.GetValueOrDefault(name);

    /// <summary>Parses the tone sets. The file name is only used in error messages.</summary>
    public static ToneSets Parse(string xml, string file)
    {
        var result = new ToneSets();
        foreach (var xmlSet in ModelElement.Document(xml, file, "Tones").Elements())
        {
            var element = new ModelElement(xmlSet, file);
            var name = element.Required("name");
            var tones = new Dictionary<string, Tone>();
            if (element.Text("base") is { } basis)
            {
                // Only sets already read can be found, which rules out circular bases. Copying the
                // entries leaves the base unchanged when this set overrides some.
                foreach (var (key, tone) in result.Find(basis)?.Tones ?? throw element.Error($"no tone set \"{basis}\" above this one"))
                    tones[key] = tone;
            }
            element.Done();
            foreach (var xmlTone in xmlSet.Elements())
                ReadTone(new ModelElement(xmlTone, file), tones);
            if (!result.m_sets.TryAdd(name, new ToneSet(name, tones)))
                throw element.Error($"a second tone set \"{name}\"");
        }
        return result;
    }

    /// <summary>
    /// Attributes left out keep the value of the tone of that name so far. Over a base tone with
    /// rough .3 and metal 1, an entry with only a colour keeps both.
    /// </summary>
    private static void ReadTone(ModelElement element, Dictionary<string, Tone> tones)
    {
        var name = element.Required("name");
        // For a new name this yields all zeros: black, no metal, glow or wear. A roughness of 0
        // counts as not given and becomes .5 below.
        tones.TryGetValue(name, out var old);
        var colour = old.Colour;
        if (element.Text("colour") is { } text && !Tone.TryParseColour(text, out colour))
            throw element.Error($"colour=\"{text}\" is not of the form #RRGGBB");
        tones[name] = new Tone(colour, element.Number("rough", old.Rough == 0 ? .5f : old.Rough), element.Number("metal", old.Metal), element.Number("glow", old.Glow), element.Number("wear", old.Wear));
        element.Done();
    }
}
