using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Server.Api.Player;

[Stored("Barracks")]
public sealed class Barracks
{
    public List<SUnitInfo> Units = [];

    /// <summary>The index of a unit. Refuses the request when the player does not have it.</summary>
    public int At(string idx)
    {
        var at = Units.FindIndex(u => u.UnitInfo.Idx == idx);
        Refusal.Unless(at >= 0, DEF.DB_NODATA);
        return at;
    }

    /// <summary>Stores a changed unit, which is a copy because units are value types.</summary>
    public void Set(int at, UNIT_INFO unit) => Units[at] = Units[at] with { UnitInfo = unit };

    /// <summary>The members of a team, its leader first.</summary>
    public List<SUnitInfo> MembersOf(in TEAM_INFO team) => [.. Teams.Members(team).SelectMany(idx => Units.Where(unit => unit.UnitInfo.Idx == idx))];

    /// <summary>True while the unit explores, and until its player has fetched it.</summary>
    public bool IsAway(int at) => Units[at].UnitInfo.ExploreDestination != 0;

    /// <summary>True when the unit neither explores nor serves on a battleship.</summary>
    public bool IsFree(int at) => !IsAway(at) && string.IsNullOrEmpty(Units[at].UnitInfo.ShipRef);

    public bool IsWorn(string itemIdx) => Units.Exists(u => u.EquipInfo?.Exists(e => e.EquipId == itemIdx) ?? false);

    /// <summary>Adds a new unit at level 1 with full durability.</summary>
    public SUnitInfo Recruit(Call call, string unit, uint variant, List<EQUIP_INFO> wears)
    {
        var info = new SUnitInfo
        {
            UnitInfo = new UNIT_INFO
            {
                Idx = Ids.New(call),
                UnitRefId = unit,
                Lev = 1,
                BaseStatKey = variant,
                DurValue = CharacterLevelTable.Instance.GetLevelInfo(1, 0)?.Durability ?? 0,
                DurUpdatedTime = ServerClock.Text(call.Now),
                GearArms = AnyMake(),
                GearBody = AnyMake(),
                GearLegs = AnyMake(),
            },
            EquipInfo = wears,
        };
        Units.Add(info);
        return info;
    }

    /// <summary>A random make of gear for a part of a unit's body.</summary>
    public static uint AnyMake() => (uint)Dice.Now.Next((int)GearType.Krypt, (int)GearType._Max);

    /// <summary>A random make that is not the present one.</summary>
    public static uint OtherMake(uint present)
    {
        var make = (uint)Dice.Now.Next((int)GearType.Krypt, (int)GearType._Max - 1);
        return make >= present ? make + 1 : make;
    }
}
