/*
 * Draws one skin of one unit. SetSkin stores the pair and UpdateStatus draws from it. When a
 * message names this card's unit, the card draws itself again, so both the card that loses the
 * mark and the one that gains it are brought up to date.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>The card of one skin: the unit's picture on the skin's colour, and the stats that the skin adds. Its toggle is on for the skin in use.</summary>
public sealed class CharSkinInfo : Component
{
    private Sprite? m_iconSprite, m_coverSprite;
    private Label? m_nameLabel, m_bonusLabel;
    private Node? m_activatedObject;
    private Instance.Character? m_character;

    public CharacterSkin? Skin { get; private set; }

    public void SetSkin(Instance.Character unit, CharacterSkin skin)
    {
        (m_character, Skin) = (unit, skin);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        if (Skin is not { } skin || m_character is not { } unit)
            return;
        IconTable.SetIconToUISprite(m_iconSprite, unit.Reference);
        IconTable.Paint(m_iconSprite, skin);
        m_coverSprite.OrNull()?.Color = skin.Color;
        m_nameLabel.Print(TextTable.Localization("SKIN_" + skin.Id));
        // One line for each stat, with its name and value. A skin without a stat list leaves the
        // label empty.
        m_bonusLabel.Print(string.Join('\n', (skin.StatColletion ?? []).Select(stat => $"{TextTable.Localization(stat.DisplayName)} {Stats.Stats.MakeString(stat)}")));
        // A unit without a skin gives null, which matches no id, so no card is marked.
        m_activatedObject.Reveal(skin.Id == unit.Skin?.Id);
        Get<Toggle>()?.Set(skin.Id == unit.Skin?.Id, quietly: true);
    }

    protected override void OnCreate() => Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateCharacterSkin);

    private void OnUpdateCharacterSkin(string unitId)
    {
        if (m_character?.Id == unitId)
            UpdateStatus();
    }
}
