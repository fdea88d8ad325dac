using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>How often each daily mode was entered today.</summary>
public sealed class ModeSystem : Base
{
    private readonly Dictionary<EDAILY_MODES, DAILYMODE_INFO> m_modeDict = [];
    private DateTime? m_updateTime;

    /// <summary>The server's day of the week.</summary>
    public DayOfWeek DayOfWeek { get; set; }

    /// <summary>True when the records are from today.</summary>
    public bool IsValidList => m_updateTime?.DayOfYear == UCTime.Now.DayOfYear;

    public bool IsAvailable
    {
        get
        {
            foreach (var info in m_modeDict.Values)
                if (info.Count < GetMaxAvailableCount((EDAILY_MODES)info.Mode))
                    return true;
            return false;
        }
    }

    public override bool Initialize(Action? callback, Action? failed = null)
    {
        if (IsValidList)
        {
            callback?.Invoke();
            return true;
        }
        m_modeDict.Clear();
        ServerCall.Load((http, answer) => http.ReqDailyModeInfo(answer), () =>
        {
            m_updateTime = UCTime.Now;
            callback?.Invoke();
        }, failed, refusalText: null);
        return true;
    }

    /// <summary>Discards the records, because another account may sign in on the same day.</summary>
    public override void Reset() => m_updateTime = null;

    public int GetMaxAvailableCount(EDAILY_MODES mode) =>
        Configure.Instance.GetInteger($"DAILY_MODE_{mode}_AVAILABLE_COUNT", 2);

    /// <summary>How often the mode can still be entered today.</summary>
    public int GetRemainedCount(EDAILY_MODES mode) => Math.Max(0, GetMaxAvailableCount(mode) - (int)GetModeInfo(mode).Count);

    public DAILYMODE_INFO GetModeInfo(EDAILY_MODES mode)
    {
        if (!m_modeDict.TryGetValue(mode, out var info))
            m_modeDict.Add(mode, info = new DAILYMODE_INFO { Mode = (byte)mode });
        return info;
    }

    public void UpdateInfo(in DAILYMODE_INFO info) => m_modeDict[(EDAILY_MODES)info.Mode] = info;
}
