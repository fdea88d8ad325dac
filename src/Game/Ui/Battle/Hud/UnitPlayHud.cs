/*
 * Connects the player's controls and the status displays to the unit in the battle. Messages about
 * a changed unit lead to OnUpdateCharacterInstance, which fills the panels, picks the icons and
 * moves the hit callback to the new unit. In each update OnUpdate reads buttons and stick and
 * passes on attack, movement and special move, in this order. OnLateUpdate then shows cooldown and
 * capacity. Hits can switch the low-life warning on or off, while the late update only switches it
 * off.
 */
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Participant;

namespace OVMod.UI;

/// <summary>The HUD of a battle with units: stick, attack, special move, techniques, and the panels of the team.</summary>
public abstract partial class UnitPlayHud : PlayHud
{
    protected CharInstanceStatusPanel[] m_characterStatusPanelArray = [];
    protected TechStatusPanelGroup? m_techniquePanel;
    protected OVVirtualPadBase? m_virtualController;
    protected Button? m_attackButton, m_characteristicButton;
    private Sprite? m_attackIcon, m_characteristicIcon, m_characteristicCooltime;
    private ProgressBar? m_characteristicCapacity;
    private Label? m_characteristicCooltimeLabel;
    private Label[] m_characteristicValueLabel = [];
    /// <summary>
    /// The capacity last written to the labels, in thousandths. It starts at -1, which no capacity
    /// from zero up yields, so the first update writes them.
    /// </summary>
    private int m_shownCapacity = -1;

    protected TagHandler? m_tagHandler;

    /// <summary>The unit for which the low-life warning is shown.</summary>
    private Actor? m_watchedUnit;

    protected override void OnCreate()
    {
        base.OnCreate();
        m_tagHandler = Get<TagHandler>();
        Bus.Listen(Message.LOCAL_PLAYER_CHARACTER_DIE, OnUpdateCharacterData);
        Bus.Listen(Message.OV_MESSAGE_UPDATE_CHARACTER_LEVEL, OnUpdateCharacterData);
        Bus.Listen(Message.OV_MESSAGE_UPDATE_CHARACTER_INSTANCE, OnUpdateCharacterInstance);
    }

    public override void Initialize(Scene.Play playScene)
    {
        base.Initialize(playScene);
        playScene.VirtualController = m_virtualController;
        m_tagHandler?.Initialize(playScene.Participant as TagmatchParticipant);
        // The warning is hidden before OnUpdateCharacterInstance runs, because that call shows it
        // again for a unit that starts out weak.
        m_spriteWarning.Reveal(false);
        m_controlModeCover.Reveal(false);
        OnUpdateCharacterInstance();
    }

    protected virtual void OnUpdateCharacterData()
    {
        foreach (var panel in m_characterStatusPanelArray)
            panel.UpdateStatus();
    }

    protected virtual void SetCharacterStatus(CharInstanceStatusPanel[] panels, Participant.Participant? participant)
    {
        if (participant is null)
            return;
        // Closes gaps in the team: with members at 0 and 2 and three panels, the first two panels
        // are filled and the third gets null.
        var next = 0;
        for (var i = 0; i < panels.Length; i++)
            if (participant.GetCharacter(i) is { } unit)
                panels[next++].SetCharacter(participant.Player, unit);
        for (; next < panels.Length; next++)
            panels[next].SetCharacter(participant.Player, null);
    }

    /// <summary>Connects the controls to the active unit. Called when another unit takes over and after a revival.</summary>
    protected virtual void OnUpdateCharacterInstance()
    {
        var side = m_playScene.OrNull()?.Participant;
        SetCharacterStatus(m_characterStatusPanelArray, side);
        if (side?.GetCharacter(0) is { } unit)
        {
            m_techniquePanel.OrNull()?.SetCharacter(side.Player, unit);
            if (unit.GetEntity() is { } entity)
            {
                Watch(entity);
                entity.Aim.ForgetTurns();
                if (m_attackIcon.Alive())
                    m_attackIcon.Name = IconOf(entity);
            }
            m_characteristicButton.Reveal(unit.Reference is { IsInvader: false });
            if (m_characteristicIcon.Alive() && unit.Reference is { } row)
                m_characteristicIcon.Name = row.Vocation == "DEFENDER" ? "defender" : "dash";
        }
        m_tagHandler?.UpdateDockStatus();
    }

    private void Watch(Entity.Character unit)
    {
        // The callback is taken from the last unit first, so only one unit drives the warning, and
        // watching the same unit again does not register it twice.
        m_watchedUnit.OrNull()?.RemoveHitCallback(OnLocalCharacterHit);
        m_watchedUnit = unit;
        unit.AddHitCallback(OnLocalCharacterHit);
        // A hit without damage sets the warning at once for the life that the new unit brings
        // along.
        OnLocalCharacterHit(unit, 0);
    }

    /// <summary>
    /// The vocation counts only for M_TWO and M_ONESET, whose special rows must stay above their
    /// general ones. Unlisted weapon types get the fist.
    /// </summary>
    private static string IconOf(Character unit) => (unit.WeaponType, unit.VOCATION) switch
    {
        ("M_DUAL", _) => "blades",
        ("M_TWO", "DEFENDER") => "anchor",
        ("M_TWO", _) => "infighter",
        ("M_ONESET", "INFIGHTER") => "saw",
        ("M_ONESET", _) => "mace",
        ("R_ONE", _) => "weapon",
        ("R_DUAL", _) => "pistols",
        ("R_TWO", _) => "cannon",
        _ => "fist",
    };

