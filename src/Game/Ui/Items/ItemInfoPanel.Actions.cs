/*
 * Carries out the item panel's buttons on the current m_item, and on TargetCharacter for
 * equipping. Each handler first checks that what it needs is there, then opens a dialog or sends a
 * request through HttpNetworkManager. Results arrive later in the answer callbacks: equip and
 * unequip go through Done, while a sale shows its reward and then runs SellCallback.
 */
using HttpRecvData;
using OVMod.Data;
using OVMod.Network;

namespace OVMod.UI;

// What the buttons do.
public partial class ItemInfoPanel
{
    public void OnEquip()
    {
        if (TargetCharacter is not { } unit || m_item is not { Reference: { } row } item || row.Target == "PLAYER")
            return;
        // The first reason that applies is the one shown, so an invader is refused before its
        // class or gear colour is looked at.
        var refusal = unit.Reference is { IsInvader: true } ? "YOU_CAN_NOT_EQUIP_TO_INVADER"
            : !unit.IsEquipable(item) ? "THIS_CLASS_CANNOT_EQUIP"
            : item.IsGear && !unit.IsEquipableGear(item) ? "GEAR_NOT_MATCH_COLOR"
            : null;
        if (refusal is not null)
        {
            DialogManager.Message(refusal);
            return;
        }
        // The slot is settled in order: the one GetAvailableItemSlot names, then one found through
        // the item's SetId, then the player's choice if the unit has more than one tech slot. With
        // MaxTechSlots 3 the dialog offers SKILL0, SKILL1 and SKILL2. SKILL0 is the fallback, also
        // when the unit has no Reference or the dialog does not open.
        var slot = unit.GetAvailableItemSlot(item, out _);
        if (!string.IsNullOrEmpty(slot))
            ReqeustEquipItemToCharacter(unit, item, slot);
        else if (unit.FindSlotByTechniqueGroup(row.SetId) is { } worn)
            ReqeustEquipItemToCharacter(unit, item, worn);
        else if (unit.Reference?.MaxTechSlots > 1 && DialogManager.Open<SlotSelectDialog>("TECH_SLOT_DIALOG") is { } dialog)
            dialog.SetSlotInfo(unit, item, [.. Enumerable.Range(0, unit.Reference.MaxTechSlots).Select(i => $"SKILL{i}")],
                chosen => ReqeustEquipItemToCharacter(unit, item, chosen));
        else
            ReqeustEquipItemToCharacter(unit, item, "SKILL0");
    }

    public void ReqeustEquipItemToCharacter(Instance.Character unit, Instance.Item item, string targetSlot)
    {
        // The sound plays when the request is made, without waiting for the server to agree.
        Audio.Manager.Instance?.PlayUISfx(SfxType.ITEM_EQUIP);
        HttpNetworkManager.Instance?.ReqItemEquip(unit, item, targetSlot, answer => Done(answer, OnEquipCallback));
    }

    public void OnUnequip()
    {
        if (TargetCharacter is null || m_item is not { } item)
            return;
        Audio.Manager.Instance?.PlayUISfx(SfxType.ITEM_UNEQUIP);
        HttpNetworkManager.Instance?.ReqItemUnEquip(item, answer => Done(answer, OnUnequipCallback));
    }

    public void OnSell()
    {
        if (m_item is not { } item || !IsOpen(PlayerManager.LocalPlayer?.IsUnlockUnitSellSystem))
            return;
        // A single item is sold at once, with no question about the count.
        if (item.Count < 2)
            ExecuteItemSale(null, 1);
        else if (DialogManager.Open<StackableSell>("COMMON_STACKABLE_DIALOG") is { } dialog)
        {
            // A start count of 0 keeps the OK button off until the player picks at least 1.
            dialog.SetItem(item, null, 0);
            dialog.OnSaleCountCallback = ExecuteItemSale;
        }
    }

    /// <summary>None is a way to say no.</summary>
    public void ExecuteItemSale(Node? go, uint count)
    {
        if (m_item is not { } item || count == 0)
            return;
        HttpNetworkManager.Instance?.ReqItemSell([new() { Idx = item.Id, ItemRefId = item.RefId, Amount = count }], answer =>
        {
            if (answer is not { isSuccess: true })
                return;
            // The reward is optional: a successful answer without one skips the dialog but still
            // reaches SellCallback.
            if (answer is SAssetRecv { DataAsset: { } reward })
                RewardDialog.Open("", reward);
            SellCallback?.Invoke();
        });
    }

    public void OnUpgrade()
    {
        if (m_item is not { } item || !IsOpen(PlayerManager.LocalPlayer?.IsUnlockUpgradeSystem))
            return;
        // Reaching the maximum already counts as full: at step 10 of 10 the player gets the
        // message and no upgrade dialog.
        if (item.Upgrade >= item.MaxUpgradeStep)
            Tell("ITEM_UPGRADE_POINT_IS_MAX", item.Name, item.MaxUpgradeStep);
        else
            DialogManager.Open<ItemUpgradeDialog>("UPGRADE_ITEM_DIALOG")?.SetSource(item);
    }

    public void OnInfo()
    {
        if (m_item is { } item)
            ItemInfoDialog.Show(item, null, null);
    }

    public void OnUse()
    {
        if (m_item is not { Reference: { } row } item)
            return;
        if (row is { Type: "TICKET", Tendency: "PACKAGE" })
            DialogManager.OptionalMessageIndirect(Utils.SafeFormat(TextTable.Localization("USE_ITEM_NOW"), item.Name), UseItem);
        else
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
    }

    /// <summary>Opens a package.</summary>
    public void UseItem()
    {
        // The callback is static and captures nothing, so showing the reward does not depend on
        // the panel's state when the answer comes.
        if (m_item is { } item)
            HttpNetworkManager.Instance?.ReqItemPackage(item, static answer =>
            {
                if (answer is SAssetRecv { isSuccess: true, DataAsset: { } reward })
                    RewardDialog.Open(TextTable.Localization("USE_RESULT"), reward);
            });
    }

    private void Done(IRecv? answer, Action? callback)
    {
        // The panel may be gone by the time the answer arrives, so it must still be alive; a null
        // or failed answer also leaves the callback unrun.
        if (this.Alive() && answer is { isSuccess: true })
            callback?.Invoke();
    }

    private static bool IsOpen(bool? unlocked)
    {
        // Null, as when there is no local player, counts as locked and brings up the same notice
        // as false.
        if (unlocked != true)
            DialogManager.Notice("THIS_FEATURE_IS_NOT_YET_AVAILABLE");
        return unlocked == true;
    }

    private static void Tell(string textId, params object?[] values) =>
        DialogManager.MessageIndirect(Utils.SafeFormat(TextTable.Localization(textId), values));
}
