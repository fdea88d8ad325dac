/*
 * Runs the hangar: it places a model for each member of the active team on a turntable, turns the
 * table between the slots, and takes units dropped from the list into or out of the team.
 * DeployCharacter is the centre; it runs at the start and on each formation message, and brings
 * the models, table and card in line with the team. Dropping a unit only gives an order through
 * TeamOrders. The slot in front, m_curCharacterIndex, is shared by the turning, the card and the
 * drop code.
 */
using OVMod.Engine.Templates;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Where the player forms the active team. Its units stand on a turntable, and the list beside it has all of the player's units.</summary>
public partial class HangarDialog : Dialog
{
    private const string Template = "HANGAR_DIALOG", TurnTable = "00 TRUN TABLE";
    private const float TurnSeconds = 0.5f, FadeSeconds = 0.5f;

    private static HangarDialog? s_instance;

    /// <summary>The navigation bar of a hangar that was opened from another screen; it leads back there.</summary>
    private NodeTemplate? m_immediateNavigationPrefab;
    private CharInstanceListPanel? m_characterListPanel;
    private CharDropHelper[] m_charDropHelper = [];
    private Button? m_buttonTurnPrev, m_buttonTurnNext;
    /// <summary>
    /// The table's yaw in degrees that brings each slot to the front, by slot index.
    /// </summary>
    private float[] m_turntableAngles = [];
    private Node[] m_focusMask = [];
    private Label? m_labelCurrentCount, m_labelMaxCount;
    private Node? m_newMarkShooter, m_newMarkInfighter, m_newMarkDefender;

    /// <summary>The card of the unit in front.</summary>
    private CharInstanceInfo? m_focusedInfo;
    private CharInstanceInfo? m_tutorialCharacterInfo;

    /// <summary>The direction that all models face, as a world yaw in degrees. It stays the same while the turntable turns.</summary>
    private float m_facing = 65;

    /// <summary>
    /// The model standing in each team slot, or null. The hangar owns these models and destroys
    /// them when they are replaced or when it is destroyed itself.
    /// </summary>
    private Entity.Character?[] m_characterInstances = [];
    /// <summary>
    /// The slot in front. During a turn it is already the slot being turned to.
    /// </summary>
    private int m_curCharacterIndex;
    /// <summary>
    /// True during a turn; it blocks further turns and makes OnUpdate correct the models' facing.
    /// </summary>
    private bool m_turning;
    private DisplayGroup.Group? m_displayGroup;
    private Node? m_turnTable;

    public static HangarDialog? Instance => s_instance.OrNull();

    private static Team? ActiveTeam => PlayerManager.LocalPlayer?.ActiveTeam;

    private static int TeamSize => Configure.Instance.GetInteger("MAX_TEAM_MEMBER", 0);

    public static HangarDialog? Show(bool immediately = false)
    {
        var hangar = DialogManager.Open<HangarDialog>(Template);
        hangar?.SetImmediatelyMode(immediately);
        return hangar;
    }

    public void SetImmediatelyMode(bool immediately)
    {
        // False leaves the usual bar as it is; it does not undo an earlier true.
        if (immediately)
            m_navigationPanelPrefab = m_immediateNavigationPrefab;
    }

    public void OnGallery() => DialogManager.Open("GALLERY_DIALOG");

    // ---------- for the tutorial ----------

    public void PrepareTutorialCharacter()
    {
        m_tutorialCharacterInfo.Reveal(true);
        m_tutorialCharacterInfo.OrNull()?.SetCharacter(FirstFreeUnit);
    }

    public void OnSelectedTutorialDeploy() => OnSelectedCharacter(FirstFreeUnit);

    public void OnSelectedTutorialEquipWeapon()
    {
        // Index 2 is the third slot. If it is empty, nothing happens.
        if (ActiveTeam?.GetMember(2) is { } unit)
            OnSelectedCharacter(unit);
    }

    /// <summary>
    /// The first unit in inventory order without a team. It is null when all are deployed, and
    /// deploying then shows the NOT_SLOT message.
    /// </summary>
    private static Character? FirstFreeUnit => PlayerManager.LocalPlayer?.CharacterInventory.GetList().Find(unit => !unit.IsAssignedTeam);

    // ---------- the turntable ----------

    // With three slots, two steps back are one step on, so "previous" leads to the next higher slot.
    public void OnRotateToPrev() => Turn(-2);

    public void OnRotateToNext() => Turn(2);

    public void OnClickFocusedCharacter() => OnSelectedCharacter(ActiveTeam?.GetMember(m_curCharacterIndex));

    public void OnSelectedCharacter1st() => OnSelectedCharacter(ActiveTeam?.GetMember(0));

    public void OnSelectedCharacter2nd() => OnSelectedCharacter(ActiveTeam?.GetMember(1));

