using System.Globalization;

namespace OVMod.ContentBuilder.Tables;

/// <summary>Converts the values of formulas into each other.</summary>
public static class Values
{
    public static object From(bool value) => value ? 1.0 : 0.0;

    public static bool IsTrue(object value) => value is double number ? number != 0 : Text(value).Length > 0;

    public static double Number(object value) => value is double number
        ? number
        : double.TryParse(Text(value), NumberStyles.Float, CultureInfo.InvariantCulture, out number)
            ? number
            : throw new FormatException($"\"{Text(value)}\" is no number");

    public static string Text(object value) => value switch
    {
        string text => text,
        double number => number.ToString("0.######", CultureInfo.InvariantCulture),
        _ => throw new FormatException("A line of a list is no value; name one of its columns"),
    };

    public static bool AreEqual(object a, object b) => a is double x && b is double y ? x == y : Text(a) == Text(b);

    /// <summary>The value of a written cell: a number if it looks like one and does not begin with a 0, otherwise a text. A - is empty.</summary>
    public static object Cell(string text)
    {
        if (text == "-")
            return "";
        var isNumber = double.TryParse(text, NumberStyles.AllowLeadingSign | NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var number);
        return isNumber && !(text.Length > 1 && text[0] == '0' && text[1] != '.') ? number : text;
    }
}
