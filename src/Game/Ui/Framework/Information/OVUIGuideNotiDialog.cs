/*
 * Shows one message for as long as its animation lasts. OnOpened plays the clip and schedules
 * Close after the clip's length; OnActivateEffect emits the particles when called, and closing
 * starts a fade-in of half a second.
 */
using OVMod.Engine.Motion;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod;

/// <summary>A message with an animation and a particle burst. It closes when the animation ends.</summary>
public class OVUIGuideNotiDialog : Dialog
{
    private const int Sparks = 100;
    private const float FadeSeconds = 0.5f, Seconds = 2.5f;

    private Label? m_labelMessage;
    private ClipAnimation? m_animation;
    private ParticleView? m_particleSystem;

    public void SetMessage(string text)
    {
        m_labelMessage.Print(text);
    }

    public void OnActivateEffect() => m_particleSystem.OrNull()?.Emit(Sparks);

    protected override void OnOpened()
    {
        base.OnOpened();
        // Without a clip that plays, a fixed delay of 2.5 seconds still closes the dialog.
        if (m_animation is { IsDestroyed: false, Clip: { } clip } && m_animation.Play())
            Delay(clip.Length, Close);
        else
            Delay(Seconds, Close);
    }

    protected override void OnClosed()
    {
        OVFadeController.FadeIn(FadeSeconds);
        base.OnClosed();
    }
}
