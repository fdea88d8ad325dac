using OVMod.Engine.Ui;
using OVMod.Instance;

namespace OVMod.UI;

/// <summary>Shows an owned unit with its items and techniques. For the player's own units it has buttons to deploy, improve and disassemble them.</summary>
public class CharInstanceInfoPanel : Panel
{
    /// <summary>The card of one item slot.</summary>
    public sealed class EquippedItem
    {
        public string m_name = "";
        public ItemInstanceInfo? m_info;

        /// <summary>Shown when the item belongs to the unit's set, and when that set is complete.</summary>
        public Node? m_setIndicator, m_setFillIndicator;

        /// <summary>Shown on the empty place of an own unit when something for it lies in the inventory.</summary>
        public Node? m_spareIndicator;
    }

    /// <summary>The card of the technique that the item in one slot gives.</summary>
    public sealed class EquippedTech
    {
        public string m_name = "";
        public TechniqueSlot? m_info;
    }

    private CharInstanceInfo? m_characterInfo;
    private EquippedItem[] m_equippedItems = [];
    private EquippedTech[] m_equippedTechs = [];

    /// <summary>Cover the technique slots that are still locked. The first opens at grade 2, the second at grade 3.</summary>
    private Node[] m_techDescButtons = [];
    private Label? m_lifeLabel, m_attackLabel, m_armorLabel, m_setLabel;

    /// <summary>What the bonuses of the unit's team add in a battle; they are not part of its own values.</summary>
    private Label? m_teamBonusLabel;
    private CharInstanceGearPanel? m_gearPanel;
    private Node? m_noGearGuide;

    /// <summary>Shown in place of the weapon's card when the unit has a built-in weapon.</summary>
    private Node? m_privateWeaponGuide;

    private Button? m_buttonWithdraw, m_buttonDeploy, m_buttonPromote;

    /// <summary>Names the level that a promotion needs, until the unit has it.</summary>
    private Label? m_promoteLevelLabel;

    /// <summary>The price of the next upgrade step.</summary>
    private Cost? m_upgradeCost;

    private Player? m_player;
    private Character? m_character;

    /// <summary>The shown unit if it belongs to the local player, otherwise null. Only such a unit can be changed.</summary>
    private Character? Own => m_character is { } unit && PlayerManager.LocalPlayer?.CharacterInventory.Find(unit.Id) == unit ? unit : null;

    /// <summary>Shows a unit of the local player.</summary>
    public void SetCharacter(Character? unit, int dockId = -1) => SetCharacter(PlayerManager.LocalPlayer, unit, dockId);

    public void SetCharacter(Player? player, Character? unit, int dockId = -1)
    {
        (m_player, m_character) = (player, unit);
        UpdateStatus();
        if (!IsActive)
            Open();
    }

    public void UpdateStatus()
    {
        m_characterInfo.OrNull()?.SetCharacter(m_character);
        if (m_character is not { Reference: { } row } unit)
            return;
        m_gearPanel.Reveal(row.HasGear);
        m_noGearGuide.Reveal(!row.HasGear);
        m_gearPanel.OrNull()?.SetCharacter(unit);
        m_buttonWithdraw.Reveal(Own is { IsAssignedTeam: true });
        m_buttonDeploy.Reveal(Own is { IsAssignedTeam: false });
        m_buttonDeploy.Allow(!unit.IsExploring);
        m_privateWeaponGuide.Reveal(unit.IsPrivateWeapon);
        UpdateGrowthButtons(unit);
        m_lifeLabel.PrintNumber(unit.StatController.MaxLife);
        m_attackLabel.PrintNumber(unit.StatController.TotalAttack);
        m_armorLabel.PrintNumber(unit.StatController.PhyscalArmor);
        m_teamBonusLabel.PrintOrHide(TeamBonusText(Own?.Team));
        foreach (var place in m_equippedItems)
        {
            var item = GetEquippedItem(place.m_name);
            place.m_info.Reveal(item is not { IsVirtualItem: true });
            place.m_info.OrNull()?.SetItem(item, place.m_name, 0);
            place.m_setIndicator.Reveal(unit.IsSetItem(place.m_name));
            place.m_setFillIndicator.Reveal(unit.IsSetFill);
            place.m_spareIndicator.Reveal(Own?.IsPlaceToFill(place.m_name) == true);
        }
        m_setLabel.Print(TextTable.Format("UNIT_SET_PROGRESS", row.Name, m_equippedItems.Count(place => unit.IsSetItem(place.m_name))));
        foreach (var place in m_equippedTechs)
            place.m_info.OrNull()?.SetTechnique(unit.GetEquippedTech(place.m_name)?.Reference, GetEquippedItem(place.m_name)?.Reference, unit);
        UpdateReference();
    }

    private static string? TeamBonusText(Team? team)
    {
        var sum = new Stats.Collection();
        foreach (var bonus in team?.TeamBonus ?? [])
            sum.Add(bonus?.Buff?.StatList);
        var text = Stats.Collection.MakeStatString(sum, false);
        return text.Length > 0 ? TextTable.Format("UNIT_TEAM_ADDS", text.Replace("/", ", ").Replace(":", " ")) : null;
    }

    public Item? GetEquippedItem(string slotName) => m_character?.GetEquippedItem(slotName);

    public void UpdateReference()
    {
        for (var i = 0; i < m_techDescButtons.Length; i++)
            m_techDescButtons[i].Reveal(m_character?.Reference?.Grade < i + 2);
    }

