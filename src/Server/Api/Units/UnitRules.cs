using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Stats;
using Unit = OVMod.Instance.Character;

namespace OVMod.Server.Api.Units;

/// <summary>How units gain experience, wear out and recover, computed with the game's own tables and stats.</summary>
public static class UnitRules
{
    /// <summary>A unit's table row. Refuses the request when there is none.</summary>
    public static Character Row(in UNIT_INFO unit)
    {
        var row = CharacterTable.Instance.Find(unit.UnitRefId);
        Refusal.Unless(row is not null);
        return row!;
    }

    /// <summary>Adds experience, up to the limit of the unit's grade. A new level restores the durability.</summary>
    public static UNIT_INFO Learn(UNIT_INFO unit, double exp, DateTime now)
    {
        var row = Row(unit);
        if (row.IsNoLevel || unit.Exp >= row.MaxExp)
            return unit;
        unit.Exp = (uint)Math.Min(unit.Exp + exp, row.MaxExp);
        var level = row.CalculateLevel(unit.Exp);
        if (level == unit.Lev)
            return unit;
        unit.Lev = level;
        return Rest(unit, MostDurability(unit), now);
    }

    public static uint MostDurability(in UNIT_INFO unit) => CharacterLevelTable.Instance.GetLevelInfo(unit.Lev, 0)?.Durability ?? 0;

    /// <summary>A unit's present durability, which has risen since it was stored.</summary>
    public static uint Durability(Call call, SUnitInfo unit)
    {
        var info = unit.UnitInfo;
        var most = MostDurability(info);
        if (info.DurValue >= most)
            return info.DurValue;
        var rate = Configure.Instance.DurChargingPerSecond * (1 + Stats(call, unit).GetStatValue(OVMod.Stats.Type.DUR_SPEED, ClampType.RAWFLOAT));
        var seconds = Math.Max(0, (call.Now - ServerClock.Parse(info.DurUpdatedTime)).TotalSeconds);
        return (uint)Math.Min(most, info.DurValue + (seconds * rate));
    }

    public static UNIT_INFO Rest(UNIT_INFO unit, uint durability, DateTime now)
    {
        unit.DurValue = durability;
        unit.DurUpdatedTime = ServerClock.RefillText(now);
        return unit;
    }

    /// <summary>The stats of a unit with its equipment, computed as in the game.</summary>
    public static Controller Stats(Call call, SUnitInfo unit) => Stats(call.My<Bag>(), unit);

    public static Controller Stats(Bag bag, SUnitInfo unit)
    {
        var worn = unit.EquipInfo?.ConvertAll(e => e.EquipId) ?? [];
        var owner = new Instance.Player();
        owner.PrepareItemInven(bag.Items.FindAll(i => worn.Contains(i.Idx)));
        owner.PrepareCharInven([unit]);
        return (owner.CharacterInventory.Find(unit.UnitInfo.Idx) ?? new Unit()).StatController;
    }

    /// <summary>What the bonuses of a team add to a stat of each member.</summary>
    public static float TeamBonus(List<SUnitInfo> team, OVMod.Stats.Type stat)
    {
        var owner = new Instance.Player();
        owner.PrepareCharInven(team);
        owner.PrepareTeams([Teams.Of(0, "", team)]);
        return owner.ActiveTeam!.TeamBonus.Sum(bonus => bonus?.Buff?.StatList.GetValue(stat) ?? 0);
    }
}
