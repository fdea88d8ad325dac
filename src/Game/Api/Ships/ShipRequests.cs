using HttpRecvData;
using OVMod.Instance;

namespace OVMod.Network;

// Building battleships, and upgrading ships and modules. Answers give durations in minutes.
public partial class HttpNetworkManager
{
    public bool ReqShipBuildStart(string id, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_BuildShip,
        (idx, token) => new REQ_SHIPBUILDSTART { UserIdx = idx, szToken = token, ShipRefID = id }, AnsShipBuildStart, ReceiveCall);

    /// <summary>Adds a finished ship to the player's, or pays to finish it at once.</summary>
    public bool ReqShipBuildEnd(string id, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_BuildShip,
        (idx, token) => new REQ_SHIPBUILDEND { UserIdx = idx, szToken = token, ShipRefID = id }, AnsShipBuildEnd, ReceiveCall);

    /// <summary>Chooses the ship that goes to the realm war.</summary>
    public bool ReqShipActive(Ship battleShip, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_ActiveShip,
        (idx, token) => new REQ_SHIPACTIVE { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id }, AnsShipActive, ReceiveCall);

    public bool ReqShipUpgrade(Ship battleShip, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_UpgradeShip,
        (idx, token) => new REQ_SHIPUPGRADE { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id }, AnsShipUpgrade, ReceiveCall);

    public bool ReqShipUpgradeEnd(Ship battleShip, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.DELETE, Cmd_UpgradeShip,
        (idx, token) => new REQ_SHIPUPGRADEEND { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id }, AnsShipUpgradeEnd, ReceiveCall);

    public bool ReqShipModuleUpgrade(Ship battleShip, ESHIP_MODULE_CATEGORY category, byte slot, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.POST, Cmd_UpgradeShipModule,
        (idx, token) => new REQ_SHIPMODULEUPGRADE { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id, Category = (byte)category, Slot = slot },
        AnsShipModuleUpgrade, ReceiveCall);

    public bool ReqShipModuleUpgradeEnd(Ship battleShip, ESHIP_MODULE_CATEGORY category, byte slot, ReceiveCallback? ReceiveCall) => Ask(
        EHttpVer.DELETE, Cmd_UpgradeShipModule,
        (idx, token) => new REQ_SHIPMODULEUPGRADEEND { UserIdx = idx, szToken = token, ShipRefID = battleShip.Id, Category = (byte)category, Slot = slot },
        AnsShipModuleUpgradeEnd, ReceiveCall);

    private static string AfterMinutes(uint minutes) => UCTime.ToString(UCTime.AfterSeconds(minutes * 60.0));

    private static IRecv AnsShipBuildStart(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SHIPBUILDSTART>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var used = reader.ReadList<USEITEM_INFO>(ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            InGroup((player, group) =>
            {
                player.UpdateAssets(points, null, used, null, null, group);
                player.StartBuildShip(ans.ShipRefID, AfterMinutes(ans.LifeTime));
                Bus.Send(Message.BATTLESHIP_BUILD_START, ans.ShipRefID);
            });
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsShipBuildEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SHIPBUILDEND>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var ships = reader.ReadList<BATTLESHIP_INFO>(ans.BattleShipInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn) && Local is { } player)
        {
            Apply(points);
            player.ShipBuildTarget = null;
            player.ShipBuildTime = UCTime.ToString(UCTime.Now);
            if (ships.Count > 0 && player.AddShip(ships[0]) is { } ship)
                Bus.Send(Message.BATTLESHIP_BUILD_END, ship);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsShipActive(byte[] data)
    {
        if (!Read<ANS_SHIPACTIVE>(data, out var ans))
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            Local?.ActivateRvRShip(ans.ShipRefID);
            Bus.Send(Message.BATTLESHIP_ACTIVATED, ans.ShipRefID);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsShipUpgrade(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SHIPUPGRADE>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var used = reader.ReadList<USEITEM_INFO>(ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            Apply(points, used);
            Local?.FindShip(ans.ShipRefID)?.UpgradeStart(ans.Upgrade + 1, AfterMinutes(ans.CompletTime));
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsShipUpgradeEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SHIPUPGRADEEND>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            Apply(points);
            Local?.FindShip(ans.ShipRefID)?.UpgradeCompletion(ans.Upgrade);
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsShipModuleUpgrade(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SHIPMODULEUPGRADE>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var used = reader.ReadList<USEITEM_INFO>(ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            Apply(points, used);
            if (Local?.FindShip(ans.ShipRefID) is { } ship)
            {
                ship.StartModuleUpgrade((ESHIP_MODULE_CATEGORY)ans.Category, ans.Slot, ans.LifeTime, AfterMinutes(ans.CompletTime));
                Bus.Send(Message.SHIP_MODULE_UPGRADE_START, ship);
            }
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsShipModuleUpgradeEnd(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_SHIPMODULEUPGRADEEND>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            Apply(points);
            Local?.FindShip(ans.ShipRefID)?.ModuleUpgrade((ESHIP_MODULE_CATEGORY)ans.Category, ans.Slot);
        }
        return SRecv.Create(ans.Rtn);
    }
}
