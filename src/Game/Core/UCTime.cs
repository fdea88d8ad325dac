using System.Globalization;
using OVMod.Engine;

namespace OVMod;

/// <summary>
/// The game's clock: the device's UTC clock moved by the offset that the last login answer gave.
/// Time texts carry no zone; they are wall-clock readings of this clock.
/// </summary>
public static class UCTime
{
    private const string Form = "yyyy-MM-dd HH:mm:ss";
    private static readonly DateTime s_epoch = new(1970, 1, 1);

    /// <summary>An answer's time is this much older than the present at most, in seconds.</summary>
    private const double SlowestAnswer = 5;

    private static double s_offsetTimeSec;
    private static DateTime s_day, s_device;

    public static void SetOffsetTime(double offsetSeconds) => s_offsetTimeSec = offsetSeconds;

    /// <summary>
    /// Corrects the clock by the time that came with an answer. It goes wrong when somebody sets the device's clock ahead while
    /// the game runs.
    /// </summary>
    /// <param name="age">The seconds since the answer has arrived</param>
    public static void Follow(string? serverTime, double age)
    {
        WatchDevice();
        if (!string.IsNullOrEmpty(serverTime) && TryParse(serverTime, out var time) && Math.Abs((time - Now).TotalSeconds + age) > SlowestAnswer)
            SetOffsetTime((time - SystemClock.UtcNow).TotalSeconds + age);
    }

    /// <summary>Announces a new day to all open pages. Called in each tick.</summary>
    public static void WatchDay()
    {
        WatchDevice();
        if (IsToday(s_day))
            return;
        var isFirst = s_day == default;
        s_day = Now.Date;
        if (!isFirst)
            Bus.Send(Message.SYSTEM_NEW_DAY);
    }

    public static bool IsToday(DateTime? time) => time?.Date == Now.Date;

    public static DateTime Now => SystemClock.UtcNow.AddSeconds(s_offsetTimeSec);

    public static DateTime AfterSeconds(double seconds) => Now.AddSeconds(seconds);

    public static string ToString(DateTime time) => time.ToString(Form, CultureInfo.InvariantCulture);

    /// <summary>Returns the time that a text gives, or the present time when the text is not a valid time.</summary>
    public static DateTime Parse(string? text) => TryParse(text, out var time) ? time : Now;

    public static bool TryParse(string? text, out DateTime time) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal, out time);

    // In the methods below, a text that is no time counts as now: a broken record must not run for ever.

    public static double RemainedSeconds(string? text) => TryParse(text, out var time) ? CalcRemainedSecondsTo(time) : 0;

    public static double CalcRemainedSecondsTo(DateTime time) => (time - Now).TotalSeconds;

    public static double CalcRemainedSecondsToMidnight()
    {
        var now = Now;
        return (now.Date.AddDays(1) - now).TotalSeconds;
    }

    public static bool IsOver(string? text) => string.IsNullOrEmpty(text) || IsOver(Parse(text));

    public static bool IsOver(DateTime time) => Now >= time;

    public static bool IsOverMinutes(string? text, uint minutes) =>
        minutes == 0 || string.IsNullOrEmpty(text) || (Now - Parse(text)).TotalMinutes >= minutes;

    public static bool IsOverDays(string? text, uint days) =>
        string.IsNullOrEmpty(text) || Math.Abs(Now.DayOfYear - Parse(text).DayOfYear) >= days;

    public static bool IsOverDays(string? text) => string.IsNullOrEmpty(text) || Parse(text).DayOfYear < Now.DayOfYear;

    public static bool IsOverDay(DateTime time) => DayKey(time) < DayKey(Now);

    public static bool IsOverMonth(string? text) => string.IsNullOrEmpty(text) || Now.Month != Parse(text).Month;

    public static bool IsValidity(DateTime start, DateTime end, DateTime current) =>
        DayKey(start) <= DayKey(current) && DayKey(current) <= DayKey(end);

    public static bool IsValidity(DateTime start, DateTime end) => IsValidity(start, end, Now);

    public static DateTime UnixTimestamp2DateTime(long seconds) => s_epoch.AddSeconds(seconds);

    public static DateTime UnixTimestamp2DateTimeUTC(long seconds) =>
        DateTime.SpecifyKind(s_epoch.AddSeconds(seconds), DateTimeKind.Utc);

    public static long DateTime2UnixTimestamp(DateTime time) =>
        (long)Math.Round((time - s_epoch).TotalSeconds, MidpointRounding.ToEven);

    public static long NowDateTime2UnixTimestamp() => DateTime2UnixTimestamp(Now);

    /// <summary>Keeps the clock from running back with the device's, as the server's never does.</summary>
    private static void WatchDevice()
    {
        var device = SystemClock.UtcNow;
        if (device < s_device)
            s_offsetTimeSec += (s_device - device).TotalSeconds;
        s_device = device;
    }

    private static int DayKey(DateTime time) => time.Year * 365 + time.DayOfYear;
}
