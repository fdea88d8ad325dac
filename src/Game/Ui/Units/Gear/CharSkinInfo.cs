using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>One coat of paint: the unit's outline on its colour, and what it adds.</summary>
public sealed class CharSkinInfo : Component
{
    private static readonly Color s_outline = Color.Parse("#141C26");

    private Sprite? m_iconSprite, m_coverSprite;
    private Label? m_nameLabel, m_bonusLabel;
    private Node? m_focusedObject, m_activatedObject;

    public CharacterSkin? Skin { get; private set; }

    public void SetSkin(Instance.Character unit, CharacterSkin skin)
    {
        Skin = skin;
        IconTable.SetIconToUISprite(m_iconSprite, unit);
        m_iconSprite.OrNull()?.Color = skin.IsOwnColours ? Color.White : s_outline;
        m_coverSprite.OrNull()?.Color = skin.Color;
        m_nameLabel.Print(TextTable.Localization("SKIN_" + skin.Id));
        m_bonusLabel.Print(string.Join('\n', (skin.StatColletion ?? []).Select(stat => $"{TextTable.Localization(stat.DisplayName)} {Stats.Stats.MakeString(stat)}")));
        m_activatedObject.Reveal(skin.Id == unit.Skin?.Id);
    }

    public void SetFocused(bool focused) => m_focusedObject.Reveal(focused);
}
