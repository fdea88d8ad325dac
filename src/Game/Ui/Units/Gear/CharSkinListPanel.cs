using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>The coats of paint for a unit. The chosen one is tried on the model until it is paid for or the page is left.</summary>
public sealed class CharSkinListPanel : Panel
{
    /// <summary>The card of one coat; its copies stand beside it.</summary>
    private Node? m_skinPrefab, m_emptyGuide;
    private Button? m_skinApplyButton;
    private Cost? m_skinCost;
    private AudioClip? m_sfxSkinChange;
    private readonly List<CharSkinInfo> m_cards = [];
    private Instance.Character? m_character;
    private CharacterSkin? m_curSkin;

    public Entity.Character? TargetEntity { get; set; }

    public void SetCharacter(Instance.Character unit)
    {
        m_character = unit;
        var skins = CharacterSkinTable.Instance.FindList(unit.Reference?.Implement ?? "");
        skins.Sort(static (a, b) => b.Index.CompareTo(a.Index));
        while (m_cards.Count < skins.Count && m_skinPrefab.OrNull()?.Clone(m_skinPrefab!.Parent).Get<CharSkinInfo>() is { } card)
            m_cards.Add(card);
        for (var i = 0; i < m_cards.Count; i++)
        {
            m_cards[i].Node.SetActive(i < skins.Count);
            if (i >= skins.Count)
                continue;
            m_cards[i].Node.Name = Utils.Format("Skin {0:00}", skins[i].Index);
            m_cards[i].SetSkin(unit, skins[i]);
        }
        m_emptyGuide.Reveal(skins.Count == 0);
        UpdateTemporarySkin(unit.Skin);
    }

    public void OnSelectedSkin()
    {
        if (Button.Current?.Node.Get<CharSkinInfo>()?.Skin is { } skin)
            UpdateTemporarySkin(skin);
    }

    public void OnApplySkin()
    {
        if (m_character is not { } unit || m_curSkin is not { } skin || skin.Id == unit.Skin?.Id || !Prompt.CanPay(skin.PaymentType, skin.PaymentValue))
            return;
        DialogManager.ConsumeMessage("PAINTING_GUIDE_MESSAGE", skin.PaymentType, skin.PaymentValue, () =>
        {
            Audio.Manager.Instance?.PlayUISfx(m_sfxSkinChange);
            HttpNetworkManager.Instance?.ReqSkinChange(unit, skin, answer =>
            {
                if (Prompt.IsGranted(answer))
                    DialogManager.Notice("PAINTING_RESULT_MESSAGE", null, unit.Name);
            });
        });
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_skinPrefab.Reveal(false);
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateCharacterSkin);
    }

    protected override void OnDisable()
    {
        UpdateTemporarySkin(m_character?.Skin);
        base.OnDisable();
    }

    private void OnUpdateCharacterSkin(string unitId)
    {
        if (m_character is { } unit && unit.Id == unitId)
            SetCharacter(unit);
    }

    private void UpdateTemporarySkin(CharacterSkin? skin)
    {
        m_curSkin = skin;
        TargetEntity.OrNull()?.SetSkin(skin);
        foreach (var card in m_cards)
            card.OrNull()?.SetFocused(card.Skin?.Id == skin?.Id);
        m_skinCost.OrNull()?.SetCost(skin?.PaymentValue ?? 0, skin?.PaymentType ?? EPOINT_TYPE.GAME_POINTS);
        m_skinApplyButton.Allow(skin is not null && skin.Id != m_character?.Skin?.Id);
    }
}
