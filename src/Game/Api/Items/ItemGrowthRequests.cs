/*
 * Upgrades and promotes single items on the server and carries the answers into the local model.
 * Both handlers take the same path: find the item, change it between unregistering and registering
 * its active tech, announce it through ItemChanged, and report milestones. Points and used items
 * are applied afterwards even if the item is not found, and the player's stats are updated last.
 */
using HttpRecvData;
using OVMod.Instance;

namespace OVMod.Network;

// Upgrades and promotions of items.
public partial class HttpNetworkManager
{
    public const string Cmd_UpgradeItem = "upgradeitem";
    public const string Cmd_PromoteItem = "promoteitem";

    public bool ReqItemUpgrade(Item item, uint Upgrade, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_UpgradeItem,
        (idx, token) => new REQ_ITEMUPGRADE { UserIdx = idx, szToken = token, ItemId = item.Id, Upgrade = Upgrade },
        AnsItemUpgrade, ReceiveCall);

    public bool ReqItemPromote(Item item, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PromoteItem,
        (idx, token) => new REQ_ITEMPROMOTE { UserIdx = idx, szToken = token, ItemId = item.Id }, AnsItemPromote, ReceiveCall);

    private static IRecv AnsItemUpgrade(byte[] data) => Decode(data, (ANS_ITEMUPGRADE ans, List<POINT_INFO> points, List<USEITEM_INFO> used) =>
    {
        if (Local?.Inventory.Find(ans.ItemId) is { } item)
        {
            // Kept from before SetUpgrade, because the counter gets the gain: from 3 to 5 it is
            // told 2.
            var before = item.Upgrade;
            // Must come before the change, so that the wearer drops the tech while the item is
            // still in its old state. An item without a wearer skips both calls.
            item.Wearer?.UnregisterActiveTech(item);
            item.SetUpgrade(ans.Upgrade, ans.UpgradeRef);
            item.Wearer?.RegisterActiveTech(item);
            AchievementManager.Counters?.ITEM_UPGRADE(item, ans.Upgrade - before);
            ItemChanged(item);
            if (EquipmentName(item) is { } name)
            {
                IgawrksManager.FirstTimeExperience(name + "_enhance_complete");
                IgawrksManager.Retention(name + "_enhance_complete");
            }
        }
        Apply(points, used);
        Local?.UpdatePlayerStats();
    });

    private static IRecv AnsItemPromote(byte[] data) => Decode(data, (ANS_ITEMPROMOTE ans, List<POINT_INFO> points, List<USEITEM_INFO> used) =>
    {
        if (Local?.Inventory.Find(ans.ItemId) is { } item)
        {
            item.Wearer?.UnregisterActiveTech(item);
            item.Promote(ans.ItemRefId);
            item.Wearer?.RegisterActiveTech(item);
            ItemChanged(item);
            // A promotion reports "_upgrade_complete", while an upgrade reports
            // "_enhance_complete". A promoted weapon thus gives "weapon_upgrade_complete"; do not
            // swap the two.
            if (EquipmentName(item) is { } name)
                IgawrksManager.Retention(name + "_upgrade_complete");
        }
        Apply(points, used);
        Local?.UpdatePlayerStats();
        Bus.Send(Message.UPDATE_ITEM_LIST);
    });

    /// <summary>
    /// Each item announces its own status by id. Only a worn one also changes a character, whose
    /// base stats are rebuilt before the message that tells of them.
    /// </summary>
    private static void ItemChanged(Item item)
    {
        Bus.Send(Message.UPDATE_ITEM_STATUS, item.Id);
        if (item.Wearer is not { } wearer)
            return;
        wearer.BuildBaseStats();
        Bus.Send(Message.UPDATE_CHARACTER_STATUS);
    }

    /// <summary>The name of an item's kind in the milestones that are reported to the statistics service; null for kinds without any.</summary>
    private static string? EquipmentName(Item item) =>
        item.IsWeapon ? "weapon" : item.IsBackpack ? "backpack" : item.IsCore ? "core" : null;
}
