using System.Text;
using System.Xml;

namespace OVMod.Engine.Templates;

/// <summary>A fault in a template, with its place.</summary>
public readonly record struct TemplateFault(string File, int Line, string Message)
{
    public override string ToString() => $"{File}:{Line}: {Message}";
}

/// <summary>An XML element that knows its file and line, with all fragments already put in.</summary>
public sealed class Markup(string name, string file, int line)
{
    private Dictionary<string, (string File, int Line)>? m_given;

    public string Name { get; } = name;
    public string File { get; } = file;
    public int Line { get; } = line;
    public Markup? Parent { get; private set; }
    public List<KeyValuePair<string, string>> Attributes { get; } = [];
    public List<Markup> Children { get; } = [];

    /// <summary>The outermost element of a fragment: names inside are looked up here first.</summary>
    public bool IsScope { get; set; }

    public string? this[string attribute]
    {
        get
        {
            foreach ((var name, var value) in Attributes)
                if (name == attribute)
                    return value;
            return null;
        }
    }

    public void Set(string attribute, string value)
    {
        var at = Attributes.FindIndex(a => a.Key == attribute);
        if (at >= 0)
            Attributes[at] = new(attribute, value);
        else
            Attributes.Add(new(attribute, value));
    }

    public void Add(Markup child)
    {
        child.Parent = this;
        Children.Add(child);
    }

    public TemplateFault Fault(string message) => new(File, Line, message);

    /// <summary>A fault in the value of an attribute. If a fragment was given the value, the fault lies where it was given.</summary>
    public TemplateFault Fault(string message, string value)
    {
        foreach ((var name, var text) in Attributes)
            if (text.Contains(value, StringComparison.Ordinal) && m_given?.TryGetValue(name, out var place) == true)
                return new(place.File, place.Line, message);
        return Fault(message);
    }

    /// <summary>Where the fragment was put in whose outermost element this is.</summary>
    public (string File, int Line)? UsedAt { get; set; }

    /// <summary>A fault of something that a screen shows, in the line of the screen's own file from which it comes.</summary>
    public TemplateFault FaultIn(string file, string message)
    {
        for (var element = this; element != null; element = element.Parent)
        {
            if (element.File == file)
                return element.Fault(message);
            if (element.UsedAt is { } used && used.File == file)
                return new(file, used.Line, message);
        }
        return Fault(message);
    }

    /// <summary>Notes in which line of which file an attribute's value was given to the fragment.</summary>
    public void NotePlace(string attribute, (string File, int Line) place) => (m_given ??= [])[attribute] = place;

    /// <summary>The whole tree as XML without fragments, for a bundle.</summary>
    public string ToXml()
    {
        var text = new StringBuilder();
        using (var writer = XmlWriter.Create(text, new XmlWriterSettings { OmitXmlDeclaration = true, Indent = false }))
            Write(writer);
        return text.ToString();
    }

    private void Write(XmlWriter writer)
    {
        writer.WriteStartElement(Name);
        foreach ((var name, var value) in Attributes)
            writer.WriteAttributeString(name, value);
        if (IsScope)
            writer.WriteAttributeString("scope", "true");
        foreach (var child in Children)
            child.Write(writer);
        writer.WriteEndElement();
    }
}
