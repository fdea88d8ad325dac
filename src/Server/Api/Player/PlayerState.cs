using OVMod.Data;
using OVMod.Instance;

namespace OVMod.Server.Api.Player;

/// <summary>Who the player is. The name stands with the account, since no two may share one.</summary>
public sealed class Profile
{
    public string Icon = "";
    public uint Lev = 1, Exp, ItemInvenSize, UnitInvenSize, ActiveTeam;
    public string PveArrival = "", TutorialChapterRefId = "";
    public REALM_INFO Realm;
}

public sealed class Bag
{
    public List<ITEM_INFO> Items = [];

    /// <summary>Refuses the request when the player has no such item.</summary>
    public int At(string idx)
    {
        var at = Items.FindIndex(i => i.Idx == idx);
        Refusal.Unless(at >= 0);
        return at;
    }

    /// <summary>Takes pieces away and says what is left of each; refuses when there are too few.</summary>
    public List<USEITEM_INFO> Take(IEnumerable<USEITEM_INFO> items) => [.. items.Select(i => Take(i.Idx, i.Amount))];

    public USEITEM_INFO Take(string idx, uint amount)
    {
        var at = At(idx);
        var item = Items[at];
        Refusal.Unless(amount > 0 && item.Amount >= amount);
        item.Amount -= amount;
        if (item.Amount == 0) Items.RemoveAt(at);
        else Items[at] = item;
        return new USEITEM_INFO { Idx = idx, ItemRefId = item.ItemRefId, Amount = item.Amount };
    }

    /// <summary>The same for a price in items of one kind, wherever they lie.</summary>
    public List<USEITEM_INFO> TakeKind(string refId, uint amount)
    {
        var left = new List<USEITEM_INFO>();
        foreach (var item in Items.Where(i => i.ItemRefId == refId).ToList())
        {
            if (amount == 0) break;
            var part = Math.Min(amount, item.Amount);
            left.Add(Take(item.Idx, part));
            amount -= part;
        }

        Refusal.Unless(amount == 0);
        return left;
    }
}

public sealed class Barracks
{
    public List<SUnitInfo> Units = [];

    /// <summary>Refuses the request when the player has no such unit.</summary>
    public int At(string idx)
    {
        var at = Units.FindIndex(u => u.UnitInfo.Idx == idx);
        Refusal.Unless(at >= 0);
        return at;
    }

    /// <summary>Lists hold units by value, so a change has to be put back.</summary>
    public void Set(int at, UNIT_INFO unit) => Units[at] = Units[at] with { UnitInfo = unit };

    /// <summary>Neither away on an exploration nor aboard a battleship.</summary>
    public bool IsFree(int at) => Units[at].UnitInfo is var unit && unit.ExploreDestination == 0 && string.IsNullOrEmpty(unit.ShipRef);

    public bool IsWorn(string itemIdx) => Units.Exists(u => u.EquipInfo?.Exists(e => e.EquipId == itemIdx) ?? false);

    /// <summary>A new unit at level 1, rested.</summary>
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

    /// <summary>One of the makes of gear, which a part of a unit's body takes from then on.</summary>
    public static uint AnyMake() => (uint)Random.Shared.Next((int)GearType.Krypt, (int)GearType._Max);
}

public sealed class Teams
{
    public List<TEAM_INFO> All = [];

    /// <summary>Refuses the request when the player has no such team.</summary>
    public int At(uint team)
    {
        var at = All.FindIndex(t => t.TeamId == team);
        Refusal.Unless(at >= 0);
        return at;
    }

    /// <summary>A team of up to three units, in their order.</summary>
    public static TEAM_INFO Of(uint id, string name, IReadOnlyList<SUnitInfo> units)
    {
        string Dock(int at) => at < units.Count ? units[at].UnitInfo.Idx : "0";
        return new TEAM_INFO { TeamId = id, szName = name, UnitId_Dock1 = Dock(0), UnitId_Dock2 = Dock(1), UnitId_Dock3 = Dock(2) };
    }

    public bool Contains(string unitIdx) => All.Exists(t => Members(t).Contains(unitIdx));

    public static List<string> Members(in TEAM_INFO team) =>
        [.. new[] { team.UnitId_Dock1, team.UnitId_Dock2, team.UnitId_Dock3 }.Where(id => id is not (null or "" or "0"))];
}
