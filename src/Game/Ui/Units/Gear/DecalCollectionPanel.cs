using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The decals that the player has collected. The chosen one is tried on the model until it is paid for or the page is left.</summary>
public sealed class DecalCollectionPanel : Panel
{
    /// <summary>Decals sit on the thighs, so the unit turns one of them to the eye.</summary>
    private const float SideOn = -96, TurnSeconds = 0.5f;

    private OVUIWrapContent? m_wrapContent;
    private int m_columns = 4;
    private Button? m_applyButton;
    private Cost? m_applyCost;
    private Node? m_emptyGuide;
    private AudioClip? m_sfxAttach;
    private List<Decal> m_decalList = [];
    private Decal? m_curDecal;

    public Instance.Character? TargetInstance { get; private set; }

    public Entity.Character? TargetEntity { get; set; }

    public void SetCharacter(Instance.Character unit)
    {
        TargetInstance = unit;
        Focus(unit.Decal);
        Turn(Node.IsActive ? SideOn : 0);
    }

    public bool IsEquipped(Decal decal) => TargetInstance?.Decal?.Id == decal.Id;

    public bool IsFocused(Decal decal) => m_curDecal?.Id == decal.Id;

    public void OnSelected()
    {
        if (Button.Current?.Node.Get<DecalInfo>()?.Decal is { } decal)
            Focus(decal);
    }

    public void OnAttach()
    {
        if (TargetInstance is not { } unit || m_curDecal is not { } decal || IsEquipped(decal))
            return;
        if (PlayerManager.LocalPlayer?.HaveAsset(decal.CostType, decal.Cost) != true)
        {
            DialogManager.Notice("NOT_ENOUGH_" + decal.CostType);
            return;
        }
        DialogManager.ConsumeMessage("ATTACH_DECAL_GUIDE_MESSAGE", decal.CostType, decal.Cost, () => HttpNetworkManager.Instance?.ReqDecalAttach(unit, decal, answer =>
        {
            if (!Prompt.IsGranted(answer))
                return;
            Audio.Manager.Instance?.PlayUISfx(m_sfxAttach);
            DialogManager.Notice("DECAL_RESULT_MESSAGE");
            if (this.Alive())
                Focus(TargetInstance?.Decal);
        }));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Turn(SideOn);
        m_decalList = Manager.GetSystem<DecalColletionSystem>()?.GetList() ?? [];
        m_emptyGuide.Reveal(m_decalList.Count == 0);
        m_wrapContent.OrNull()?.Show((m_decalList.Count + m_columns - 1) / m_columns, FillRow);
    }

    protected override void OnDisable()
    {
        Focus(TargetInstance?.Decal);
        Turn(0);
        base.OnDisable();
    }

    private void Turn(float angle)
    {
        if (TargetEntity.Alive())
            OVTransform.RoationTo(TargetEntity.Node, new Vector3(0, angle, 0), TurnSeconds, null, true);
    }

    private void Focus(Decal? decal)
    {
        m_curDecal = decal;
        TargetEntity.OrNull()?.SetDecal(decal);
        m_applyButton.Allow(decal is not null && !IsEquipped(decal));
        m_applyCost.OrNull()?.SetCost(decal?.Cost ?? 0, decal?.CostType ?? EPOINT_TYPE.GAME_POINTS);
        m_wrapContent.OrNull()?.Refresh();
    }

    private void FillRow(Node row, int number)
    {
        var index = number * m_columns;
        foreach (var slot in row.GetAllBelow<DecalInfo>(inactiveToo: true))
        {
            slot.Node.SetActive(index < m_decalList.Count);
            if (index < m_decalList.Count)
                slot.SetDecal(m_decalList[index], IsEquipped(m_decalList[index]), IsFocused(m_decalList[index]));
            index++;
        }
    }
}

/// <summary>One decal of the collection.</summary>
public sealed class DecalInfo : Component
{
    private Sprite? m_iconSprite;
    private Node? m_equippedMark, m_focusedMark;

    public Decal? Decal { get; private set; }

    public void SetDecal(Decal decal, bool isEquipped, bool isFocused)
    {
        Decal = decal;
        IconTable.SetIconToUISprite(m_iconSprite, decal);
        m_equippedMark.Reveal(isEquipped);
        m_focusedMark.Reveal(isFocused);
    }
}
