namespace OVMod.Timebase;

/// <summary>
/// A value that refills by itself: tickets, durability. The server stores a value and its time; the present
/// value is computed from the clock whenever it is read, so nothing has to tick.
/// </summary>
public sealed class Charger
{
    private static readonly DateTime s_longAgo = new(1970, 1, 1);

    private float m_curValue;
    private float m_maxValue;
    private double m_charging;
    private bool m_paused;
    private DateTime m_baseTime = s_longAgo;
    private float m_additional;

    public void Init(float curValue, float maxValue, double charging, DateTime baseTime)
    {
        m_curValue = curValue;
        m_maxValue = maxValue;
        m_charging = charging;
        m_baseTime = baseTime;
        m_additional = 0;
    }

    public void Init(float curValue, float maxValue, double charging, string? baseTime) =>
        Init(curValue, maxValue, charging, ParseBase(baseTime));

    public void Init(in TICKET_INFO info) =>
        Init(info.Point, info.MaxPoint, Rate(info.FillingRate), info.UpdateTime);

    public void Init(Charger source) => Init(source.m_curValue, source.m_maxValue, source.m_charging, source.m_baseTime);

    public void Update(float value, string? baseTime)
    {
        m_curValue = value;
        m_baseTime = ParseBase(baseTime);
        Logger.Trace($"Charger update: {value}, time: {baseTime}");
    }

    public void Update(in TICKET_INFO info)
    {
        m_curValue = info.Point;
        m_baseTime = ParseBase(info.UpdateTime);
    }

    public float Additional
    {
        set => m_additional = value;
    }

    public float Current
    {
        get
        {
            // A value beyond the maximum (tickets granted on top) stays as it is.
            if (!(m_curValue < m_maxValue) || m_paused)
                return m_curValue;
            var gain = (float)((UCTime.Now - m_baseTime).TotalSeconds * m_charging);
            return Math.Min(gain + (m_curValue + m_additional), m_maxValue);
        }
    }

    public float Max => m_maxValue;

    /// <summary>The amount that refills each second.</summary>
    public double Charging => m_charging;

    /// <summary>The filled share; a charger without a maximum counts as full.</summary>
    public float Percentage => m_maxValue == 0 ? 1 : Current / m_maxValue;

    public int RemainedSeconds
    {
        get
        {
            var current = Current;
            if (current >= m_maxValue)
                return 0;
            return m_charging > 0 ? (int)((m_maxValue - current) / m_charging) : int.MaxValue;
        }
    }

    public bool Pause
    {
        get => m_paused;
        set
        {
            m_curValue = Current;
            m_baseTime = UCTime.Now;
            m_paused = value;
        }
    }

    public string BaseTime => UCTime.ToString(m_baseTime);

    public string Set(float value) => Rebase(Math.Min(m_maxValue, value));

    public string Add(float value) => Rebase(Math.Min(m_maxValue, Current + value));

    public string Sub(float value) => Rebase(Math.Max(0, Current - value));

    private string Rebase(float value)
    {
        m_curValue = value;
        m_baseTime = UCTime.Now;
        return BaseTime;
    }

    /// <summary>Units per second from the seconds that one unit takes; 0 seconds stand for "does not refill".</summary>
    private static double Rate(uint secondsPerUnit) => secondsPerUnit == 0 ? 0 : 1.0 / secondsPerUnit;

    private static DateTime ParseBase(string? text) =>
        string.IsNullOrEmpty(text) ? s_longAgo : UCTime.Parse(text);
}
