using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Some seconds of the game itself, then the reward. Runs on real time: a battle may stand still behind it.</summary>
public sealed class RewardClip : Component
{
    public float m_seconds = 5;
    public ProgressBar? m_bar;

    private Action? m_rewarded, m_closed;
    private double m_end;

    public void Play(Action rewarded, Action closed)
    {
        (m_rewarded, m_closed) = (rewarded, closed);
        m_end = GameTime.RealNow + m_seconds;
    }

    /// <summary>Leaving early gives nothing.</summary>
    public void OnClose()
    {
        m_rewarded = null;
        Node.Destroy();
    }

    protected override void OnUpdate()
    {
        var left = m_end - GameTime.RealNow;
        if (m_bar.Alive())
            m_bar.Value = (float)(1 - left / m_seconds);
        if (left > 0)
            return;
        m_rewarded?.Invoke();
        m_rewarded = null;
        Node.Destroy();
    }

    protected override void OnDestroy() => m_closed?.Invoke();
}
