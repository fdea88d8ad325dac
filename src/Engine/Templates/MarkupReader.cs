using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace OVMod.Engine.Templates;

/// <summary>
/// Reads template files and puts fragments in their places.
/// A fragment is a file whose root is <c>Fragment</c>; its attributes are the parameters with their usual values, and
/// <c>{name}</c> stands for one inside. <c>Use file="kit/button" text="OK" left="24"</c> puts it in: what is no parameter
/// goes to the fragment's object; elements inside <c>Use</c> go to the fragment's <c>Slot</c>, or to its end. An attribute
/// that comes out empty is left out, an element with an empty <c>if</c> (or a filled <c>unless</c>) too. <c>Repeat
/// times="5"</c> repeats its content with <c>{i}</c> from 0. A whole template can be used too; it has no parameters.
/// </summary>
public sealed class MarkupReader(Func<string, string?> read)
{
    private const int DeepestUse = 24;
    private readonly Dictionary<string, XElement?> m_files = [];

    /// <param name="Place">Where the value was given; null for a parameter's usual value</param>
    private readonly record struct Value(string Text, (string File, int Line)? Place = null);

    /// <summary>
    /// The elements inside a Use. They are inserted elsewhere, so the file, the parameters and the outer slot of their own
    /// place go with them.
    /// </summary>
    private sealed record Filling(IEnumerable<XElement> Elements, string File, Dictionary<string, Value> Values, Filling? Outer);

    public List<TemplateFault> Faults { get; } = [];

    /// <summary>The file's tree; null when it is missing or no XML.</summary>
    public Markup? Read(string file)
    {
        if (Open(file, file, 0) is not { } xml)
            return null;
        var top = new Markup("", file, 0);
        Expand(xml, file, top, [], null, 0);
        if (top.Children.Count == 1)
            return top.Children[0];
        Faults.Add(new TemplateFault(file, 1, "one object is wanted at the top"));
        return null;
    }

    private XElement? Open(string file, string askedIn, int line)
    {
        if (m_files.TryGetValue(file, out var known))
            return known;
        XElement? xml = null;
        try
        {
            if (read(file) is { } text)
            {
                using var reader = XmlReader.Create(new StringReader(text), new XmlReaderSettings { DtdProcessing = DtdProcessing.Prohibit });
                xml = XDocument.Load(reader, LoadOptions.SetLineInfo).Root;
            }
            else
                Faults.Add(new TemplateFault(askedIn, line, $"no file \"{file}\""));
        }
        catch (XmlException e)
        {
            Faults.Add(new TemplateFault(file, e.LineNumber, e.Message));
        }
        return m_files[file] = xml;
    }

    private void Expand(XElement xml, string file, Markup into, Dictionary<string, Value> values, Filling? slot, int depth)
    {
        var line = ((IXmlLineInfo)xml).LineNumber;
        if (depth > DeepestUse)
        {
            Faults.Add(new TemplateFault(file, line, "fragments use each other in a circle"));
            return;
        }
        if (Left(xml, "if", values, file) is "" or "false" || Left(xml, "unless", values, file) is not (null or "" or "false"))
            return;
        var name = xml.Name.LocalName;
        switch (name)
        {
            case "Use":
                Use(xml, file, line, into, values, slot, depth);
                return;
            case "Repeat":
                if (!int.TryParse(Left(xml, "times", values, file), out var times))
                    Faults.Add(new TemplateFault(file, line, "Repeat wants times"));
                for (var i = 0; i < times; i++)
                {
                    var inner = new Dictionary<string, Value>(values) { ["i"] = new(i.ToString()), ["n"] = new((i + 1).ToString()) };
                    foreach (var child in xml.Elements())
                        Expand(child, file, into, inner, slot, depth + 1);
                }
                return;
            case "Slot":
                if (slot == null)
                    return;
                foreach (var child in slot.Elements)
                    Expand(child, slot.File, into, slot.Values, slot.Outer, depth + 1);
                return;
        }
        var element = new Markup(name, file, line);
        into.Add(element);
        foreach (var attribute in xml.Attributes())
        {
            if (attribute.Name.LocalName is "if" or "unless")
                continue;
            var value = Fill(attribute.Value, values, file, line, out var place);
            if (attribute.Name.LocalName == "scope")
                element.IsScope = value == "true";
            else if (value.Length > 0 || attribute.Value.Length == 0)
                element.Attributes.Add(new(attribute.Name.LocalName, value));
            if (place is { } given)
                element.NotePlace(attribute.Name.LocalName, given);
        }
        foreach (var child in xml.Elements())
            Expand(child, file, element, values, slot, depth);
    }

