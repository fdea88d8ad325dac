/*
 * Wraps an XML element so that its attributes can be read as text, numbers, vectors, flags or enum
 * values, with faults raised as a ModelException that carries file and line. The typed readers go
 * through Text, which notes the name asked for, and the numeric ones then through Numbers. Done
 * compares those notes with the attributes present, so it has to come after the last read.
 */
using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace OVMod.Engine.Models;

/// <summary>A fault in a content file, told as file(line): message.</summary>
public sealed class ModelException(string file, int line, string message) : Exception($"{file}({line}): {message}")
{
    public string File { get; } = file;
    public int Line { get; } = line;
    public string Reason { get; } = message;
}

/// <summary>Reads an element's attributes by type. <see cref="Done"/> reports those that were never read.</summary>
public sealed class ModelElement(XElement element, string file)
{
    /// <summary>
    /// Holds names that were asked for even if the attribute is absent, so Done can also list what
    /// the element would accept.
    /// </summary>
    private readonly HashSet<string> m_asked = [];

    public XElement Xml { get; } = element;
    public string Name => Xml.Name.LocalName;

    /// <summary>Parses a document and checks its root.</summary>
    public static XElement Document(string xml, string file, string root)
    {
        try
        {
            // Without SetLineInfo the elements would carry no line numbers, and errors found after
            // parsing could not name a line.
            var element = XDocument.Parse(xml, LoadOptions.SetLineInfo).Root!;
            return element.Name.LocalName == root ? element : throw new ModelException(file, ((IXmlLineInfo)element).LineNumber, $"<{element.Name.LocalName}> where <{root}> belongs");
        }
        catch (XmlException e)
        {
            throw new ModelException(file, e.LineNumber, e.Message);
        }
    }

    public ModelException Error(string message) => new(file, ((IXmlLineInfo)Xml).LineNumber, message);

    public string? Text(string name)
    {
        m_asked.Add(name);
        return Xml.Attribute(name)?.Value;
    }

    public string Required(string name) => Text(name) ?? throw Error($"<{Name}> needs {name}");

    public float Number(string name, float fallback) => Text(name) is { } text ? Numbers(name, text, 1, 1)[0] : fallback;

    public float Number(string name) => Numbers(name, Required(name), 1, 1)[0];

    public int Count(string name, int fallback)
    {
        var value = Number(name, fallback);
        // Both tests come before the cast: "3.0" gives 3, while "2.5" and "0" are refused. The
        // fallback has to pass them too.
        return value == MathF.Floor(value) && value is >= 1 and <= 1000 ? (int)value : throw Error($"{name}=\"{value}\" is no count from 1 to 1000");
    }

    public bool Flag(string name, bool fallback = false) => Text(name) switch
    {
        null => fallback,
        "true" => true,
        "false" => false,
        var other => throw Error($"{name}=\"{other}\" is neither true nor false"),
    };

    public Vector3 Vector(string name, Vector3 fallback) => Text(name) == null ? fallback : Vector(name);

    public Vector3 Vector(string name)
    {
        var n = Numbers(name, Required(name), 3, 3);
        return new(n[0], n[1], n[2]);
    }

    public Vector2 Pair(string name, Vector2 fallback)
    {
        if (Text(name) is not { } text)
            return fallback;
        var n = Numbers(name, text, 1, 2);
        // With a single number n[^1] is n[0], so "0.5" gives (0.5, 0.5) and "0.5,1" gives (0.5,
        // 1).
        return new(n[0], n[^1]);
    }

    /// <summary>Reads an attribute with at least so many points, written as "x,y x,y …".</summary>
    public Vector2[] Points(string name, int least)
    {
        // Spaces part the points and commas the coordinates, so "0,1 2,3" is two points, but "0,
        // 1" fails because "0," holds only one number.
        var pairs = Required(name).Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(p => Numbers(name, p, 2, 2)).Select(n => new Vector2(n[0], n[1])).ToArray();
        return pairs.Length >= least ? pairs : throw Error($"{name} needs at least {least} points");
    }

    public T Choice<T>(string name, T fallback) where T : struct, Enum
    {
        if (Text(name) is not { } text)
            return fallback;
        // TryParse ignores case but also takes digits such as "99"; IsDefined refuses those that
        // match no member.
        return Enum.TryParse(text, true, out T value) && Enum.IsDefined(value) ? value
            : throw Error($"{name}=\"{text}\" is none of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}");
    }

    private float[] Numbers(string name, string text, int least, int most)
    {
        // Empty entries are dropped before counting, so "1,,2" passes as two numbers.
        var words = text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        var numbers = new float[words.Length];
        var good = words.Length >= least && words.Length <= most;
        // A wrong count skips the loop, and the first bad word ends it. The invariant culture
        // keeps the point as decimal sign on every machine, and IsFinite refuses the NaN and
        // infinity that TryParse accepts.
        for (var i = 0; i < words.Length && good; i++)
            good = float.TryParse(words[i], NumberStyles.Float, CultureInfo.InvariantCulture, out numbers[i]) && float.IsFinite(numbers[i]);
        return good ? numbers : throw Error($"{name}=\"{text.Trim()}\" needs {(least == most ? least : $"{least} or {most}")} number{(most > 1 ? "s" : "")}");
    }

    /// <summary>Throws for an attribute that was never read, since its name must be wrong.</summary>
    public void Done()
    {
        foreach (var attribute in Xml.Attributes())
        {
            if (!m_asked.Contains(attribute.Name.LocalName))
                throw Error($"<{Name}> knows no {attribute.Name.LocalName}; it has {string.Join(", ", m_asked)}");
        }
    }
}