    public void OnSelectedCharacter3rd() => OnSelectedCharacter(ActiveTeam?.GetMember(2));

    public void OnSelectedCharacter(Character? unit)
    {
        if (unit is null)
            DialogManager.Message("NOT_SLOT");
        else
            CharacterInfoDialog.Show(unit, PlayerManager.LocalPlayer);
    }

    private void Turn(int by)
    {
        var size = TeamSize;
        if (m_turning || size == 0)
            return;
        // Adding the size keeps the sum from going negative. With three slots and slot 0 in front,
        // -2 gives (0 + 3 - 2) % 3 = 1, and 2 gives (0 + 3 + 2) % 3 = 2.
        m_curCharacterIndex = (m_curCharacterIndex + size + by) % size;
        UpdateFocus();
        Run(TurnRoutine());
    }

    private IEnumerator<Wait> TurnRoutine()
    {
        EnableTurning(false);
        if (m_turnTable.Alive())
            OVTransform.RoationTo(m_turnTable, new Vector3(0, TableAngle, 0), TurnSeconds, "linear", true);
        yield return Wait.Seconds(TurnSeconds);
        EnableTurning(true);
        // During the turn the models only approach their facing, so this last call sets it
        // exactly.
        Face(1);
    }

    private void EnableTurning(bool enable)
    {
        m_turning = !enable;
        m_buttonTurnPrev.Allow(enable);
        m_buttonTurnNext.Allow(enable);
    }

    /// <summary>Turns the first slot that has a member to the front.</summary>
    private void AlignmentValidSlot()
    {
        // Slot 0 comes to the front if the team is missing or empty.
        m_curCharacterIndex = ActiveTeam?.GetList() is [var first, ..] ? first.TeamSlot : 0;
        SetTable();
    }

    /// <summary>
    /// A slot without a configured angle leaves the table at 0 degrees.
    /// </summary>
    private float TableAngle => m_curCharacterIndex < m_turntableAngles.Length ? m_turntableAngles[m_curCharacterIndex] : 0;

    private void SetTable()
    {
        if (m_turnTable.Alive())
            m_turnTable.Rotation = Angles.FromEuler(0, TableAngle, 0);
    }

    /// <summary>Turns the models towards their facing by a fraction of the remaining angle.</summary>
    private void Face(float part)
    {
        // The rotation is set in world space, so that the angle of the table does not enter into
        // it. A part of 1 or more sets the facing outright.
        var facing = Angles.FromEuler(0, m_facing, 0);
        foreach (var unit in m_characterInstances)
            if (unit.Alive())
                unit.Node.WorldRotation = part >= 1 ? facing : Quaternion.Slerp(unit.Node.WorldRotation, facing, part);
    }

    private void UpdateFocus()
    {
        for (var slot = 0; slot < m_focusMask.Length; slot++)
            m_focusMask[slot].Reveal(slot == m_curCharacterIndex);
        m_focusedInfo.OrNull()?.SetCharacter(ActiveTeam?.GetMember(m_curCharacterIndex));
    }

    // ---------- the units on it ----------

    private void DeployCharacter()
    {
        var isOther = false;
        for (var slot = 0; slot < m_characterInstances.Length; slot++)
        {
            var member = ActiveTeam?.GetMember(slot);
            // A model that already shows the right unit stays, which avoids reloading the whole
            // team when one slot changes. An empty slot without a member passes on to Place, but
            // does not count as a change.
            if (m_characterInstances[slot] is { } standing && standing.Alive() && standing.RefCharacter?.Id == member?.Id)
                continue;
            isOther |= m_characterInstances[slot].Alive() || member is not null;
            Place(slot, member);
        }
        // The fade covers the exchange of models, so it is left out when nothing changed or the
        // hangar is not active.
        if (isOther && Node.IsActive)
            OVFadeController.FadeIn(FadeSeconds);
        // The table is set before the models are faced, because turning it afterwards would turn
        // them away again.
        SetTable();
        Face(1);
        UpdateFocus();
    }

    /// <summary>
    /// The old model goes first, even if no new one can be placed. Slot n uses attach point n + 1,
    /// so slot 2 needs at least four entries in the attach info.
    /// </summary>
    private void Place(int slot, Character? member)
    {
        m_characterInstances[slot].OrNull()?.Node.Destroy();
        m_characterInstances[slot] = null;
        if (member is null || m_displayGroup is not { } group || slot + 1 >= (group.m_attachInfo?.Length ?? 0))
            return;
        m_characterInstances[slot] = Showcase.Display(group, slot + 1, member);
        if (group.m_attachInfo![slot + 1].m_transform?.GetBelow<MeshDragRotater>() is { } rotater)
            rotater.m_onClick.Set(OnClickFocusedCharacter);
    }

