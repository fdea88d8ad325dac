using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Counts the number on its object's label up or down to a new value.</summary>
public class ProgressivePoint : Component
{
    /// <summary>How the number is written: plain, with thousands separators, or as a change with its sign.</summary>
    public enum Type { NORMAL = 0, CURRENCY = 1, CHANGE = 2 }

    public Type m_type;

    /// <summary>Length of a whole count in seconds.</summary>
    public float m_duration = 1;

    private Label? m_labelPoint;
    private long m_dstPoint, m_curPoint, m_addPoint;
    private double m_deltaPoint;

    public void InitPoint(long point)
    {
        m_dstPoint = m_curPoint = point;
        UpdateLabel();
    }

    public void SetPoint(long point)
    {
        AddPoint(point - m_dstPoint);
        UpdateLabel();
    }

    /// <summary>Adds to the final value. A count that is still running continues to the new one.</summary>
    public void AddPoint(long point)
    {
        m_dstPoint += point;
        (m_addPoint, m_deltaPoint) = (m_dstPoint - m_curPoint, 0);
    }

    protected override void OnUpdate()
    {
        if (m_curPoint == m_dstPoint)
            return;
        m_deltaPoint += m_addPoint * (double)GameTime.Delta / Math.Max(0.01f, m_duration);
        var whole = (long)m_deltaPoint;
        if (whole == 0)
            return;
        m_deltaPoint -= whole;
        m_curPoint = whole > 0 ? Math.Min(m_dstPoint, m_curPoint + whole) : Math.Max(m_dstPoint, m_curPoint + whole);
        UpdateLabel();
    }

    private void UpdateLabel() =>
        (m_labelPoint ??= Get<Label>()).PrintNumber(m_curPoint, m_type switch { Type.CURRENCY => "n0", Type.CHANGE => "+#,0;-#,0;±0", _ => "0" });
}
