using System.Globalization;
using System.Text;

namespace OVMod;

public static class Utils
{
    /// <summary>Start values for the search of a least or greatest number.</summary>
    public const float FloatMaxValue = MathUtils.FloatMaxValue;
    public const float FloatMinValue = MathUtils.FloatMinValue;

    /// <summary>The one culture in which numbers and dates are shown, whatever the device's region is.</summary>
    public static readonly CultureInfo Culture = FindCulture();

    private static readonly StringBuilder s_stringBuilder = new();

    /// <summary>Formats with a shared builder. Main thread only.</summary>
    public static string StringFormat(string format, params ReadOnlySpan<object?> args)
    {
        ExtensionMethods.Clear(s_stringBuilder);
        return s_stringBuilder.AppendFormat(Culture, format, args).ToString();
    }

    public static string Format(string format, params ReadOnlySpan<object?> args) => string.Format(Culture, format, args);

    /// <summary>For texts and other formats that come from outside: a malformed one is shown as it is, not thrown.</summary>
    public static string SafeFormat(string format, params ReadOnlySpan<object?> args)
    {
        try
        {
            return string.Format(Culture, Data.Particles.Choose(format, args), args);
        }
        catch (FormatException e)
        {
            Logger.Error(e.Message);
            return "INVALID_STRING_FORMAT: " + format;
        }
    }

    /// <summary>The colour of six or eight hexadecimal digits, RRGGBB or RRGGBBAA.</summary>
    public static Color HexToColor(string hex) => Color.Parse(hex);

    /// <summary>From "r,g,b,a", each 0 to 1.</summary>
    public static Color ParseColor(string text) => Numbers(text) is [var r, var g, var b, var a, ..] ? new(r, g, b, a) : throw new FormatException($"\"{text}\" is no colour");

    public static string Color2String(Color color) => Format("{0},{1},{2},{3}", color.R, color.G, color.B, color.A);

    public static Vector2 ParseVector2(string text) => Numbers(text) is [var x, var y, ..] ? new(x, y) : throw new FormatException($"\"{text}\" is no vector");

    public static string Vector2String(Vector2 v) => Format("{0},{1}", v.X, v.Y);

    private static float[] Numbers(string text) => Array.ConvertAll(text.Split(','), part => float.Parse(part, CultureInfo.InvariantCulture));

    public static void SetLayersRecursively(Node node, int layer) => node.SetLayer(layer);

    public static void SetLayersRecursively(Node node, Node source) => node.SetLayer(source.Layer);

    /// <summary>Finds an object by name or path: directly below the parent, or else below the first of its children that has it.</summary>
    public static Node? FindRecursivelyChild(Node parent, string name)
    {
        var found = name.Split('/').Aggregate<string, Node?>(parent, (at, part) => at?.Child(part));
        return found ?? parent.Children.Select(child => FindRecursivelyChild(child, name)).FirstOrDefault(child => child is not null);
    }

    /// <summary>The middle of the box round the objects.</summary>
    public static Vector3 CalculateCenter(IEnumerable<Node> objects)
    {
        Vector3 low = new(FloatMaxValue), high = new(FloatMinValue);
        foreach (var node in objects)
            (low, high) = (Vector3.Min(low, node.WorldPosition), Vector3.Max(high, node.WorldPosition));
        return (low + high) / 2;
    }

    /// <summary>Creates an object and fills its public fields from a map by their names.</summary>
    public static T DictionaryToObject<T>(IReadOnlyDictionary<string, object> map) where T : new()
    {
        object made = new T();
        foreach (var field in typeof(T).GetFields())
        {
            if (!map.TryGetValue(field.Name, out var value))
                continue;
            field.SetValue(made, Convert.ChangeType(value, Nullable.GetUnderlyingType(field.FieldType) ?? field.FieldType, CultureInfo.InvariantCulture));
            Log.Info(field.Name);
        }
        return (T)made;
    }

    /// <summary>The time from one date to another in years, months, days, hours, minutes (n), seconds or ms.</summary>
    public static double DateDiff(string Interval, DateTime Date1, DateTime Date2)
    {
        static TimeSpan Between(DateTime a, DateTime b, long unit) => new(b.Ticks / unit * unit - a.Ticks / unit * unit);

        return Interval.ToLowerInvariant() switch
        {
            "y" => (new DateTime(Date2.Year, 1, 1) - new DateTime(Date1.Year, 1, 1)).TotalDays / 365,
            "m" => (new DateTime(Date2.Year, Date2.Month, 1) - new DateTime(Date1.Year, Date1.Month, 1)).TotalDays / 365 * 12,
            "d" => (Date2.Date - Date1.Date).Days,
            "h" => Between(Date1, Date2, TimeSpan.TicksPerHour).TotalHours,
            "n" => Between(Date1, Date2, TimeSpan.TicksPerMinute).TotalMinutes,
            "s" => Between(Date1, Date2, TimeSpan.TicksPerSecond).TotalSeconds,
            "ms" => (Date2 - Date1).TotalMilliseconds,
            _ => 0,
        };
    }

    public static void Shuffle<T>(List<T> list)
    {
        for (var end = list.Count; end > 1; end--)
        {
            var drawn = GameRandom.Range(0, end);
            (list[drawn], list[end - 1]) = (list[end - 1], list[drawn]);
        }
    }

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);

    /// <summary>Without the system's tables of cultures .NET may know only the invariant one, which writes nearly the same.</summary>
    private static CultureInfo FindCulture()
    {
        try
        {
            return CultureInfo.GetCultureInfo("en-US");
        }
        catch (CultureNotFoundException)
        {
            return CultureInfo.InvariantCulture;
        }
    }
}
