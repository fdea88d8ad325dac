using System.Globalization;
using System.Text.Json;

namespace OVMod.Server.Api.Player;

/// <summary>What a new player starts with, from "content/server/starter.json".</summary>
public sealed class Starter
{
    private sealed record Unit(string unit, Dictionary<string, string> wears);

    private sealed record Outfit(
        List<Unit> units,
        string ship,
        Dictionary<string, uint> items,
        Dictionary<EPOINT_TYPE, uint> points,
        Dictionary<ETICKET_TYPE, uint[]> tickets,
        uint itemInvenSize,
        uint unitInvenSize,
        string tutorialChapter);

    private static readonly Outfit s_outfit = JsonSerializer.Deserialize<Outfit>(
        ServerContent.Read("starter.json"), new JsonSerializerOptions { ReadCommentHandling = JsonCommentHandling.Skip })!;

    /// <summary>Never a player without a name, a battleship and a team: the lobby could not begin.</summary>
    public static void Equip(Call call, ulong user)
    {
        var now = ServerClock.Text(call.Now);
        var barracks = call.Ledger.Of<Barracks>(user);
        var bag = call.Ledger.Of<Bag>(user);
        foreach (var (unit, wears) in s_outfit.units)
        {
            var worn = wears.Select(w => new EQUIP_INFO { Slot = w.Key, EquipId = AddItem(call, bag, w.Value, 1) }).ToList();
            barracks.Recruit(call, unit, 0, worn);
        }

        foreach (var (item, amount) in s_outfit.items) AddItem(call, bag, item, amount);
        call.Ledger.Of<Teams>(user).All.Add(new TEAM_INFO
        {
            szName = "First Watch",
            UnitId_Dock1 = barracks.Units[0].UnitInfo.Idx,
            UnitId_Dock2 = barracks.Units[1].UnitInfo.Idx,
            UnitId_Dock3 = barracks.Units[2].UnitInfo.Idx,
        });

        var fleet = call.Ledger.Of<Fleet>(user);
        fleet.Ships.Add(new BATTLESHIP_INFO { RefId = s_outfit.ship, DurValue = 100, DurUpdatedTime = now });
        fleet.Active = s_outfit.ship;

        var wallet = call.Ledger.Of<Wallet>(user);
        foreach (var type in Enum.GetValues<EPOINT_TYPE>().Where(t => t < EPOINT_TYPE.FREE && t != EPOINT_TYPE.IAP))
            wallet.Points[type] = s_outfit.points.GetValueOrDefault(type);
        foreach (var (type, ticket) in s_outfit.tickets)
            wallet.Tickets.Add(new TICKET_INFO { Type = (uint)type, Point = ticket[0], MaxPoint = ticket[0], FillingRate = ticket[1], UpdateTime = now });

        var profile = call.Ledger.Of<Profile>(user);
        profile.Icon = s_outfit.units[0].unit;
        profile.ItemInvenSize = s_outfit.itemInvenSize;
        profile.UnitInvenSize = s_outfit.unitInvenSize;
        profile.TutorialChapterRefId = s_outfit.tutorialChapter;
    }

    private static string AddItem(Call call, Bag bag, string item, uint amount)
    {
        var id = Ids.New(call);
        bag.Items.Add(new ITEM_INFO { Idx = id, ItemRefId = item, Amount = amount });
        return id;
    }
}

/// <summary>Instance ids, unique among everything that any player owns.</summary>
public sealed class Ids
{
    public ulong Last = 1000;

    public static string New(Call call) => (++call.Ledger.Shared<Ids>().Last).ToString(CultureInfo.InvariantCulture);
}