    /// <summary>
    /// A unit with exactly half its life is already weak. Each hit on a weak unit sends the notice
    /// again, not just the one that crosses the limit.
    /// </summary>
    public void OnLocalCharacterHit(Actor actor, int damage)
    {
        if (!m_spriteWarning.Alive())
            return;
        m_spriteWarning.Reveal(Relief.IsWeak(actor));
        if (Relief.IsWeak(actor))
            Bus.Send(Message.CHARACTER_CHANGE_NOTICE);
    }

    /// <summary>Called by the player's button.</summary>
    public void OnChangeTarget() => m_playScene.OrNull()?.Participant?.GetActivatedCharacterEntity()?.Aim.PickNext();

    public override void LockControl(bool isLock, bool withSubpanelControl)
    {
        base.LockControl(isLock, withSubpanelControl);
        m_techniquePanel.OrNull()?.LockControl(isLock);
        if (m_tagHandler is not null)
            m_tagHandler.EnableTag = !isLock;
        if (isLock)
            m_playScene.OrNull()?.Participant?.GetActivatedCharacterEntity()?.CancelCharacteristic(); // the locked HUD would not see its key go up
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Both buttons are read before the checks below, so a tap made while the controls are
        // locked is used up and does not strike after they are released.
        var (isAttacking, isSpecial) = (IsPressed(m_attackButton), IsPressed(m_characteristicButton));
        if (m_isLockControl || m_playScene.OrNull() is not { IsPlaying: true, Participant: { } side } || side.GetActivatedCharacterEntity() is not { } unit)
            return;
        var direction = ReadDirection(unit);
        if (unit.IsControlable)
        {
            if (unit is { IsAIMode: false, IsDashing: false })
                unit.Aim.Attack(isAttacking, direction != Vector3.Zero);
            unit.Move(direction);
        }
        if (!unit.IsUsableCharacteristic)
            return;
        // A held attack button wins over the special move, and letting go of the key ends it. If a
        // blow is in progress, this update only cancels it; the special move starts in a later
        // one, provided the key is still held.
        if (isAttacking || !isSpecial)
            unit.CancelCharacteristic();
        else if (unit is { IsInvokedCharacteristic: false, ActionTable: { IsProgress: true } table })
            table.CancelCurAction(true);
        else
        {
            unit.Move(direction); // a unit that flinches does not walk, but its dash goes where the key points
            unit.InvokeCharacteristic(direction);
        }
    }

    /// <summary>Also true for a tap that was over before this tick. It counts now or not at all.</summary>
    private static bool IsPressed(Button? button) => button.OrNull() is { } pressed && (pressed.TakePress() | pressed.IsHeld);

    /// <summary>Converts the stick's direction into a direction on the ground, as seen from the camera's mount. A crane that borrows the camera does not move the mount.</summary>
    private Vector3 ReadDirection(Entity.Character unit)
    {
        // Relies on the caller having checked that the play scene is there.
        if (!m_virtualController.Alive() || !m_virtualController.IsDragging || m_playScene!.m_mainCamera.OrNull()?.Node.Parent is not { } mount
            || unit.IsDashing)
            return Vector3.Zero;
        var ahead = mount.Forward with { Y = 0 };
        // A mount that looks straight down has no direction on the ground, and normalizing a zero
        // vector would give NaN. A centred stick is caught for the same reason.
        if (ahead.LengthSquared() < 1e-6f || m_virtualController is { AxisX: 0, AxisY: 0 })
            return Vector3.Zero;
        ahead = Vector3.Normalize(ahead);
        // A quarter turn on the ground: ahead (0, 0, 1) gives right (1, 0, 0), so a stick at (1,
        // 1) yields about (0.71, 0, 0.71). The length is 1 however far the stick is pushed.
        var right = new Vector3(ahead.Z, 0, -ahead.X);
        return Vector3.Normalize(right * m_virtualController.AxisX + ahead * m_virtualController.AxisY);
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        if (m_playScene.OrNull()?.Participant?.GetActivatedCharacterEntity() is not { } unit)
            return;
        KeepInSight();
        if (m_spriteWarning is { Node.ActiveSelf: true } && !Relief.IsWeak(unit)) // it was repaired
            m_spriteWarning.Node.SetActive(false);
        if (m_characteristicCooltime.Alive())
            m_characteristicCooltime.Amount = unit.CharacteristicCooltimeRate;
        // Rounded up, so 2.3 seconds show as 3 and the number stays until the cooldown is over;
        // then the empty format clears it.
        if (m_characteristicCooltimeLabel.Alive())
            m_characteristicCooltimeLabel.SetNumbers(unit.CharacteristicCooltime > 0 ? "{0:0}" : "", MathF.Ceiling(unit.CharacteristicCooltime));
        m_characteristicCapacity.Fill(unit.CharacteristicCapacity);
        // The labels are rewritten only when the thousandth changes, for example at 0.25, which is
        // kept as 250. Displays that need every frame must be updated above this return.
        if ((int)(unit.CharacteristicCapacity * 1000) == m_shownCapacity)
            return;
        m_shownCapacity = (int)(unit.CharacteristicCapacity * 1000);
        foreach (var label in m_characteristicValueLabel)
            label.SetNumbers("{0:p1}", unit.CharacteristicCapacity);
    }
}
