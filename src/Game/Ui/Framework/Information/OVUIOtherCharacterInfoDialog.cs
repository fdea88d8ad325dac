/*
 * Shows one unit in panels and as a figure in the current display group. SetCharacter only stores
 * the player and the unit; OnStart reads them, so they must be set before it runs. The figure is
 * hidden while the dialog is disabled, shown again when it is enabled, and destroyed with it.
 */
using OVMod.Instance;
using OVMod.UI;

namespace OVMod;

/// <summary>Shows a unit of another player, which cannot be changed.</summary>
public class OVUIOtherCharacterInfoDialog : Dialog
{
    private const float FadeSeconds = 0.5f;

    private CharInstanceInfoPanel? m_characterPanel;
    private ItemInfoPanel? m_itemInfoPanel;
    private Player? m_player;
    private Character? m_character;
    private Entity.Character? m_characterInstance;

    /// <summary>To be called right after opening; the unit appears with the dialog's first frame.</summary>
    public void SetCharacter(Player? player, Character? unit) => (m_player, m_character) = (player, unit);

    protected override void OnCreate()
    {
        base.OnCreate();
        m_characterPanel.OrNull()?.SetParent(this);
    }

    protected override void OnStart()
    {
        base.OnStart();
        OVFadeController.FadeIn(FadeSeconds);
        m_itemInfoPanel.OrNull()?.SetTargetCharacter(m_character, null);
        // Without a unit, only the item panel is updated, with a null target, and no figure is
        // made.
        if (m_character is null)
            return;
        m_characterPanel.OrNull()?.SetCharacter(m_player, m_character);
        // A figure that is still alive is kept, and without a display group only the panels are
        // filled.
        if (m_characterInstance.Alive() || DisplayGroup.Current is not { } group)
            return;
        m_characterInstance = Showcase.Display(group, 0, m_character);
        m_characterInstance?.PlayAnimation("Reaction");
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        m_characterInstance.Reveal(true);
    }

    protected override void OnDisable()
    {
        m_characterInstance.Reveal(false);
        base.OnDisable();
    }

    protected override void OnDestroy()
    {
        m_characterInstance.OrNull()?.Node.Destroy();
        base.OnDestroy();
    }
}
