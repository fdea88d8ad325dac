/*
 * Shows one completed achievement with a fade and a burst of particles, and closes itself once
 * m_seconds have passed since it opened.
 */
namespace OVMod.UI;

/// <summary>Announces a completed achievement. Closes after some seconds or at a click.</summary>
public class AchievementNotiDialog : Dialog
{
    private const int BurstParticles = 50;

    private AchievementInfo? m_achievementInfo;
    private SparkBurst? m_particleSystem;
    private float m_seconds = 2;

    /// <summary>
    /// Hands over only the table row, without a claim handler.
    /// </summary>
    public void SetInfo(Ach.Achievement achievement) => m_achievementInfo.OrNull()?.SetAchievement(achievement.Reference);

    protected override void OnPrepareToOpen()
    {
        base.OnPrepareToOpen();
        OVFadeController.FadeIn(0.25f);
        m_particleSystem.OrNull()?.Emit(BurstParticles);
    }

    protected override void OnOpened()
    {
        base.OnOpened();
        Delay(m_seconds, Close);
    }
}
