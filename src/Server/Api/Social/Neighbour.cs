using OVMod.Data;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Pvp;

namespace OVMod.Server.Api.Social;

/// <summary>The captains played by the server, who have accounts like everybody else but no way to log in.</summary>
[Stored("Neighbourhood")]
public sealed class Neighbourhood
{
    public List<ulong> Captains = [];
}

/// <summary>Makes the captains of "content/server/neighbours.txt", with units, teams and ships that fit their level.</summary>
public static class Neighbour
{
    private const int ScorePerLevel = 95;
    private const uint HighestGrade = 6;

    private static readonly string[] s_vocations = ["INFIGHTER", "SHOOTER", "DEFENDER"];

    public static void Settle(Call call)
    {
        var known = call.Ledger.Shared<Neighbourhood>().Captains;
        var lines = ServerContent.Sheet("neighbours.txt");
        foreach (var line in lines.Skip(known.Count))
        {
            var user = call.Server.Accounts.Invite(line["name"]);
            known.Add(user);
            Equip(call, user, line.Number("level"), new Random(known.Count));
        }
    }

    /// <summary>Adds a unit of each vocation as it stands at a level, fully dressed.</summary>
    public static void Muster(Call call, Barracks barracks, Bag bag, uint level, Random random)
    {
        var grade = Math.Min(HighestGrade, (level + 9) / 10);
        foreach (var vocation in s_vocations)
        {
            var kinds = CharacterTable.GetList("NORMAL", vocation, grade);
            var wears = new List<EQUIP_INFO>();
            foreach (var slot in (ReadOnlySpan<string>)["WEAPON", "CORE", "BACKPACK"])
            {
                // Those who have just begun fly with a weapon only.
                if (slot != "WEAPON" && level < 4)
                    continue;
                // What cannot be promoted belongs to one single unit.
                var choice = ItemTable.Instance.GetItemList(slot, "", grade, "")
                    .FindAll(i => i.IsValidVocation(vocation) && (i.PromotionRef.Length > 0 || grade == HighestGrade));
                if (choice.Count == 0)
                    continue;
                var item = new ITEM_INFO { Idx = Ids.New(call), ItemRefId = choice[random.Next(choice.Count)].Id, Amount = 1, Upgrade = level % 10 };
                bag.Items.Add(item);
                wears.Add(new EQUIP_INFO { Slot = slot, EquipId = item.Idx });
            }

            barracks.Recruit(call, kinds[random.Next(kinds.Count)].Id, (uint)random.Next(4), wears);
            var unit = barracks.Units[^1].UnitInfo;
            unit.Lev = level;
            unit.Exp = CharacterLevelTable.Instance.GetLevelInfo(level - 1, 0)?.Exp + 1 ?? 0;
            barracks.Set(barracks.Units.Count - 1, Units.UnitRules.Rest(unit, Units.UnitRules.MostDurability(unit), call.Now));
        }
    }

    /// <summary>Gives a player three units, a ship and a past in the arenas.</summary>
    private static void Equip(Call call, ulong user, uint level, Random random)
    {
        var barracks = call.Ledger.Of<Barracks>(user);
        Muster(call, barracks, call.Ledger.Of<Bag>(user), level, random);
        call.Ledger.Of<Teams>(user).All.Add(Teams.Of(0, "First Watch", barracks.Units));
        var ship = ShipTable.Instance.GetList(0).FindAll(s => s.BuildLevel <= level).MaxBy(s => (s.GradeIndex, s.SubGrade))!;
        var fleet = call.Ledger.Of<Fleet>(user);
        fleet.Ships.Add(new BATTLESHIP_INFO { RefId = fleet.Active = ship.Id, DurValue = 100, DurUpdatedTime = ServerClock.Text(call.Now) });
        var profile = call.Ledger.Of<Profile>(user);
        (profile.Lev, profile.Icon) = (level, barracks.Units[0].UnitInfo.UnitRefId);
        profile.Exp = PlayerLevelTable.Instance.Find(level)?.Exp ?? 0;
        foreach (var type in Enum.GetValues<EPVP_TYPE>())
        {
            var wins = (level * 4) + (uint)random.Next(10);
            call.Ledger.Shared<Ladder>().Of(type, user) = new Standing
            {
                Score = (level - 1) * ScorePerLevel + (uint)random.Next(60),
                Win = wins,
                Lose = wins * 2 / 3,
            };
        }
    }
}
