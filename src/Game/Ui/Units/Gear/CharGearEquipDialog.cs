using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Changes a unit's gear. One page lists the gear that the unit can wear; the other redraws at random which gear types its slots take.</summary>
public sealed class CharGearEquipDialog : Dialog
{
    private const int Pairs = 3;
    private const float LockSeconds = 0.35f, FadeSeconds = 0.5f;

    private CharInstanceInfo? m_characterInfo;
    private CharInstanceGearPanel? m_gearInfoPanel;
    private EquipmentListPanel? m_gearListPanel;
    private Node? m_slotChangePanel;

    /// <summary>Shown while nothing fits. It tells where gear is found.</summary>
    private Label? m_noGearLabel;

    /// <summary>The filter toggles, each named after a gear type, with a child "New" that marks new items.</summary>
    private Node? m_mainFilter;

    /// <summary>The filter toggles that are named after the slots.</summary>
    private Node? m_partsFilter;

    /// <summary>The lock marks of the six slots, two for each pair: body, arms, legs.</summary>
    private Node[] m_changeLockIndicators = [];

    /// <summary>One toggle for each pair: body, arms, legs. While it is on, the pair keeps its gear type.</summary>
    private Toggle[] m_slotToggleArray = [];
    private Cost? m_defaultCost, m_additionalCost;
    private Button? m_buttonChangeType;
    private AudioClip? m_sfxChangeAttr;
    private Character? m_character;
    private bool m_lockBody, m_lockArms, m_lockLegs;

    /// <summary>The item of the list whose details are open.</summary>
    private Item? m_item;

    private static int DefaultCost => (int)Prices.NewMakesCoins;

    private static bool IsChecked => Toggle.Current is { Value: true };

    private int Locks => (m_lockBody ? 1 : 0) + (m_lockArms ? 1 : 0) + (m_lockLegs ? 1 : 0);

    public void SetCharacter(Character unit)
    {
        m_character = unit;
        m_gearListPanel.OrNull()?.SetCharacter(unit);
        UpdateStatus();
    }

    public void UpdateStatus()
    {
        if (m_character is not { } unit)
            return;
        m_characterInfo.OrNull()?.SetCharacter(unit);
        m_gearInfoPanel.OrNull()?.SetCharacter(unit);
    }

    public void UpdateNewMark()
    {
        foreach (var make in m_mainFilter.OrNull()?.Children ?? [])
            make.Find("New").Reveal(PlayerManager.LocalPlayer?.HasNewItemInstance("GEAR", make.Name, null) == true);
    }

    public void OnSelectedChangeTypes() => ShowPage(true);

    public void OnSelectedCloseTypePanel() => ShowPage(false);

    public void OnCheckedHDBD() => SetLocks(IsChecked, m_lockArms, m_lockLegs);
    public void OnCheckedArms() => SetLocks(m_lockBody, IsChecked, m_lockLegs);
    public void OnCheckedLegs() => SetLocks(m_lockBody, m_lockArms, IsChecked);

    public void ClearLockStatus()
    {
        foreach (var toggle in m_slotToggleArray)
            toggle.Set(false, quietly: true);
        SetLocks(false, false, false);
    }

    /// <summary>A click on a slot lists what fits there, and opens the details of what is there.</summary>
    public void OnPlace(string place)
    {
        ShowSpares(place);
        if (m_character?.GetEquippedItem(place) is { } item)
            ItemInfoDialog.Show(item, null, place);
    }

    /// <summary>Lists the gear of the make and the part that fit into a slot.</summary>
    public void ShowSpares(string? place)
    {
        if (place is null || m_gearListPanel is not { Node.IsActive: true } || m_character?.GearTypeOf(place) is not { } make)
            return;
        m_mainFilter.OrNull()?.Find(make.ToString().ToUpperInvariant())?.Get<Toggle>()?.Value = true;
        m_partsFilter.OrNull()?.Find(place)?.Get<Toggle>()?.Value = true;
    }

    public void OnSelectedItem(Item? item)
    {
        m_item = item;
        m_gearInfoPanel.OrNull()?.SetFilter(item);
        OnDetailInfo();
    }

    public void OnDetailInfo() => ItemInfoDialog.ShowFor(m_character, m_item, m_item?.Reference?.Parts)?.AddCloseCallback(OnSelectedCloseInfoPanel);

    public void OnSelectedCloseInfoPanel()
    {
        m_item = null;
        m_gearInfoPanel.OrNull()?.SetFilter(null);
    }

    public int CalculateAdditionalCost() => Locks == Pairs ? 0 : (int)Prices.NewMakes(Locks);

    /// <summary>Shows the price. With all pairs locked there is nothing to redraw, so the button is off and the price 0.</summary>
    public void UpdateCost()
    {
        m_buttonChangeType.Allow(Locks < Pairs);
        m_defaultCost.OrNull()?.SetCost(Locks < Pairs ? DefaultCost : 0, EPOINT_TYPE.GAME_POINTS);
        m_additionalCost.OrNull()?.SetCost(CalculateAdditionalCost(), EPOINT_TYPE.CASH_POINTS);
    }

    public void OnSelectedChangeSlotType()
    {
        if (m_character is not { } unit || !Prompt.CanPay(EPOINT_TYPE.GAME_POINTS, DefaultCost) || !Prompt.CanPay(EPOINT_TYPE.CASH_POINTS, CalculateAdditionalCost()))
            return;
        Audio.Manager.Instance?.PlayUISfx(m_sfxChangeAttr);
        ServerCall.Send((http, answer) => http.ReqGearSlotChange(unit, m_lockBody, m_lockArms, m_lockLegs, answer), () =>
        {
            OVFadeController.FadeIn(FadeSeconds);
            if (!this.Alive())
                return;
            UpdateCost();
            if (m_gearInfoPanel.Alive())
                Run(m_gearInfoPanel.updateSlotStatus());
        });
    }

    public override bool TryBackKey()
    {
        if (m_slotChangePanel is not { ActiveSelf: true })
            return base.TryBackKey();
        ShowPage(false);
        return true;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var mark in m_changeLockIndicators)
            mark.Scale = Vector3.Zero;
        m_gearListPanel.OrNull()?.OnFocusedCallback = OnSelectedItem;
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, UpdateNewMark);
        UpdateNewMark();
        m_noGearLabel.Print(TextTable.Format("GEAR_NO_SPARES", ItemSource.BestStage(static id => Data.ItemTable.Instance.Find(id)?.Category == "GEAR")?.Title));
        ShowPage(false);
    }

    private static void ScaleToLockIndicator(Node mark, bool isActive) => OVTransform.ScaleTo(mark, isActive ? Vector3.One : Vector3.Zero, LockSeconds);

    private void SetLocks(bool body, bool arms, bool legs)
    {
        (m_lockBody, m_lockArms, m_lockLegs) = (body, arms, legs);
        if (m_gearInfoPanel.OrNull() is { } panel)
            (panel.LockBody, panel.LockArms, panel.LockLegs) = (body, arms, legs);
        ReadOnlySpan<bool> locks = [body, arms, legs];
        for (var i = 0; i < m_changeLockIndicators.Length; i++)
            ScaleToLockIndicator(m_changeLockIndicators[i], locks[i / 2]);
        UpdateCost();
    }

    private void ShowPage(bool isDrawing)
    {
        ClearLockStatus();
        m_slotChangePanel.Reveal(isDrawing);
        m_gearListPanel.Reveal(!isDrawing);
    }
}
