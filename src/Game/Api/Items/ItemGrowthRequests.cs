using HttpRecvData;
using OVMod.Instance;

namespace OVMod.Network;

// Upgrades and promotions of items.
public partial class HttpNetworkManager
{
    public bool ReqItemUpgrade(Item item, uint Upgrade, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_UpgradeItem,
        (idx, token) => new REQ_ITEMUPGRADE { UserIdx = idx, szToken = token, ItemId = item.Id, Upgrade = Upgrade },
        AnsItemUpgrade, ReceiveCall);

    public bool ReqItemPromote(Item item, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PromoteItem,
        (idx, token) => new REQ_ITEMPROMOTE { UserIdx = idx, szToken = token, ItemId = item.Id }, AnsItemPromote, ReceiveCall);

    private static IRecv AnsItemUpgrade(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_ITEMUPGRADE>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var used = reader.ReadList<USEITEM_INFO>(ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            if (Local?.Inventory.Find(ans.ItemId) is { } item)
            {
                var before = item.Upgrade;
                item.SetUpgrade(ans.Upgrade, ans.UpgradeRef);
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
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsItemPromote(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_ITEMPROMOTE>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var used = reader.ReadList<USEITEM_INFO>(ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            if (Local?.Inventory.Find(ans.ItemId) is { } item)
            {
                item.Wearer?.UnregisterActiveTech(item);
                item.Promote(ans.ItemRefId);
                ItemChanged(item);
                if (EquipmentName(item) is { } name)
                    IgawrksManager.Retention(name + "_upgrade_complete");
            }
            Apply(points, used);
            Local?.UpdatePlayerStats();
            Bus.Send(Message.UPDATE_ITEM_LIST);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static void ItemChanged(Item item)
    {
        Bus.Send(Message.UPDATE_ITEM_STATUS, item.Id);
        if (item.Wearer is not { } wearer)
            return;
        wearer.UnregisterActiveTech(item);
        wearer.RegisterActiveTech(item);
        wearer.BuildBaseStats();
        Bus.Send(Message.UPDATE_CHARACTER_STATUS);
    }

    /// <summary>The name of an item's kind in the milestones that are reported to the statistics service; null for kinds without any.</summary>
    private static string? EquipmentName(Item item) =>
        item.IsWeapon ? "weapon" : item.IsBackpack ? "backpack" : item.IsCore ? "core" : null;
}
