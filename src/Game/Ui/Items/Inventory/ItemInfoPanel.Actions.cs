/*
 * Handles the panel's buttons for m_item, the item on show, and m_character, the unit that would
 * wear it. A handler checks its conditions, then opens a dialog that takes over the item or sends
 * a request through ServerCall. Once equipping, unequipping or selling has succeeded, Done tells
 * the panel's owner through a callback. UseOf picks the action behind "Use", and UpdateFunctions
 * asks it too, to decide whether that button is enabled.
 */
using HttpRecvData;
using OVMod.Data;

namespace OVMod.UI;

// The handlers of the panel's buttons.
public partial class ItemInfoPanel
{
    public void OnEquip()
    {
        if (m_character is not { } unit || m_item is not { Reference: { } row } item)
            return;
        // The check returns the reason as text, or null when the unit can wear the item.
        if (unit.WhyNotWearable(row) is { } refusal)
        {
            DialogManager.Message(refusal);
            return;
        }
        if (row.Target == "PLAYER")
            return;
        // A technique goes into the first free slot, or replaces one of its own group. Else the player chooses the slot.
        var slot = unit.GetAvailableItemSlot(item, out _) is { Length: > 0 } available ? available : unit.FindSlotByTechniqueGroup(row.SetId);
        // No slot means that none is free and none holds a technique of this group. A unit with 3
        // technique slots is then offered SKILL0, SKILL1 and SKILL2. With a single slot there is
        // nothing to choose, so the request goes straight to SKILL0, as it does when the dialog
        // does not open.
        if (slot is null && unit.Reference?.MaxTechSlots > 1 && DialogManager.Open<SlotSelectDialog>("TECH_SLOT_DIALOG") is { } dialog)
        {
            dialog.SetSlotInfo(unit, item, [.. Enumerable.Range(0, unit.Reference.MaxTechSlots).Select(i => $"SKILL{i}")],
                chosen => ReqeustEquipItemToCharacter(unit, item, chosen));
        }
        else
        {
            ReqeustEquipItemToCharacter(unit, item, slot ?? "SKILL0");
        }
    }

    /// <summary>
    /// The slot dialog may call this long after the click, so the unit and item are passed in as
    /// they were then; the panel's fields may have changed since.
    /// </summary>
    public void ReqeustEquipItemToCharacter(Instance.Character unit, Instance.Item item, string targetSlot)
    {
        Audio.Manager.Instance?.PlayUISfx(SfxType.ITEM_EQUIP);
        ServerCall.Send((http, answer) => http.ReqItemEquip(unit, item, targetSlot, answer), () => Done(OnEquipCallback));
    }

    public void OnUnequip()
    {
        if (m_character is null || m_item is not { } item)
            return;
        Audio.Manager.Instance?.PlayUISfx(SfxType.ITEM_UNEQUIP);
        ServerCall.Send((http, answer) => http.ReqItemUnEquip(item, answer), () => Done(OnUnequipCallback));
    }

    public void OnSell()
    {
        if (m_item is not { } item || !Prompt.IsUnlocked(PlayerManager.LocalPlayer?.IsUnlockUnitSellSystem, "SYSTEM_UNLOCK_UNIT_SELL"))
            return;
        // A single item is sold without asking for a count. For a stack, the dialog calls
        // ExecuteItemSale with the chosen count.
        if (item.Count < 2)
            ExecuteItemSale(null, 1);
        else if (DialogManager.Open<StackableSell>("COMMON_STACKABLE_DIALOG") is { } dialog)
        {
            dialog.SetItem(item, null, 0);
            dialog.OnSaleCountCallback = ExecuteItemSale;
        }
    }

    /// <summary>A count of 0 sells nothing.</summary>
    public void ExecuteItemSale(Node? go, uint count)
    {
        if (m_item is not { } item || count == 0)
            return;
        ServerCall.Send<SAssetRecv>((http, answer) => http.ReqItemSell([new() { Idx = item.Id, ItemRefId = item.RefId, Amount = count }], answer), result =>
        {
            // The reward is shown even if the panel is gone by now; only the callback depends on
            // the panel. It comes first because the callback may close the dialog around the
            // panel.
            Prompt.ShowReward(null, result);
            Done(SellCallback);
        });
    }