    private void OnUpdateSkin(string unitId)
    {
        // DeployCharacter would skip this slot, because the unit's id is still the same, so the
        // model is replaced here directly.
        for (var slot = 0; slot < m_characterInstances.Length; slot++)
        {
            if (ActiveTeam?.GetMember(slot) is not { } member || member.Id != unitId)
                continue;
            Place(slot, member);
            Face(1);
            return;
        }
    }

    // ---------- the team ----------

    public bool OnDropCharacter(CharDropHelper target, Character unit) =>
        target.SlotIndex < 0 ? Withdraw(unit) : Deploy(target.SlotIndex, unit);

    private bool Withdraw(Character unit)
    {
        // The member in slot 0 leads the team and cannot be withdrawn; any other unit is passed on
        // to TeamOrders.
        if (unit is not { IsAssignedTeam: true, TeamSlot: 0 })
            return TeamOrders.Withdraw(unit);
        DialogManager.Message("TEAM_LEADER_CANNOT_BE_EMPTY");
        return false;
    }

    private bool Deploy(int slot, Character unit)
    {
        if (ActiveTeam is not { } team)
            return false;
        // Slot 0 must not end up empty. The first half stops the leader from moving to a free
        // slot, which would leave nobody behind; the second stops a unit from taking another slot
        // while there is no leader.
        if ((unit.TeamSlot == 0 && team.GetMember(slot) is null) || (slot != 0 && team.GetMember(0) is null))
        {
            DialogManager.Message("TEAM_LEADER_CANNOT_BE_EMPTY");
            return false;
        }
        if (!TeamOrders.Deploy(team, slot, unit))
            return false;
        // Only the index changes here; the next DeployCharacter turns the table to this slot and
        // updates the card.
        m_curCharacterIndex = slot;
        return true;
    }

    // ---------- numbers and marks ----------

    private void UpdateMarks()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        m_newMarkShooter.Reveal(player.HasNewCharacter("SHOOTER"));
        m_newMarkInfighter.Reveal(player.HasNewCharacter("INFIGHTER"));
        m_newMarkDefender.Reveal(player.HasNewCharacter("DEFENDER"));
        UpdateCapacity();
    }

    private void UpdateCapacity()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        m_labelCurrentCount.Print(Utils.Format("{0}", player.CharacterInventory.Count));
        m_labelMaxCount.Print(Utils.Format("/ {0}", player.CharInvenSize));
    }

    // ---------- life ----------

    /// <summary>In the selection mode, the back key only ends that mode.</summary>
    public override bool TryBackKey()
    {
        if (m_selectionType == SelectionType.None)
            return base.TryBackKey();
        // The event is used up by leaving the mode, so the base class does not get to handle it.
        SetSelectionMode(SelectionType.None);
        return false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        s_instance = this;
        // Created before the subscriptions below, because their handlers loop over it.
        m_characterInstances = new Entity.Character?[TeamSize];
        m_characterListPanel.OrNull()?.SetSelectHandler(OnSelectedCharacter);
        m_characterListPanel.OrNull()?.SelectionChanged = UpdateSelectionSum;
        foreach (var target in m_charDropHelper)
            target.OnDrop += OnDropCharacter;
        Bus.Listen(Message.UPDATE_CHARACTER_LIST, UpdateMarks);
        Bus.Listen(Message.UPDATE_ITEM_LIST, UpdateMarks);
        Bus.Listen(Message.UPDATE_NEW_INSTANCE_MARK, UpdateMarks);
        Bus.Listen(Message.UPDATE_SLOT_CAPACITY, UpdateCapacity);
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, DeployCharacter);
        Bus.Listen<string>(Message.UPDATE_CHARACTER_SKIN, OnUpdateSkin);
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetSelectionMode(SelectionType.None);
        UpdateMarks();
        // The group and table are looked up first, since the calls after them place models there.
        // AlignmentValidSlot then picks the front slot before DeployCharacter fills the card for
        // it.
        m_displayGroup = DisplayGroup.Current;
        m_turnTable = m_displayGroup?.FindTransform(TurnTable);
        AlignmentValidSlot();
        DeployCharacter();
        ShowLocks();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        EnableTurning(true); // a page that covers the hangar ends the turning routine half way
        // Turn changes the index before it starts the routine, so this sets the table to where an
        // interrupted turn was heading.
        SetTable();
        Face(1);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // The part grows with the frame time: 0.016 seconds closes 16 percent of the remaining
        // angle. The cap keeps a long frame from overshooting.
        if (m_turning)
            Face(Math.Min(0.99f, GameTime.Delta * 10));
    }

    protected override void OnDestroy()
    {
        // The models stand in the display group and not in the dialog, so they have to be removed
        // separately.
        foreach (var unit in m_characterInstances)
            unit.OrNull()?.Node.Destroy();
        // Another hangar may have registered itself in the meantime, and its reference must stay.
        if (ReferenceEquals(s_instance, this))
            s_instance = null;
        base.OnDestroy();
    }
}
