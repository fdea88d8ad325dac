using OVMod.Data;
using OVMod.Engine.Ui;

namespace OVMod.UI;

/// <summary>Describes an item, says how it would suit a unit, and offers what can be done with it.</summary>
public partial class ItemInfoPanel : Panel
{
    private ItemInstanceInfo? m_itemInfo;
    private ItemStatRows? m_statRows;
    private TechniqueSlot? m_additionalTechniqueSlot;
    private Label? m_comparedLabel, m_wearerLabel;
    private Node? m_wearerObject, m_changeWearer;
    private Button? m_equipButton, m_unequipButton, m_promoteButton, m_upgradeButton, m_disassembleButton, m_useButton, m_infoButton, m_sellButton;

    /// <summary>Shown as long as the story has not opened the way.</summary>
    private Node? m_lockSell, m_lockDisassemble, m_lockUpgrade, m_lockPromote;

    /// <summary>Finds a unit for each item by itself, the team's first, until one is given.</summary>
    private bool m_findsWearer, m_hasGivenWearer;
    private Instance.Item? m_item;
    private Data.Item? m_dbItem;

    /// <summary>Run after the server has agreed; the last one also when the item was taken apart.</summary>
    public Action? OnEquipCallback, OnUnequipCallback, SellCallback;

    public Instance.Character? TargetCharacter { get; private set; }

    /// <summary>The place of the unit that the item is meant for; null: any.</summary>
    public string? TargetSlot { get; private set; }

    public void SetTargetCharacter(Instance.Character? unit, string? slot) =>
        (TargetCharacter, TargetSlot, m_hasGivenWearer) = (unit, slot, unit is not null);

    public void SetItem(Instance.Item? item)
    {
        (m_item, m_dbItem) = (item, item?.Reference);
        if (m_findsWearer && (!m_hasGivenWearer || item is { IsEquipped: true }))
            FindWearer();
        UpdateStatus();
        UpdateFunctions();
    }

    public void SetDBItem(Data.Item? item)
    {
        (m_item, m_dbItem) = (null, item);
        UpdateStatus();
        UpdateFunctions();
    }

    public void UpdateStatus()
    {
        if (m_item is not null)
            m_itemInfo.OrNull()?.SetItem(m_item);
        else
            m_itemInfo.OrNull()?.SetDBItem(m_dbItem);
        var technique = TechniqueTable.Instance.Find(m_dbItem?.Technique ?? "", m_item?.Upgrade ?? 0);
        m_additionalTechniqueSlot.Reveal(technique is not null);
        m_additionalTechniqueSlot.OrNull()?.SetTechnique(technique, m_dbItem);
        var worn = m_item is { IsEquipped: false } ? WornInstead(m_item) : null;
        m_item?.UpdateReference();
        worn?.UpdateReference();
        var stats = m_item?.FinalStatList ?? m_dbItem?.BaseStatList(0);
        m_statRows.OrNull()?.Show(stats, worn?.FinalStatList);
        m_comparedLabel.Print(stats is not { Count: > 0 } ? "" : worn is null ? TextTable.Localization("UNIT_VALUES") : TextTable.Format("ITEM_COMPARED", worn.Name));
        m_wearerObject.Reveal(m_item is not null && TargetCharacter is not null);
        m_changeWearer.Reveal(m_item is { IsEquipped: false } && !m_hasGivenWearer);
        if (m_wearerLabel.Alive())
            m_wearerLabel.Text = TargetCharacter is { } unit
                ? TextTable.Format(m_item is { IsEquipped: true } ? "ITEM_WORN_BY" : "ITEM_FOR", unit.Name) : "";
    }

    /// <summary>Shows the buttons that serve the item.</summary>
    public void UpdateFunctions()
    {
        if (PlayerManager.LocalPlayer is not { } player)
            return;
        foreach (var button in player.UpdateFunctions(TargetCharacter, m_item, m_infoButton, m_useButton, m_equipButton, m_unequipButton,
                     m_promoteButton, m_upgradeButton, m_disassembleButton))
            button.Node.SetActive(button != m_disassembleButton || m_item is { IsEquipped: false });
        if (m_dbItem is null || !HasUse(m_dbItem))
            m_useButton.Reveal(false);
        m_sellButton.Reveal(m_item is { IsEquipped: false } && m_item.Owner == player);
        m_lockSell.Reveal(!player.IsUnlockUnitSellSystem);
        m_lockDisassemble.Reveal(!player.IsUnlockDisassembleSystem);
        m_lockUpgrade.Reveal(!player.IsUnlockUpgradeSystem);
        m_lockPromote.Reveal(!player.IsUnlockPromoteSystem);
    }

    /// <summary>The next unit that could wear the item.</summary>
    public void OnNextCharacter()
    {
        if (m_item is not { IsEquipped: false } item || Wearers(item) is not { Count: > 0 } units)
            return;
        TargetCharacter = units[(units.IndexOf(TargetCharacter!) + 1) % units.Count];
        UpdateStatus();
        UpdateFunctions();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Bus.Listen(Message.UPDATE_CHARACTER_EQUIPMENTS, Refresh);
        Bus.Listen(Message.UPDATE_ITEM_LIST, Refresh);
    }

    private void Refresh()
    {
        if (m_item is { Count: > 0 })
            SetItem(m_item);
    }

    private void FindWearer()
    {
        if (m_item is { Wearer: { } wearer })
            TargetCharacter = wearer;
        else if (m_item is not { } item || Wearers(item) is not { Count: > 0 } units)
            TargetCharacter = null;
        else if (TargetCharacter is null || !units.Contains(TargetCharacter))
            TargetCharacter = units[0];
    }

    /// <summary>Those who could wear it, the active team's members first.</summary>
    private static List<Instance.Character> Wearers(Instance.Item item)
    {
        if (PlayerManager.LocalPlayer is not { } player || item.Reference?.IsWearable() != true)
            return [];
        var team = Enumerable.Range(0, 3).Select(slot => player.ActiveTeam?.GetMember(slot)).OfType<Instance.Character>();
        return [.. team.Union(player.CharacterInventory.GetList().OrderByDescending(unit => unit.Level)).Where(unit => WhyNotWearable(unit, item) is null)];
    }

    /// <summary>The text that says why a unit cannot wear an item; null when it can.</summary>
    public static string? WhyNotWearable(Instance.Character unit, Instance.Item item) => unit.Reference switch
    {
        null or { IsInvader: true } => "YOU_CAN_NOT_EQUIP_TO_INVADER",
        _ when !unit.IsEquipable(item) => "THIS_CLASS_CANNOT_EQUIP",
        { IsPrivateWeapon: true } when item.IsWeapon => "UNIT_KEEPS_ITS_WEAPON",
        { HasGear: false } when item.IsGear => "GEAR_GUIDE_MESSAGE",
        _ when item.IsGear && !unit.IsEquipableGear(item) => "GEAR_NOT_MATCH_COLOR",
        { HasUltimateTech: false } when item.Reference?.Parts == "ULTIMATE" => "ULTIMATE_TECH_GUIDE",
        _ => null,
    };

    private Instance.Item? WornInstead(Instance.Item item) =>
        TargetCharacter is { } unit && item.Reference is { Parts: not ("" or "TECHNIQUE" or "ULTIMATE") } row ? unit.GetEquippedItem(row.Parts) : null;
}