    /// <summary>Leads to the unit's page. After a promotion that lies open below, so the button goes back to it.</summary>
    public void OnSelectedViewInfo()
    {
        if (Own is { } own && CharacterInfoDialog.Current == own)
            m_dialog.OrNull()?.OnBack();
        else if (Own is not null)
            CharacterInfoDialog.Show(Own, m_player);
        else if (m_character is { } unit)
            SpecifyCharacterInfoDialog.Show(unit);
    }

    // ---------- the team ----------

    public void OnSelectedDeploy()
    {
        if (Own is not { IsAssignedTeam: false, IsExploring: false } unit || PlayerManager.LocalPlayer?.ActiveTeam is not { } team)
            return;
        DialogManager.Open<CharSlotSelectDialog>("CHARACTER_SLOT_DIALOG")?.SetSlotInfo(team, slot => TeamOrders.Deploy(team, slot, unit));
    }

    public void OnSelectedWithdraw()
    {
        if (Own is not { IsAssignedTeam: true } unit)
            return;
        if (unit.TeamSlot == 0)
            DialogManager.Notice("TEAM_LEADER_CANNOT_BE_EMPTY");
        else
            TeamOrders.Withdraw(unit);
    }

    // ---------- the workshop ----------

    public void OnUpgrade()
    {
        if (Own is not { } unit || !Prompt.IsUnlocked(PlayerManager.LocalPlayer?.IsUnlockUpgradeSystem, "SYSTEM_UNLOCK_UPGRADE"))
            return;
        if (unit.Upgrade < unit.MaxUpgradeStep)
            DialogManager.Open<CharUpgradeDialog>("UPGRADE_CHAR_DIALOG")?.SetSource(unit);
        else
            Prompt.Tell("CHARACTER_UPGRADE_POINT_IS_MAX", unit.Name, unit.MaxUpgradeStep);
    }

    public void OnPromote()
    {
        if (Own is not { } unit || !Prompt.IsUnlocked(PlayerManager.LocalPlayer?.IsUnlockPromoteSystem, "SYSTEM_UNLOCK_PROMOTE"))
            return;
        if (unit.Reference?.Grade >= Refered.TopGrade)
            Prompt.Tell("THIS_CHARACTER_IS_THE_MAX_GRADE", unit.Name);
        else if (Data.PromotionTable.Instance.Find(unit.Reference?.PromotionRef) is not { } way)
            DialogManager.Message("INVALID_PROMOTION_INFO");
        else if (unit.Level < way.RequireLevel)
            Prompt.Tell("TARGET_CANNOT_BE_PROMOTED_LEVEL", unit.Name, way.RequireLevel);
        else if (unit.Upgrade < way.RequireUpgrade)
            Prompt.Tell("TARGET_CANNOT_BE_PROMOTED_UPGRADE", unit.Name, way.RequireUpgrade);
        else
            DialogManager.Open<CharPromoteDialog>("PROMOTION_CHAR_DIALOG")?.SetSource(unit);
    }

    /// <summary>Opens the disassembly; once the unit is disassembled, its page closes.</summary>
    public void OnDisassemble()
    {
        if (Own is not { } unit || PlayerManager.LocalPlayer is not { } player || !Prompt.IsUnlocked(player.IsUnlockDisassembleSystem, "SYSTEM_UNLOCK_DISASSEMBLE"))
            return;
        if (unit.IsAssignedTeam || unit.IsExploring || unit.isShip)
            DialogManager.Message("CHARACTER_CAN_NOT_DISASSEMBLE");
        else if (player.CharacterInventory.Count < 2)
            DialogManager.Message("YOU_MUST_HAVE_AT_LEAST_ON_UNIT");
        else
            DialogManager.Open<CharDisassembleDialog>("DISASSEMBLE_CHAR_DIALOG")?.SetCharacter(unit, () => m_dialog.OrNull()?.OnBack());
    }

    public void OnUseExpItems()
    {
        if (Own is not { } unit)
            return;
        if (unit.IsNoLevel || unit.Level >= unit.Reference?.MaxLevel)
            DialogManager.Notice("UNIT_MAX_LEVEL_GUIDE");
        else
            DialogManager.Open<UseExpItemDialog>("USE_EXP_ITEM_DIALOG")?.SetCharacter(unit);
    }

    private void UpdateGrowthButtons(Character unit)
    {
        var promotion = Data.PromotionTable.Instance.Find(unit.Reference?.PromotionRef);
        m_buttonPromote.ShowReadiness(unit.Level >= promotion?.RequireLevel && unit.Upgrade >= promotion.RequireUpgrade);
        m_promoteLevelLabel.PrintOrHide(unit.Level < promotion?.RequireLevel ? TextTable.Format("REQUIRE_PLAYER_LEVEL", promotion.RequireLevel) : null);
        var step = Data.UpgradeTable.Instance.Find(unit, unit.Upgrade);
        m_upgradeCost.OrNull()?.Get<Button>().ShowReadiness(step is not null);
        if (step is not null)
            m_upgradeCost.OrNull()?.SetCost(step.Cost, step.Currency);
        else
            m_upgradeCost.OrNull()?.SetCost(TextTable.Localization("KITS_FILL"));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_FORMATION, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_STATUS, UpdateStatus);
        Bus.Listen(Message.UPDATE_CHARACTER_REFERECNE, UpdateStatus);
    }
}
