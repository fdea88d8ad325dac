/*
 * Animates a count from 0 to the number given to SetPoint, in about m_duration. OnUpdate adds each
 * frame's share and redraws only when a whole point is reached.
 */
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>Counts up to a number, and shows how far it has counted as a percentage and a bar.</summary>
public sealed class OVProgressivePercentPoint : Component
{
    private float m_duration = 1, m_deltaPoint;
    private Label? m_labelPoint;
    private ProgressBar? m_sliderPoint;
    private int m_maxPoint, m_curPoint;

    public void SetPoint(int point) => (m_curPoint, m_deltaPoint, m_maxPoint) = (0, 0, point);

    public void UpdatePoint()
    {
        // A target of 0 would otherwise divide 0 by 0 and give NaN.
        var share = m_maxPoint == 0 ? 0 : (float)m_curPoint / m_maxPoint;
        m_labelPoint.Print(Utils.Format("{0:P0}", share));
        m_sliderPoint.Fill(share);
    }

    protected override void OnUpdate()
    {
        if (m_curPoint == m_maxPoint)
            return;
        m_deltaPoint += m_maxPoint * GameTime.Delta / m_duration;
        if (MathF.Abs(m_deltaPoint) < 1)
            return;
        var whole = (int)m_deltaPoint;
        // Keeps the fraction: 2.6 moves the count by 2 and leaves 0.6.
        m_deltaPoint -= whole;
        // For a negative target the steps are negative too, so Max stops the count there.
        m_curPoint = m_maxPoint > 0 ? Math.Min(m_curPoint + whole, m_maxPoint) : Math.Max(m_curPoint + whole, m_maxPoint);
        UpdatePoint();
    }
}
