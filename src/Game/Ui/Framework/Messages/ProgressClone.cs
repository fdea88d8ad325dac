/*
 * Each late update copies the source's value to the sprite and the bar that OnCreate looked up; a
 * living source bar takes precedence over the source sprite.
 */
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Copies the value of another progress bar or sprite.</summary>
public sealed class ProgressClone : Component
{
    private Sprite? m_srcSprite, m_thisSptire;
    private ProgressBar? m_srcSlider, m_thisSlider;

    protected override void OnCreate()
    {
        m_thisSptire = Get<Sprite>();
        m_thisSlider = Get<ProgressBar>();
    }

    protected override void OnLateUpdate()
    {
        // Without a living source the targets keep their last value.
        if (!m_srcSlider.Alive() && !m_srcSprite.Alive())
            return;
        var value = m_srcSlider.Alive() ? m_srcSlider.Value : m_srcSprite!.Amount;
        if (m_thisSptire.Alive())
            m_thisSptire.Amount = value;
        m_thisSlider.Fill(value);
    }
}
