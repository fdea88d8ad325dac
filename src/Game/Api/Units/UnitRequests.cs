using HttpRecvData;
using OVMod.Data;
using Unit = OVMod.Instance.Character;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    /// <summary>Builds a new unit from materials.</summary>
    public bool ReqUnitCombin(Character targetCharacter, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_UnitCombine,
        (idx, token) => new REQ_UNITCOMBINE { UserIdx = idx, szToken = token, CombinRefId = targetCharacter.Id }, AnsUnitCombin, ReceiveCall);

    public bool ReqUnitUpgrade(Unit TargetCharacter, uint UpgradeStep, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_UpgradeUnit,
        (idx, token) => new REQ_UNITUPGRADE { UserIdx = idx, szToken = token, UnitId = TargetCharacter.Id, Upgrade = UpgradeStep },
        AnsUnitUpgrade, ReceiveCall);

    public bool ReqUnitPromote(Unit TargetCharacter, ReceiveCallback? ReceiveCall) => Ask(EHttpVer.POST, Cmd_PromoteUnit,
        (idx, token) => new REQ_UNITPROMOTE { UserIdx = idx, szToken = token, UnitId = TargetCharacter.Id }, AnsUnitPromote, ReceiveCall);

    public bool ReqUnitDisassemble(List<Unit>? TargetList, ReceiveCallback? ReceiveCall) => AskFor(EHttpVer.POST, Cmd_DisassembleUnit, Ids(TargetList),
        (idx, token, count) => new REQ_UNITDISASSEMBLE { UserIdx = idx, szToken = token, UseUnitInfoNum = count }, AnsUnitDisassemble, ReceiveCall);

    public bool ReqUnitSell(List<Unit>? TargetList, ReceiveCallback? ReceiveCall) => AskFor(EHttpVer.POST, Cmd_SellUnit, Ids(TargetList),
        (idx, token, count) => new REQ_UNITSELL { UserIdx = idx, szToken = token, UseUnitInfoNum = count }, AnsUnitSell, ReceiveCall);

    private static IEnumerable<USEUNIT_INFO>? Ids(List<Unit>? units) => units?.Select(unit => new USEUNIT_INFO { UnitIdx = unit.Id });

    private static IRecv AnsUnitCombin(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_UNITCOMBINE>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var used = reader.ReadList<USEITEM_INFO>(ans.UseItemInfoNum);
        var units = reader.Read_UNIT_INFO(ans.UnitInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn) && units.Count > 0)
        {
            AchievementManager.Counters?.CHARACTER_COMBINATION(Unit.Create(units[0]));
            InGroup((player, group) => player.UpdateAssets(points, null, used, units, null, group));
        }
        return SUnitCombinRecv.Create(ans.Rtn, units.Count > 0 ? units[0].UnitInfo.Idx : "");
    }

    private static IRecv AnsUnitUpgrade(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_UNITUPGRADE>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var used = reader.ReadList<USEITEM_INFO>(ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            InGroup((player, group) =>
            {
                if (player.CharacterInventory.Find(ans.UnitId) is { } unit)
                {
                    var before = unit.Upgrade;
                    unit.SetUpgrade(ans.Upgrade, ans.UpgradeRef);
                    AchievementManager.Counters?.CHARACTER_UPGRADE(unit, ans.Upgrade - before);
                    group.Add(Message.UPDATE_CHARACTER_STATUS);
                    TellVocation(unit, "_enhance_complete");
                }
                player.UpdateAssets(points, null, used, null, null, group);
                IgawrksManager.FirstTimeExperience("unit_enhance_complete");
            });
        }
        return SRecv.Create(ans.Rtn);
    }

    private static IRecv AnsUnitPromote(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_UNITPROMOTE>();
        var points = reader.ReadList<POINT_INFO>(ans.PointInfoNum);
        var used = reader.ReadList<USEITEM_INFO>(ans.UseItemInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
        {
            if (Local?.CharacterInventory.Find(ans.UnitId) is { } unit)
            {
                unit.Promote(ans.UnitRefId);
                TellVocation(unit, "_upgrade_complete");
            }
            InGroup((player, group) =>
            {
                player.UpdateAssets(points, null, used, null, null, group);
                group.Add(Message.UPDATE_CHARACTER_REFERECNE);
            });
        }
        return SRecv.Create(ans.Rtn);
    }

    private static void TellVocation(Unit unit, string milestone)
    {
        if (unit.Reference?.Vocation is "INFIGHTER" or "SHOOTER" or "DEFENDER")
            IgawrksManager.Retention(unit.Reference.Vocation + milestone);
    }

    private static IRecv AnsUnitDisassemble(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_UNITDISASSEMBLE>();
        var reward = ReadReward(reader, ans.Lev, ans.Exp, ans.TicketInfoNum, ans.PointInfoNum, ans.ItemInfoNum, ans.DecalInfoNum, ans.UnitInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            foreach (var unit in FreeItems(reward.SetUnitInfo!))
                AchievementManager.Counters?.CHARACTER_DISASSEMBLE(unit);
        return Granted(ans.Rtn, reward);
    }

    private static IRecv AnsUnitSell(byte[] data)
    {
        var reader = new CPacketReader(data);
        var ans = reader.Read<ANS_UNITSELL>();
        var reward = ReadReward(reader, 0, 0, 0, ans.PointInfoNum, 0, 0, ans.UnitInfoNum);
        if (reader.IsShort)
            return Cut(ans.Rtn);
        if (IsSuccess(ans.Rtn))
            FreeItems(reward.SetUnitInfo!);
        return Granted(ans.Rtn, reward);
    }

    /// <summary>Unequips the items of units that are about to be removed, which are those with level 0, and returns these units.</summary>
    private static List<Unit> FreeItems(List<SUnitInfo> units)
    {
        var leaving = new List<Unit>();
        foreach (var info in units)
        {
            if (info.UnitInfo.Lev != 0 || Local?.CharacterInventory.Find(info.UnitInfo.Idx) is not { } unit)
                continue;
            foreach (var id in unit.GetEquippedItems())
                if (Local.Inventory.Find(id) is { } item)
                    item.Wearer = null;
            leaving.Add(unit);
        }
        return leaving;
    }
}
