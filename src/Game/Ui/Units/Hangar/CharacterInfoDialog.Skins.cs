/*
 * Fills the skin page with a card for each skin of the unit's model and lets the player try one on
 * before paying. A pressed card leads to UpdateTemporarySkin, which dresses the shown model and
 * sets the price and the button, while the unit itself keeps its skin. OnApplySkin asks for
 * confirmation and then sends the request. When a skin change is announced on the bus,
 * OnUpdateCharacterSkin checks the button again.
 */
using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

// The skins. The model wears the chosen one as a preview until it is bought or the page is left.
public partial class CharacterInfoDialog
{
    /// <summary>The template of a skin card; cards are cloned under its parent.</summary>
    private Node? m_skinPrefab;

    private Node? m_noSkinGuide;
    private Button? m_skinApplyButton;
    private Cost? m_skinCost;
    private AudioClip? m_sfxSkinChange;
    private readonly List<CharSkinInfo> m_skinCards = [];
    /// <summary>
    /// The skin on the model, which may be a preview; the unit's own one is Instance.Skin.
    /// </summary>
    private CharacterSkin? m_curSkin;

    public void OnToggleSkin()
    {
        if (Toggle.Current is { Value: true } toggle)
            UpdateTemporarySkin(toggle.Node.Get<CharSkinInfo>()?.Skin);
    }

    public void OnApplySkin()
    {
        // The price is checked last, so a player who has picked nothing new is not asked about
        // money.
        if (Instance is not { } unit || m_curSkin is not { } skin || skin.Id == unit.Skin?.Id || !Prompt.CanPay(skin.PaymentType, skin.PaymentValue))
            return;
        var question = TextTable.Localization("PAINTING_GUIDE_MESSAGE");
        if (unit.Skin is { IsOwnColours: false } old)
            question += "\n\n" + TextTable.Format("PAINTING_LOSES_COAT", TextTable.Localization("SKIN_" + old.Id));
        DialogManager.ConsumeMessageIndirect(question, skin.PaymentType, skin.PaymentValue, () =>
        {
            Audio.Manager.Instance?.PlayUISfx(m_sfxSkinChange);
            ServerCall.Send((http, answer) => http.ReqSkinChange(unit, skin, answer), () => DialogManager.Notice("PAINTING_RESULT_MESSAGE", null, unit.Name));
        });
    }

    private void UpdateSkins(Instance.Character unit)
    {
        var skins = CharacterSkinTable.Instance.FindList(unit.Reference?.Implement ?? "");
        // Comparing b with a puts the highest index first: 1, 3, 2 becomes 3, 2, 1.
        skins.Sort(static (a, b) => b.Index.CompareTo(a.Index));
        UpdateSkinList(skins);
        // Comes after the list is built, because it sets the toggles of the new cards.
        UpdateTemporarySkin(unit.Skin);
    }

    private void UpdateSkinList(List<CharacterSkin> skins)
    {
        ClearSkinList();
        m_noSkinGuide.Reveal(skins.Count == 0);
        foreach (var skin in skins)
        {
            if (m_skinPrefab.OrNull()?.Clone(null, Utils.Format("Skin {0:00}", skin.Index)).Get<CharSkinInfo>() is not { } card)
                return;
            card.Reveal(true);
            card.SetSkin(Instance!, skin);
            m_skinCards.Add(card);
        }
    }

    private void ClearSkinList()
    {
        foreach (var card in m_skinCards)
        {
            card.Reveal(false);
            card.Node.Destroy();
        }
        m_skinCards.Clear();
    }

    private void UpdateTemporarySkin(CharacterSkin? skin)
    {
        m_curSkin = skin;
        Entity?.SetSkin(skin);
        foreach (var card in m_skinCards)
            card.Get<Toggle>()?.Set(card.Skin?.Id == skin?.Id, quietly: true);
        m_skinCost.OrNull()?.SetCost(skin?.PaymentValue ?? 0, skin?.PaymentType ?? EPOINT_TYPE.GAME_POINTS);
        UpdateSkinButtonStatus();
    }

    /// <summary>
    /// Without a chosen skin, or with the one the unit already wears, there is nothing to buy and
    /// the button stays off.
    /// </summary>
    private void UpdateSkinButtonStatus() => m_skinApplyButton.Allow(m_curSkin is { } skin && skin.Id != Instance?.Skin?.Id);

    private void OnUpdateCharacterSkin(string unitId)
    {
        if (Instance?.Id == unitId)
            UpdateSkinButtonStatus();
    }
}
