/*
 * Counts the displayed pictures and, once the update interval has passed, writes their average
 * time and rate into a label, then starts counting afresh. The label is built only when the first
 * result is due and a screen exists, and it goes away when the component is disabled.
 */
using OVMod.Engine.Ui;

/// <summary>Shows how long a picture takes and how many there are in a second, at the right edge of the screen.</summary>
public sealed class ASShowFps : OVMod.Engine.Component
{
    public double m_updateInterval = 1;

    private OVMod.Engine.Node? m_gui;
    private double m_lastInterval;
    private int m_frames;

    /// <summary>"16.7ms 60.00FPS"</summary>
    public static string Describe(int frames, double seconds)
    {
        // For 30 frames in 0.5 seconds the rate is 60. The lower bound in the next line keeps a
        // rate of 0 from dividing by zero.
        var rate = frames / seconds;
        return OVMod.Utils.Format("{0:f1}ms {1:f2}FPS", 1000 / Math.Max(rate, 0.00001), rate);
    }

    protected override void OnStart()
    {
        m_frames = 0;
        m_lastInterval = Now;
    }

    protected override void OnDisplay()
    {
        m_frames++;
        if (Now <= m_lastInterval + m_updateInterval)
            return;
        if (m_gui is null && UiRoot.Current is { } screen)
        {
            m_gui = new OVMod.Engine.Node("FPS Display", screen.Node);
            m_gui.Add(new Label { Right = 16, CenterY = 0, FontSize = 14 });
        }
        if (m_gui?.Get<Label>() is { } label)
            label.Text = Describe(m_frames, Now - m_lastInterval);
        m_frames = 0;
        m_lastInterval = Now;
    }

    protected override void OnDisable()
    {
        if (m_gui is { IsDestroyed: false })
            m_gui.DestroyNow();
        // With the reference gone, OnDisplay builds a new label if the component runs again.
        m_gui = null;
    }

    private static double Now => System.Diagnostics.Stopwatch.GetTimestamp() / (double)System.Diagnostics.Stopwatch.Frequency;
}