    private void Use(XElement xml, string file, int line, Markup into, Dictionary<string, Value> values, Filling? slot, int depth)
    {
        var used = Left(xml, "file", values, file);
        if (used == null)
        {
            Faults.Add(new TemplateFault(file, line, "Use wants a file"));
            return;
        }
        if (Open(used, file, line) is not { } fragment)
            return;
        var whole = fragment.Name.LocalName != "Fragment";
        if (!whole && fragment.Elements().Count() != 1)
        {
            Faults.Add(new TemplateFault(file, line, $"\"{used}\" is no Fragment with one object"));
            return;
        }
        var inner = new Dictionary<string, Value>();
        foreach (var parameter in whole ? [] : fragment.Attributes())
            inner[parameter.Name.LocalName] = new(parameter.Value);
        var own = new List<(string Name, string Value, (string, int) Place)>();
        foreach (var attribute in xml.Attributes())
        {
            var name = attribute.Name.LocalName;
            if (name is "file" or "if" or "unless")
                continue;
            var value = Fill(attribute.Value, values, file, line, out var given);
            var place = given ?? (file, line);
            if (value.Length == 0 && attribute.Value.Length > 0)
                continue;
            if (inner.ContainsKey(name))
                inner[name] = new(value, place);
            else
                own.Add((name, value, place));
        }
        var before = into.Children.Count;
        var hasSlot = fragment.Descendants("Slot").Any();
        Expand(whole ? fragment : fragment.Elements().First(), used, into, inner, hasSlot ? new Filling(xml.Elements(), file, values, slot) : null, depth + 1);
        if (into.Children.Count == before)
            return;
        var made = into.Children[before];
        made.IsScope = true;
        made.UsedAt = (file, line);
        foreach (var (name, value, place) in own)
        {
            made.Set(name, value);
            made.NotePlace(name, place);
        }
        if (!hasSlot)
            foreach (var child in xml.Elements())
                Expand(child, file, made, values, slot, depth + 1);
    }

    private string? Left(XElement xml, string attribute, Dictionary<string, Value> values, string file) =>
        xml.Attribute(attribute) is { } found ? Fill(found.Value, values, file, ((IXmlLineInfo)xml).LineNumber, out _) : null;

    /// <param name="place">Where the last of the inserted values was given; null if none was</param>
    private string Fill(string text, Dictionary<string, Value> values, string file, int line, out (string File, int Line)? place)
    {
        place = null;
        var open = text.IndexOf('{');
        if (open < 0)
            return text;
        var filled = new StringBuilder();
        var from = 0;
        while (open >= 0)
        {
            var close = text.IndexOf('}', open);
            if (close < 0)
                break;
            var name = text[(open + 1)..close];
            filled.Append(text, from, open - from);
            if (values.TryGetValue(name, out var value))
            {
                filled.Append(value.Text);
                place = value.Place ?? place;
            }
            else if (name.Length > 0 && (char.IsAsciiDigit(name[0]) || name[0] == '{'))
                filled.Append(text, open, close + 1 - open); // a number format
            else
                Faults.Add(new TemplateFault(file, line, $"no parameter \"{name}\""));
            from = close + 1;
            open = text.IndexOf('{', from);
        }
        return filled.Append(text, from, text.Length - from).ToString();
    }
}
