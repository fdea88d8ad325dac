using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>
/// Some seconds of the game itself, then the reward; closed earlier, it gives nothing. Runs on real time: a battle may
/// stand still behind it.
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

    /// <summary>Also reports a clip that a change of scene has ended.</summary>
    protected override void OnDestroy()
    {
        base.OnDestroy();
        m_closed?.Invoke();
    }
}
