using OVMod.UI;

namespace OVMod.SubSystem;

/// <summary>How often each daily mode was entered today.</summary>
public sealed class ModeSystem : Base
{
    private readonly Dictionary<EDAILY_MODES, DAILYMODE_INFO> m_modeDict = [];
    private DateTime? m_updateTime;

    /// <summary>The day whose battles the records count.</summary>
    private DateTime m_day;

    /// <summary>The server's day of the week.</summary>
    public DayOfWeek DayOfWeek { get; set; }

    /// <summary>True when the records are from today.</summary>
    public bool IsValidList => UCTime.IsToday(m_updateTime);

    /// <summary>True when the records are known, even if a new day has begun since: then all battles are left.</summary>
    public bool IsKnown => m_updateTime is not null;

    public bool IsAvailable
    {
        get
        {
            TurnDay();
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
        TurnDay();
        if (!m_modeDict.TryGetValue(mode, out var info))
            m_modeDict.Add(mode, info = new DAILYMODE_INFO { Mode = (byte)mode });
        return info;
    }

    public void UpdateInfo(in DAILYMODE_INFO info)
    {
        TurnDay();
        m_modeDict[(EDAILY_MODES)info.Mode] = info;
    }

    private void TurnDay()
    {
        if (UCTime.IsToday(m_day))
            return;
        m_day = UCTime.Now.Date;
        foreach (var mode in m_modeDict.Keys)
            m_modeDict[mode] = m_modeDict[mode] with { Count = 0, DailyBay = 0 };
    }
}
