/*
 * Runs the button of one technique slot for the fighting unit. SetCharacter binds the panel to a
 * unit, finds the technique in the slot and registers three callbacks on it; until then the panel
 * has no technique to start. A press goes through OnActivated to the unit's entity, and the
 * technique's callbacks then draw the cover and the seconds. While the technique cools,
 * OnLateUpdate redraws both in each frame.
 */
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>The button of a technique, with its remaining cool time.</summary>
public class TechStatusPanel : Panel
{
    private const float NoticeSeconds = 1.5f;

    private string m_slotName = "";
    private Button? m_button;
    private Sprite? m_iconSprite, m_spriteCoolTime;
    private Label? m_labelCoolTime;
    private Node? m_equipGroup, m_nonEquipGroup, m_lockedGroup;
    private Player? m_player;
    private Character? m_character;
    private Entity.Character? m_characterInstance;
    private Stats.Technique? m_technique;

    /// <summary>When true, the technique is ready again after a second.</summary>
    public bool IgnoreCoolTime
    {
        get;
        set
        {
            // Kept here as well as in the technique, because SetCharacter hands the value on to
            // whichever technique is bound later.
            field = value;
            m_technique?.IgnoreCooltime = value;
        }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_button ??= Get<Button>();
    }

    /// <summary>
    /// Can be called again for another unit. The technique is first set to null, so an empty or
    /// closed slot never keeps the one of the unit before.
    /// </summary>
    public void SetCharacter(Player? player, Character? unit)
    {
        (m_player, m_character, m_characterInstance, m_technique) = (player, unit, unit?.GetEntity(), null);
        // A null unit gives false here, so its slot is shown as locked.
        var isOpen = unit?.IsValidTechSlot(m_slotName) == true;
        if (isOpen && unit!.GetEquippedTech(m_slotName)?.Reference is { } row)
            m_technique = m_characterInstance?.GetTechnique(row.Id);
        // Exactly one of the three groups is visible, since a technique is only looked up in an
        // open slot.
        m_equipGroup.Reveal(m_technique is not null);
        m_nonEquipGroup.Reveal(isOpen && m_technique is null);
        m_lockedGroup.Reveal(!isOpen);
        // Wipes the cover and digits left by the previous unit. If the new technique is still
        // cooling, OnLateUpdate draws its rest again.
        OnReadyCallback();
        if (m_technique is not { } technique)
            return;
        Data.IconTable.SetIconToUISprite(m_iconSprite, technique);
        technique.IgnoreCooltime = IgnoreCoolTime;
        technique.SetHandler(OnInvokedCallback, OnEndCallback, OnReadyCallback);
    }

    public void LockControl(bool isLock)
    {
        m_button.Allow(!isLock);
    }

    /// <summary>Called by the button. It does nothing while the technique runs or cools, or while the unit cannot act.</summary>
    public void OnActivated()
    {
        if (m_technique is { } technique)
        {
            if (!technique.IsAvailable || m_characterInstance is not { IsDestroyed: false, IsControlable: true } unit)
                return;
            unit.CancelCharacteristic(); // a guard would hold the technique up, and could not be ended any more
            unit.ActivateTechnique(technique, true);
        }
        else if (m_character?.IsValidTechSlot(m_slotName) == true)
            DialogManager.Notification("SLOT_IS_EMPTY", NoticeSeconds);
        else if (m_slotName is "SKILL1" or "ULTIMATE")
            DialogManager.Notification(m_slotName == "SKILL1" ? "TIP_TECH_SLOT_2" : "TIP_TECH_SLOT_3", NoticeSeconds);
    }

    private void OnInvokedCallback()
    {
        // The cover is full from the start, with the whole cool time as digits; it shrinks only
        // once the status is COOLING.
        Show(1, m_technique!.CoolTime);
        if (m_labelCoolTime.Alive())
        {
            m_labelCoolTime.Node.Scale = new Vector3(1.5f);
            OVTransform.ScaleTo(m_labelCoolTime.Node, Vector3.One, 0.2f, "easeInBack");
        }
        if (m_player is { } player && m_character is { } unit)
            Bus.Send(Message.INVOKE_TECHNIQUE, player, unit, m_technique.Reference);
    }

    private void OnEndCallback()
    {
        Show(1, m_technique!.RemainedCoolingTime);
        Bus.Send(Message.END_TECHNIQUE);
    }

    private void OnReadyCallback() => Show(0, 0);

    protected override void OnLateUpdate()
    {
        if (m_technique is { CurStatus: Stats.Technique.Status.COOLING } technique)
            Show(technique.CoolingProgress, technique.RemainedCoolingTime);
    }

    private void Show(float share, float seconds)
    {
        if (m_spriteCoolTime.Alive())
            m_spriteCoolTime.Amount = share;
        if (!m_labelCoolTime.Alive())
            return;
        // Zero seconds hide the digits, which is how the ready state clears the label.
        m_labelCoolTime.Node.SetActive(seconds > 0);
        if (seconds > 0)
            m_labelCoolTime.SetNumbers("{0:f1}", seconds);
    }
}
