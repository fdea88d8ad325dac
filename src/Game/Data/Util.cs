/*
 * Turns the text of a named child element or attribute into a string, number, flag or enum value.
 * The numeric and flag readers all pass through Parse, which decides between the default and a
 * culture-independent conversion.
 */
using System.Globalization;
using System.Xml.Linq;

namespace OVMod.Data;

/// <summary>
/// Reads values from child elements and attributes of an XML element, with a default for what is missing
/// or empty. A text that does not read as what is asked for is an error.
/// </summary>
public static class Util
{
    /// <summary>
    /// Only a missing element gives the default; one that is present but empty gives an empty
    /// string.
    /// </summary>
    public static string String(XElement node, string tag, string defValue) => (string?)node.Element(tag) ?? defValue;

    public static int Integer(XElement node, string tag, int defValue) => Parse((string?)node.Element(tag), defValue);

    public static uint UInteger(XElement node, string tag, uint defValue) => Parse((string?)node.Element(tag), defValue);

    public static float Single(XElement node, string tag, float defValue) => Parse((string?)node.Element(tag), defValue);

    public static double Double(XElement node, string tag, double defValue) => Parse((string?)node.Element(tag), defValue);

    /// <summary>
    /// The text is read as an integer and is true above 0: "1" is true, "0" and "-1" are false, and
    /// "true" throws.
    /// </summary>
    public static bool Bool(XElement node, string tag, bool defValue) => Parse((string?)node.Element(tag), defValue ? 1 : 0) > 0;

    /// <summary>
    /// Names are case-sensitive, and an unknown name throws instead of giving the default.
    /// </summary>
    public static T Enum<T>(XElement node, string tag, T defValue) where T : struct, Enum =>
        (string?)node.Element(tag) is { Length: > 0 } name ? System.Enum.Parse<T>(name) : defValue;

    public static string StringAttr(XElement node, string tag, string defValue) => (string?)node.Attribute(tag) ?? defValue;

    public static int IntegerAttr(XElement node, string tag, int defValue) => Parse((string?)node.Attribute(tag), defValue);

    public static float SingleAttr(XElement node, string tag, float defValue) => Parse((string?)node.Attribute(tag), defValue);

    public static double DoubleAttr(XElement node, string tag, double defValue) => Parse((string?)node.Attribute(tag), defValue);

    public static bool BoolAttr(XElement node, string tag, bool defValue) => Parse((string?)node.Attribute(tag), defValue ? 1 : 0) > 0;

    /// <summary>
    /// The invariant culture keeps "1.5" the same number on every system. Text of only spaces is
    /// not empty, so it throws.
    /// </summary>
    private static T Parse<T>(string? text, T defValue) where T : IParsable<T> =>
        string.IsNullOrEmpty(text) ? defValue : T.Parse(text, CultureInfo.InvariantCulture);
}
