using OVMod.Data;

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
            },
            EquipInfo = wears,
        };
        Units.Add(info);
        return info;
    }
}

public sealed class Teams
{
    public List<TEAM_INFO> All = [];

    public bool Contains(string unitIdx) =>
        All.Exists(t => t.UnitId_Dock1 == unitIdx || t.UnitId_Dock2 == unitIdx || t.UnitId_Dock3 == unitIdx);
}

public sealed class Fleet
{
    public List<BATTLESHIP_INFO> Ships = [];

    /// <summary>The ship that fights in the realm war, and the one that is being built.</summary>
    public string Active = "", Building = "", BuildTime = "";
}
