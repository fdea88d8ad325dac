/*
 * Builds, upgrades, promotes, disassembles and sells units. Calls about one unit go through Ask;
 * disassembling and selling send a list of unit ids through AskFor. The handlers find the units in
 * the local inventory, change them, apply the points and used materials, and report to the
 * achievement counters or tracking. When units leave, FreeItems must run before Granted, because
 * it needs to find them in the inventory to release their items.
 */
using HttpRecvData;
using OVMod.Data;
using Unit = OVMod.Instance.Character;

namespace OVMod.Network;

public partial class HttpNetworkManager
{
    public const string Cmd_UnitCombine = "unitcombine";
    public const string Cmd_UpgradeUnit = "upgradeunit";
    public const string Cmd_PromoteUnit = "promoteunit";
    public const string Cmd_DisassembleUnit = "disassembleunit";
    public const string Cmd_SellUnit = "sellunit";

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

    /// <summary>
    /// A null list stays null and is left to AskFor. Select is lazy, so the ids are read only when
    /// the sequence is walked.
    /// </summary>
    private static IEnumerable<USEUNIT_INFO>? Ids(List<Unit>? units) => units?.Select(unit => new USEUNIT_INFO { UnitIdx = unit.Id });

    private static IRecv AnsUnitCombin(byte[] data) => Decode(data, (ANS_UNITCOMBINE ans, List<POINT_INFO> points, List<USEITEM_INFO> used, List<SUnitInfo> units) =>
    {
        // An answer without a unit ends here with an empty id, before anything is applied.
        // Otherwise the first unit is the one that is counted and reported, though the whole list
        // goes to UpdateAssets.
        if (units is not [var built, ..])
            return SUnitCombinRecv.Create(ans.Rtn, "");
        AchievementManager.Counters?.CHARACTER_COMBINATION(Unit.Create(built));
        InGroup((player, group) => player.UpdateAssets(points, null, used, units, null, group));
        return SUnitCombinRecv.Create(ans.Rtn, built.UnitInfo.Idx);
    });

    private static IRecv AnsUnitUpgrade(byte[] data) => Decode(data, (ANS_UNITUPGRADE ans, List<POINT_INFO> points, List<USEITEM_INFO> used) => InGroup((player, group) =>
    {
        if (player.CharacterInventory.Find(ans.UnitId) is { } unit)
        {
            // The old level must be read before SetUpgrade. Going from 2 to 5 counts 3 steps; read
            // afterwards, the difference would be 0.
            var before = unit.Upgrade;
            unit.SetUpgrade(ans.Upgrade, ans.UpgradeRef);
            AchievementManager.Counters?.CHARACTER_UPGRADE(unit, ans.Upgrade - before);
            group.Add(Message.UPDATE_CHARACTER_STATUS);
            TellVocation(unit, "_enhance_complete");
        }
        // Points and materials are applied even if the unit was not found, since they do not
        // depend on it.
        player.UpdateAssets(points, null, used, null, null, group);
        IgawrksManager.FirstTimeExperience("unit_enhance_complete");
    }));

    private static IRecv AnsUnitPromote(byte[] data) => Decode(data, (ANS_UNITPROMOTE ans, List<POINT_INFO> points, List<USEITEM_INFO> used) =>
    {
        if (Local?.CharacterInventory.Find(ans.UnitId) is { } unit)
        {
            // The promotion comes first, so TellVocation reads the vocation from the unit's new
            // reference.
            unit.Promote(ans.UnitRefId);
            TellVocation(unit, "_upgrade_complete");
        }
        InGroup((player, group) =>
        {
            player.UpdateAssets(points, null, used, null, null, group);
            group.Add(Message.UPDATE_CHARACTER_REFERECNE);
        });
    });

    private static void TellVocation(Unit unit, string milestone)
    {
        // Builds event names such as "SHOOTER_enhance_complete". A unit without a reference, or
        // with another vocation, sends nothing.
        if (unit.Reference?.Vocation is "INFIGHTER" or "SHOOTER" or "DEFENDER")
            IgawrksManager.Retention(unit.Reference.Vocation + milestone);
    }

    private static IRecv AnsUnitDisassemble(byte[] data) => Decode(data, (ANS_UNITDISASSEMBLE ans, SAsset reward) =>
    {
        // The counters get the unit objects themselves, so this has to happen while the inventory
        // still holds them.
        foreach (var unit in FreeItems(reward.SetUnitInfo!))
            AchievementManager.Counters?.CHARACTER_DISASSEMBLE(unit);
        return Granted(ans.Rtn, reward);
    });

    private static IRecv AnsUnitSell(byte[] data) => Decode(data, (ANS_UNITSELL ans, List<POINT_INFO> points, List<SUnitInfo> units) =>
    {
        // Only the release of the items matters here; the returned list is not used, as sales have
        // no counter in this handler.
        FreeItems(units);
        // The sale answer has just points and units, so the other parts of the asset are passed as
        // 0 or null to share Granted with disassembling.
        return Granted(ans.Rtn, SAsset.Create(0, 0, null, points, null, null, units));
    });

    /// <summary>Unequips the items of units that are about to be removed, which are those with level 0, and returns these units.</summary>
    private static List<Unit> FreeItems(List<SUnitInfo> units)
    {
        var leaving = new List<Unit>();
        foreach (var info in units)
        {
            // A level other than 0 marks a unit that stays. Of three known units with levels 0, 12
            // and 0, two are returned. This test also fails without a local player, so Local is
            // not null below.
            if (info.UnitInfo.Lev != 0 || Local?.CharacterInventory.Find(info.UnitInfo.Idx) is not { } unit)
                continue;
            // The items stay in the inventory and only lose their wearer; otherwise they would
            // still point to a unit that is gone. Ids without an item are passed over.
            foreach (var id in unit.GetEquippedItems())
                if (Local.Inventory.Find(id) is { } item)
                    item.Wearer = null;
            leaving.Add(unit);
        }
        return leaving;
    }
}