    public void OnUpgrade()
    {
        if (m_item is not { } item || !Prompt.IsUnlocked(PlayerManager.LocalPlayer?.IsUnlockUpgradeSystem, "SYSTEM_UNLOCK_UPGRADE"))
            return;
        // An item at step 5 of 5 only gets the message; at 4 of 5 the upgrade dialog opens.
        if (item.Upgrade >= item.MaxUpgradeStep)
            Prompt.Tell("ITEM_UPGRADE_POINT_IS_MAX", item.Name, item.MaxUpgradeStep);
        else
            DialogManager.Open<ItemUpgradeDialog>("UPGRADE_ITEM_DIALOG")?.SetSource(item);
    }

    public void OnInfo()
    {
        if (m_item is { } item)
            ItemInfoDialog.Show(item, null, null);
    }

    /// <summary>Opens the promotion in place of the panel.</summary>
    public void OnPromote()
    {
        if (m_item is not { } item || !Prompt.IsUnlocked(PlayerManager.LocalPlayer?.IsUnlockPromoteSystem, "SYSTEM_UNLOCK_PROMOTE"))
            return;
        // The reverse of the check in OnUpgrade: promotion needs an item with all its upgrade
        // steps, and a grade below the top one.
        if (item.Upgrade < item.MaxUpgradeStep)
            Prompt.Tell("ITEM_CANNOT_BE_PROMOTED_UPGRADE", item.Name, item.MaxUpgradeStep);
        else if (item.Reference?.Grade >= Instance.Refered.TopGrade)
            Prompt.Tell("THIS_ITEM_IS_THE_MAX_GRADE", item.Name);
        else
        {
            DialogManager.Open<ItemPromoteDialog>(item.IsTechnique ? "PROMOTION_TECH_DIALOG" : "PROMOTION_ITEM_DIALOG")?.SetSource(item);
            Close();
        }
    }

    public void OnDisassemble()
    {
        if (m_item is not { Reference.IsDisassembleType: true } item)
            return;
        // Tested before the unlock, so a worn item gets this message even while the player has not
        // unlocked disassembling.
        if (item.IsEquipped)
            DialogManager.Message("CAN_NOT_DISASSEMBLE_EQUIPPED_ITEM");
        else if (Prompt.IsUnlocked(PlayerManager.LocalPlayer?.IsUnlockDisassembleSystem, "SYSTEM_UNLOCK_DISASSEMBLE"))
            DialogManager.Open<ItemDisassembleDialog>("DISASSEMBLE_ITEM_DIALOG")?.SetItem(item, OnDisassembleCompleted);
    }

    public void OnUse()
    {
        // Does nothing for an item without a use, for which UseOf returns null.
        if (m_item is { } item)
            UseOf(item)?.Invoke();
    }

    /// <summary>What "Use" does with an item; null for items that are spent elsewhere, such as in an upgrade, before a battle or in a war.</summary>
    private Action? UseOf(Instance.Item item) => item.Reference switch
    {
        { Category: "PROMOTE", Type: "CHARACTER" } row when CharacterTable.Instance.Find(CombinationTable.Instance.FindWithMid1(row.Id)?.Id) is { } unit =>
            () => CharCombinationDialog.Show(unit, OnCombineCompleted),
        { Type: "TICKET", Tendency: "PACKAGE" } => () => DialogManager.OptionalMessageIndirect(TextTable.Format("USE_ITEM_NOW", item.Name), UseItem),
        { Type: "TICKET", Tendency: "SELECTPACKAGE" } => () => DialogManager.Open<SelectPackageDialog>("COMMON_SELECT_PACKAGE_DIALOG")?.SetItem(item),
        { Type: "EXPKIT" } => static () => CharacterSelectDialog.ForKit(isRepair: false),
        { Type: "REPKIT" } => static () => CharacterSelectDialog.ForKit(isRepair: true),
        _ => null,
    };

    /// <summary>Opens a package.</summary>
    public void UseItem()
    {
        // Runs from the question that UseOf puts to the player. The answer's handler is static and
        // needs nothing from the panel, so the reward appears even if the panel has closed.
        if (m_item is { } item)
            ServerCall.Send<SAssetRecv>((http, answer) => http.ReqItemPackage(item, answer),
                static result => Prompt.ShowReward("USE_RESULT", result));
    }

    /// <summary>Closes a dialog that showed only the disassembled item. A page of the dialog stack stays open.</summary>
    public void OnDisassembleCompleted()
    {
        if (m_dialog.OrNull() is { UsingStack: false })
            CloseDialog();
    }

    public virtual void OnCombineCompleted(string id) => CombineCallback?.Invoke(id);

    /// <summary>
    /// The server's answer comes later, when the panel may already be destroyed. The callback is
    /// dropped then, so that it does not act on a dialog that is gone.
    /// </summary>
    private void Done(Action? callback)
    {
        if (this.Alive())
            callback?.Invoke();
    }
}
