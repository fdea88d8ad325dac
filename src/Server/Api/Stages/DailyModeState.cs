/*
 * Keeps one record for each daily mode and resets the counters when a later day begins.
 */
namespace OVMod.Server.Api.Stages;

/// <summary>The battles of today in each daily mode.</summary>
[Stored("DailyModeState")]
public sealed class DailyModeState
{
    public List<DAILYMODE_INFO> Modes = [];
    public DateOnly Day;

    public void Renew(DateOnly today)
    {
        if (today <= Day)
            return;
        Day = today;
        Modes = [.. Modes.Select(m => m with { Count = 0, DailyBay = 0 })];
    }

    /// <summary>
    /// Setting Mode gives its number to the default value that Find returns for a mode without a
    /// record.
    /// </summary>
    public DAILYMODE_INFO Find(byte mode) => Modes.Find(m => m.Mode == mode) with { Mode = mode };

    public void Set(DAILYMODE_INFO info)
    {
        Modes.RemoveAll(m => m.Mode == info.Mode);
        Modes.Add(info);
    }
}
