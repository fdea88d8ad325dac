/*
 * Switches a sprite to the atlas of the language when first enabled, and leaves its sprite name
 * alone.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod;

/// <summary>Takes its picture from the atlas of the player's language.</summary>
public sealed class OVLocalizedImage : Component
{
    private Sprite? m_spriteImage;
    private bool m_updated = true;

    public void OnUpdateLanguage()
    {
        if (!m_spriteImage.Alive())
            return;
        // Without a language atlas the sprite keeps its own, and the work still counts as done.
        if (IconTable.LanguageAtlas is { } atlas)
        {
            m_spriteImage.Atlas = atlas;
            m_spriteImage.MakePixelPerfect();
        }
        m_updated = false;
    }

    protected override void OnCreate() => m_spriteImage = Get<Sprite>();

    protected override void OnEnable()
    {
        if (m_updated)
            OnUpdateLanguage();
    }
}
