/*
 * Lists decals in rows, previews the chosen one on the model and attaches it for a price. Focus is
 * the one place that changes m_curDecal, and it brings the model, the button, the price and the
 * marks in line with it. OnAttach checks the player's means, asks for confirmation and sends the
 * request; its success focuses the decal that the unit then wears. The model arrives separately
 * through OnInstantiateEntity, and without one the rest still works.
 */
using OVMod.Data;
using OVMod.Engine.Ui;
using OVMod.SubSystem;

namespace OVMod.UI;

/// <summary>The decals that the player has collected. The model wears the chosen one as a preview until it is bought or the page is left.</summary>
public sealed class DecalCollectionPanel : Panel
{
    /// <summary>Decals are on the thighs, so the model turns sideways (a yaw in degrees) and grows.</summary>
    private const float SideOn = -96, CloseUp = 1.7f, TurnSeconds = 0.5f;

    private OVUIWrapContent? m_wrapContent;
    /// <summary>
    /// Decals per row. It must not exceed the slots of a DecalElements row, because Add refuses the
    /// surplus and those decals would not appear.
    /// </summary>
    private int m_columns = 4;
    private Button? m_applyButton;
    private Cost? m_applyCost;
    private Node? m_emptyGuide;
    private AudioClip? m_sfxAttach;
    private List<Decal> m_decalList = [];
    private Decal? m_curDecal;

    public Instance.Character? TargetInstance { get; private set; }

    public Entity.Character? TargetEntity { get; private set; }

    public void SetCharacter(Instance.Character unit)
    {
        TargetInstance = unit;
        Focus(unit.Decal);
        // The unit can be set while the page is hidden; the model then faces front at normal size.
        ShowCloseUp(Node.IsActive);
    }

    public void OnInstantiateEntity(Entity.Character? model) => TargetEntity = model;

    public void UpdateList()
    {
        m_decalList = Manager.GetSystem<DecalColletionSystem>()?.GetList() ?? [];
        m_emptyGuide.Reveal(m_decalList.Count == 0);
        // Rounds up so that a partly filled row counts: 9 decals in 4 columns give (9 + 3) / 4 = 3
        // rows, the last with one decal.
        m_wrapContent.OrNull()?.Show((m_decalList.Count + m_columns - 1) / m_columns, OnInitializeItem);
    }

    public void Refresh() => m_wrapContent.OrNull()?.Refresh();

    /// <summary>The button is off while no decal is chosen, and for the one that the unit wears.</summary>
    public void UpdateApplyInfo()
    {
        m_applyButton.Allow(m_curDecal is { } decal && !IsEquipped(decal));
        // With no decal chosen the price shows as 0 game points.
        m_applyCost.OrNull()?.SetCost(m_curDecal?.Cost ?? 0, m_curDecal?.CostType ?? EPOINT_TYPE.GAME_POINTS);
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
        // Comparing with true makes a missing local player count as unable to pay.
        if (PlayerManager.LocalPlayer?.HaveAsset(decal.CostType, decal.Cost) != true)
        {
            DialogManager.Notice("NOT_ENOUGH_" + decal.CostType);
            return;
        }
        DialogManager.ConsumeMessage("ATTACH_DECAL_GUIDE_MESSAGE", decal.CostType, decal.Cost, () => ServerCall.Send((http, answer) => http.ReqDecalAttach(unit, decal, answer), () =>
        {
            Audio.Manager.Instance?.PlayUISfx(m_sfxAttach);
            DialogManager.Notice("DECAL_RESULT_MESSAGE");
            // The panel may be gone when the answer comes. The unit's decal is read at this
            // moment, not remembered from the request.
            if (this.Alive())
                Focus(TargetInstance?.Decal);
        }));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        ShowCloseUp(true);
        UpdateList();
    }

    protected override void OnDisable()
    {
        // Ends an unpaid preview by putting the unit's own decal, or none, back on the model.
        Focus(TargetInstance?.Decal);
        ShowCloseUp(false);
        base.OnDisable();
    }

    private void ShowCloseUp(bool isClose)
    {
        if (!TargetEntity.Alive())
            return;
        OVTransform.RoationTo(TargetEntity.Node, new Vector3(0, isClose ? SideOn : 0, 0), TurnSeconds, null, true);
        OVTransform.ScaleTo(TargetEntity.Node, new Vector3(isClose ? CloseUp : 1), TurnSeconds);
    }

    private void Focus(Decal? decal)
    {
        // Has to come first, because the button, the price and the focus marks below are all
        // worked out from this field.
        m_curDecal = decal;
        TargetEntity.OrNull()?.SetDecal(decal);
        UpdateApplyInfo();
        Refresh();
    }

    private void OnInitializeItem(Node go, int number)
    {
        if (go.Get<DecalElements>() is not { } row)
            return;
        // Rows are used again for other numbers. Without the reset old decals would stay visible
        // and Add would go on counting from the last fill.
        row.ResetSlots();
        // Row 2 with 4 columns skips 8 decals and shows those at 8 to 11, or fewer at the end of
        // the list.
        foreach (var decal in m_decalList.Skip(number * m_columns).Take(m_columns))
            row.Add(decal, IsEquipped, IsFocused);
    }
}
