using OVMod.Engine.Ui;
using OVMod.Instance;
using OVMod.Network;

namespace OVMod.UI;

/// <summary>A unit's gear: the list of what could be put on, and the page on which the makes of its mounts are drawn anew.</summary>
public sealed class CharGearEquipDialog : Dialog
{
    private const int Pairs = 3;
    private const float LockSeconds = 0.35f, FadeSeconds = 0.5f;

    private CharInfo? m_characterInfo;
    private CharInstanceGearPanel? m_gearInfoPanel;
    private EquipmentListPanel? m_gearListPanel;
    private Node? m_slotChangePanel;

    /// <summary>Two marks for each pair: body, arms, legs.</summary>
    private Node[] m_changeLockIndicators = [];

    /// <summary>On keeps the make of a pair: body, arms, legs.</summary>
    private Toggle[] m_slotToggleArray = [];
    private Cost? m_defaultCost, m_additionalCost;
    private Button? m_buttonChangeType;
    private AudioClip? m_sfxChangeAttr;
    private Character? m_character;

    private static int DefaultCost => Configure.Instance.GetInteger("GEAR_CHANGE_DEFAULT_COST", 0);

    private int Locks => m_slotToggleArray.Count(toggle => toggle.Value);

    public void SetCharacter(Character unit)
    {
        m_character = unit;
        m_characterInfo.OrNull()?.SetCharacter(unit.Reference);
        m_gearInfoPanel.OrNull()?.SetCharacter(unit);
        m_gearListPanel.OrNull()?.SetCharacter(unit);
    }

    public void OnSelectedChangeTypes() => ShowPage(true);

    public void OnSelectedCloseTypePanel() => ShowPage(false);

    public int CalculateAdditionalCost() => Locks == Pairs ? 0 : Locks * Configure.Instance.GetInteger("GEAR_CHANGE_COST_PER_LOCK", 0);

    /// <summary>With all pairs kept there is nothing to draw.</summary>
    public void UpdateCost()
    {
        for (var i = 0; i < m_changeLockIndicators.Length; i++)
            OVTransform.ScaleTo(m_changeLockIndicators[i], m_slotToggleArray[i / 2].Value ? Vector3.One : Vector3.Zero, LockSeconds);
        m_buttonChangeType.Allow(Locks < Pairs);
        m_defaultCost.OrNull()?.SetCost(Locks < Pairs ? DefaultCost : 0, EPOINT_TYPE.GAME_POINTS);
        m_additionalCost.OrNull()?.SetCost(CalculateAdditionalCost(), EPOINT_TYPE.CASH_POINTS);
    }

    public void OnSelectedChangeSlotType()
    {
        if (m_character is not { } unit || m_slotToggleArray is not [var body, var arms, var legs]
            || !Prompt.CanPay(EPOINT_TYPE.GAME_POINTS, DefaultCost) || !Prompt.CanPay(EPOINT_TYPE.CASH_POINTS, CalculateAdditionalCost()))
            return;
        Audio.Manager.Instance?.PlayUISfx(m_sfxChangeAttr);
        HttpNetworkManager.Instance?.ReqGearSlotChange(unit, body.Value, arms.Value, legs.Value, answer =>
        {
            if (!Prompt.IsGranted(answer))
                return;
            OVFadeController.FadeIn(FadeSeconds);
            if (!this.Alive())
                return;
            UpdateCost();
            m_gearInfoPanel.OrNull()?.PlayChange(body.Value, arms.Value, legs.Value);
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
        m_gearListPanel.OrNull()?.OnFocusedCallback = item => ItemInfoDialog.ShowFor(m_character, item);
        ShowPage(false);
    }

    private void ShowPage(bool isDrawing)
    {
        foreach (var toggle in m_slotToggleArray)
            toggle.Set(false, quietly: true);
        UpdateCost();
        m_slotChangePanel.Reveal(isDrawing);
        m_gearListPanel.Reveal(!isDrawing);
    }
}
