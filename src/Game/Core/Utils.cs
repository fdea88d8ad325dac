using System.Globalization;

namespace OVMod;

public static class Utils
{
    /// <summary>Where searches for a nearest or farthest thing start.</summary>
    public const float FloatMaxValue = MathUtils.FloatMaxValue;
    public const float FloatMinValue = MathUtils.FloatMinValue;

    /// <summary>The one culture in which numbers and dates are shown, whatever the device's region is.</summary>
    public static readonly CultureInfo Culture = CultureInfo.GetCultureInfo("en-US");

    public static string Format(string format, params ReadOnlySpan<object?> args) => string.Format(Culture, format, args);

    /// <summary>For formats that come from outside: a malformed one is shown as it is, not thrown.</summary>
    public static string SafeFormat(string format, params ReadOnlySpan<object?> args)
    {
        try
        {
            return string.Format(Culture, format, args);
        }
        catch (FormatException e)
        {
            Logger.Error(e.Message);
            return "INVALID_STRING_FORMAT: " + format;
        }
    }

    /// <summary>The colour of six or eight hexadecimal digits, RRGGBB or RRGGBBAA.</summary>
    public static Color HexToColor(string hex) => Color.Parse(hex);

    /// <summary>The time from one date to another in years, months, days, hours, minutes (n), seconds or ms.</summary>
    public static double DateDiff(string interval, DateTime date1, DateTime date2)
    {
        static TimeSpan Between(DateTime a, DateTime b, long unit) => new(b.Ticks / unit * unit - a.Ticks / unit * unit);

        return interval.ToLowerInvariant() switch
        {
            "y" => (new DateTime(date2.Year, 1, 1) - new DateTime(date1.Year, 1, 1)).TotalDays / 365,
            "m" => (new DateTime(date2.Year, date2.Month, 1) - new DateTime(date1.Year, date1.Month, 1)).TotalDays / 365 * 12,
            "d" => (date2.Date - date1.Date).Days,
            "h" => Between(date1, date2, TimeSpan.TicksPerHour).TotalHours,
            "n" => Between(date1, date2, TimeSpan.TicksPerMinute).TotalMinutes,
            "s" => Between(date1, date2, TimeSpan.TicksPerSecond).TotalSeconds,
            "ms" => (date2 - date1).TotalMilliseconds,
            _ => 0,
        };
    }

    /// <summary>Shuffles with a source of its own, so that it takes no draw from the battle's.</summary>
    public static void Shuffle<T>(List<T> list) => Random.Shared.Shuffle(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(list));

    public static void Swap<T>(ref T a, ref T b) => (a, b) = (b, a);
}
