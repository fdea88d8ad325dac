using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Some seconds of the game itself, then the reward. Runs on real time: a battle may stand still behind it.</summary>
public sealed class RewardClip : Component
{
    public float m_seconds = 5;
    public ProgressBar? m_bar;

    private Action? m_rewarded, m_closed;
    private float m_passed;

    public void Play(Action rewarded, Action closed) => (m_rewarded, m_closed) = (rewarded, closed);

    /// <summary>Leaving early gives nothing.</summary>
    public void OnClose()
    {
        m_rewarded = null;
        Node.Destroy();
    }

    protected override void OnUpdate()
    {
        m_passed += GameTime.RealDelta;
        if (m_bar.Alive())
            m_bar.Value = m_passed / m_seconds;
        if (m_passed < m_seconds)
            return;
        m_rewarded?.Invoke();
        m_rewarded = null;
        Node.Destroy();
    }

    protected override void OnDestroy() => m_closed?.Invoke();
}
