using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>
/// Plays some seconds of the game and then gives the reward. Closing it earlier gives nothing. It runs in real time, since
/// the battle behind it may be paused.
/// </summary>
public sealed class RewardClip : Dialog
{
    private float m_seconds = 5;
    private ProgressBar? m_bar;

    private Action? m_rewarded, m_closed;
    private float m_passed;

    public void Play(Action rewarded, Action closed) => (m_rewarded, m_closed) = (rewarded, closed);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        m_passed += GameTime.RealDelta;
        m_bar.Fill(m_passed / m_seconds);
        if (m_passed < m_seconds || IsClosing)
            return;
        Close();
        m_rewarded?.Invoke();
    }

    /// <summary>Reports the end here, so that a clip ended by a change of scene is reported too.</summary>
    protected override void OnDestroy()
    {
        base.OnDestroy();
        m_closed?.Invoke();
    }
}
