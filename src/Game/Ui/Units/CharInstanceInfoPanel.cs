/*
 * Shows one unit in full and starts what its owner can do with it: upgrade, promote or take it out
 * of its team. SetCharacter stores the unit, draws it and opens the panel if needed; after that
 * the bus messages call UpdateStatus, which passes the unit on to the card, the stats, the gear
 * and the item places. Each action first checks IsOwn, then the conditions for its step, and
 * either opens the matching dialog or tells the player what is in the way.
 */
using System.Globalization;
using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>One unit that somebody owns: its card, its values and what it carries.</summary>
public partial class CharInstanceInfoPanel : Panel
{
    /// <summary>
    /// The lowest grade at which the gear panel appears. A unit without a reference compares as
    /// false and so hides it.
    /// </summary>
    private const int GradeWithGear = 4;

    /// <summary>What a unit carries in one place.</summary>
    public sealed class EquippedItem
    {
        public string m_name = "";
        public ItemInstanceInfo? m_info;
    }

    private CharInstanceInfo? m_characterInfo;
    private EquippedItem[] m_equippedItems = [];
    private Label? m_lifeLabel, m_attackLabel, m_armorLabel;
    private StatInfo? m_statInfo;
    private CharInstanceGearPanel? m_gearPanel;
    private Button? m_buttonWithdraw;
    private Player? m_player;
    private Character? m_character;
    private int m_dockSlot = -1;

    public void SetCharacter(Player? player, Character? unit, int dockId = -1)
    {
        (m_player, m_character, m_dockSlot) = (player, unit, dockId);
        UpdateStatus();
        // An open panel is only redrawn, so the caller can switch from unit to unit without
        // opening it again.
        if (!IsActive)
            Open();
    }

    public void UpdateStatus()
    {
        // Runs before the check for a unit, so the card is emptied when there is none.
        m_characterInfo.OrNull()?.SetCharacter(m_character);
        if (m_character is not { } unit)
            return;
        m_statInfo.OrNull()?.SetStatList(unit);
        m_gearPanel.OrNull()?.Node.SetActive(unit.Reference?.Grade >= GradeWithGear);
        m_gearPanel.OrNull()?.SetCharacter(unit);
        // Somebody else's unit never offers the button, even when it serves in a team.
        m_buttonWithdraw.OrNull()?.Node.SetActive(IsOwn && unit.IsAssignedTeam);
        Show(m_lifeLabel, unit.StatController.MaxLife);
        Show(m_attackLabel, unit.StatController.TotalAttack);
        Show(m_armorLabel, unit.StatController.PhyscalArmor);
        foreach (var place in m_equippedItems)
            place.m_info.OrNull()?.SetItem(unit.GetEquippedItem(place.m_name));
    }

    /// <summary>Only the player's own units can be changed, whoever's page it is.</summary>
    private bool IsOwn => m_character is { } unit && ReferenceEquals(PlayerManager.LocalPlayer?.CharacterInventory.Find(unit.Id), unit);

    public void OnUpgrade()
    {
        if (!IsOwn || m_character is not { } unit)
            return;
        // LocalPlayer cannot be null here, because IsOwn is true only when the unit was found in
        // that player's inventory.
        if (!PlayerManager.LocalPlayer!.IsUnlockUpgradeSystem)
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
        else if (unit.Upgrade < unit.MaxUpgradeStep)
            DialogManager.Open<CharUpgradeDialog>("UPGRADE_CHAR_DIALOG")?.SetSource(unit);
        else
            Say("CHARACTER_UPGRADE_POINT_IS_MAX", unit.Name, unit.MaxUpgradeStep);
    }

    /// <summary>
    /// The checks run from the general to the particular and the first that fails gives the
    /// message. With level 30 and upgrade 5 required, a unit at level 20 and upgrade 2 is told
    /// about the level only.
    /// </summary>
    public void OnPromote()
    {
        if (!IsOwn || m_character is not { } unit)
            return;
        if (!PlayerManager.LocalPlayer!.IsUnlockPromoteSystem)
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
        else if (unit.Reference?.Grade >= 6)
            Say("THIS_CHARACTER_IS_THE_MAX_GRADE", unit.Name);
        else if (Data.PromotionTable.Instance.Find(unit.Reference?.PromotionRef) is not { } way)
            DialogManager.Message("INVALID_PROMOTION_INFO");
        else if (unit.Level < way.RequireLevel)
            Say("TARGET_CANNOT_BE_PROMOTED_LEVEL", unit.Name, way.RequireLevel);
        else if (unit.Upgrade < way.RequireUpgrade)
            Say("TARGET_CANNOT_BE_PROMOTED_UPGRADE", unit.Name, way.RequireUpgrade);
        else
            DialogManager.Open<CharPromoteDialog>("PROMOTION_CHAR_DIALOG")?.SetSource(unit);
    }

    public void OnSelectedWithdraw()
    {
        if (!IsOwn || m_character is not { Team: { } team } unit)
            return;
        // Slot 0 holds the leader, and a team may not be left without one.
        if (unit.TeamSlot == 0)
        {
            DialogManager.Notice("TEAM_LEADER_CANNOT_BE_EMPTY");
            return;
        }
        // The team is changed here first and then sent to the server. When the change is refused,
        // neither the sound nor the request follows.
        if (!team.SetMember(unit.TeamSlot, ""))
        {
            Logger.Error("Cannot set member to team");
            return;
        }
        Audio.Manager.Instance?.PlayUISfx(SfxType.UNIT_UNEQUIP);
        Network.HttpNetworkManager.Instance?.ReqTeamMember(team, answer =>
        {
            // The player is told only after the server has agreed.
            if (answer.isSuccess)
                DialogManager.Notice("UNIT_HAS_BEEN_EXCLUDED_FROM_THE_TEAM", null, unit.Name, team.Name);
        });
    }

    /// <summary>
    /// Fills the values into the localized text first and hands over the finished sentence, not a
    /// text id.
    /// </summary>
    private static void Say(string textId, params object?[] values) =>
        DialogManager.MessageIndirect(Utils.SafeFormat(Data.TextTable.Localization(textId), values));

    protected override void OnCreate()
    {
        base.OnCreate();
        // Each listener added here has its counterpart in OnDestroy; a new message needs a line in
        // both.
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_REFERECNE, UpdateStatus);
    }

    protected override void OnDestroy()
    {
        Bus.Unlisten(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Unlisten(Message.UPDATE_CHARACTER_FORMATION, UpdateStatus);
        Bus.Unlisten(Message.UPDATE_CHARACTER_STATUS, UpdateStatus);
        Bus.Unlisten(Message.UPDATE_CHARACTER_REFERECNE, UpdateStatus);
        base.OnDestroy();
    }

    /// <summary>
    /// Groups the digits the same way in each language: 12345 reads 12,345.
    /// </summary>
    private static void Show(Label? label, long value)
    {
        if (label.Alive())
            label.Text = value.ToString("n0", CultureInfo.InvariantCulture);
    }
}
