using OVMod.Data;
using OVMod.Server.Api.Items;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Pvp;
using OVMod.Server.Api.Units;

namespace OVMod.Server.Api.Social;

/// <summary>The captains that the server plays. They have accounts, but nobody can log in to these.</summary>
[Stored("Neighbourhood")]
public sealed class Neighbourhood
{
    public List<ulong> Captains = [];

    /// <summary>The value of <see cref="Neighbour.Edition"/> when the captains' teams were created.</summary>
    public int Edition;
}

/// <summary>Creates the captains of "content/server/neighbours.txt", with units, teams and ships for their level.</summary>
public static class Neighbour
{
    private const int ScorePerLevel = 95;
    private const uint HighestGrade = 6;

    /// <summary>The sturdy variant of a machine, and the first of the weapons that have an element.</summary>
    private const uint Sturdy = 1, FirstElement = 1;

    private const int Elements = 4;
    private const uint Heaviest = (uint)Instance.GearType.Padanium;

    /// <summary>The places for techniques, and the level from which a unit has something there.</summary>
    private static readonly (string Slot, uint Level)[] s_techniques = [("SKILL0", 12), ("SKILL1", 20), ("ULTIMATE", 30)];

    /// <summary>How much of an arena career that fits his level a captain has behind him.</summary>
    private static readonly double[] s_pasts = [0.05, 1, 0.3];

    private static readonly string[] s_vocations = ["INFIGHTER", "SHOOTER", "DEFENDER"];

    /// <summary>Raise this when <see cref="Muster"/> changes. Existing saves then get new teams.</summary>
    private const int Edition = 6;

    public static void Settle(Call call)
    {
        var neighbourhood = call.Ledger.Shared<Neighbourhood>();
        var known = neighbourhood.Captains;
        foreach (var (at, line) in ServerContent.Sheet("neighbours.txt").Index())
        {
            var (level, random, isNew) = (line.Number("level"), new Random(at + 1), at == known.Count);
            if (isNew)
                known.Add(call.Server.Accounts.Invite(line["name"]));
            if (isNew || neighbourhood.Edition != Edition)
                FormTeam(call, known[at], level, line["crew"], random);
            if (isNew)
                Equip(call, known[at], level, line["crew"].Length > 0, random);
        }

        neighbourhood.Edition = Edition;
    }

    /// <summary>Adds a unit of each vocation, with the upgrades, equipment and techniques that a player would have at this level.</summary>
    /// <param name="crew">Machines like "lynx oracle lamplighter", which then are dressed in the best that a player can choose; "" for any</param>
    public static void Muster(Call call, Barracks barracks, Bag bag, uint level, Random random, string crew = "")
    {
        var grade = Math.Min(HighestGrade, (level + 9) / 10);
        // The upgrades rise from 1 to 10 within the ten levels of a grade.
        var steps = Math.Min(10, level - (10 * (grade - 1)));
        var isChosen = crew.Length > 0;
        foreach (var machine in isChosen ? crew.Split(' ') : s_vocations)
        {
            var kinds = isChosen ? [CharacterTable.Instance.Find($"unit-{machine}G{grade}")!] : CharacterTable.GetList("NORMAL", machine, grade);
            var row = kinds[random.Next(kinds.Count)];
            var wears = new List<EQUIP_INFO>();
            var unit = barracks.Recruit(call, row.Id, isChosen ? Sturdy : (uint)random.Next(4), wears).UnitInfo;
            if (isChosen)
                (unit.GearBody, unit.GearArms, unit.GearLegs, unit.SkinRef) = (Heaviest, Heaviest, Heaviest, $"unit-{machine}-abyss");
            (unit.Lev, unit.Exp) = (level, CharacterLevelTable.Instance.GetLevelInfo(level - 1, 0)?.Exp + 1 ?? 0);
            if (steps / 2 is > 0 and var upgrade)
                (unit.Upgrade, unit.UpgradeRefId) = (upgrade, UpgradeTable.Instance.Find(row.UpgradeRef, upgrade - 1)?.Result ?? "");
            barracks.Set(barracks.Units.Count - 1, UnitRules.Rest(unit, UnitRules.MostDurability(unit), call.Now));
            var wearer = Instance.Character.Create(barracks.Units[^1]);

            // The weakest units have only a weapon.
            foreach (var slot in level < 4 ? (string[])["WEAPON"] : ["WEAPON", "CORE", "BACKPACK"])
                Wear(slot, ItemTable.Instance.GetItemList(slot, "", grade, "").Where(i => row.IsSetItem(i.Id)), steps);
            foreach (var part in ItemTable.Instance.GetItemList("GEAR", "", grade, "").GroupBy(i => i.Parts).Take(grade > 4 ? 6 : (int)steps * 6 / 10))
                Wear(part.Key, part, grade == HighestGrade ? steps : steps / 2);
            foreach (var (slot, _) in s_techniques.Where(place => level >= place.Level))
                Wear(slot, ItemTable.Instance.GetItemList("TECHNIQUE", "", 0, "").Where(i => i.Grade <= grade && !IsWorn(i)), level / 6);

            bool IsWorn(Item item) => wears.Exists(worn => bag.Items[bag.At(worn.EquipId)].ItemRefId == item.Id);

            void Wear(string slot, IEnumerable<Item> items, uint upgrade)
            {
                if (items.Where(item => EquipRequests.IsFitting(item, wearer, slot)).ToList() is not { Count: > 0 } choice)
                    return;
                bag.Items.Add(new ITEM_INFO
                {
                    Idx = Ids.New(call),
                    ItemRefId = choice[random.Next(choice.Count)].Id,
                    Amount = 1,
                    Upgrade = upgrade,
                    BaseStatKey = isChosen && slot == "WEAPON" ? FirstElement + (uint)random.Next(Elements) : 0,
                });
                wears.Add(new EQUIP_INFO { Slot = slot, EquipId = bag.Items[^1].Idx });
            }
        }
    }

    private static void FormTeam(Call call, ulong user, uint level, string crew, Random random)
    {
        var (barracks, bag) = (call.Ledger.Of<Barracks>(user), call.Ledger.Of<Bag>(user));
        barracks.Units.Clear();
        bag.Items.Clear();
        Muster(call, barracks, bag, level, random, crew);
        call.Ledger.Of<Teams>(user).All = [Teams.Of(0, Teams.Names[user % (ulong)Teams.Names.Length], barracks.Units)];
        call.Ledger.Of<Profile>(user).Icon = barracks.Units[0].UnitInfo.UnitRefId;
    }

    /// <summary>
    /// Gives a captain a level, a ship, and past results in the arenas. Captains of every strength have been there for a long
    /// time, for a while, or are new, so that each player meets some with about his own score.
    /// </summary>
    private static void Equip(Call call, ulong user, uint level, bool isChampion, Random random)
    {
        var past = isChampion ? 1 : s_pasts[level % s_pasts.Length];
        var ship = ShipTable.Instance.GetList(0).FindAll(s => s.BuildLevel <= level).MaxBy(s => (s.GradeIndex, s.SubGrade))!;
        var fleet = call.Ledger.Of<Fleet>(user);
        fleet.Ships.Add(new BATTLESHIP_INFO { RefId = fleet.Active = ship.Id, DurValue = 100, DurUpdatedTime = ServerClock.Text(call.Now) });
        var profile = call.Ledger.Of<Profile>(user);
        profile.Lev = level;
        profile.Exp = PlayerLevelTable.Instance.Find(level)?.Exp ?? 0;
        foreach (var type in Enum.GetValues<EPVP_TYPE>())
        {
            var wins = (uint)(level * 4 * past) + (uint)random.Next(3);
            call.Ledger.Shared<Ladder>().Of(type, user) = new Standing
            {
                Score = (uint)((level - 1) * ScorePerLevel * past) + (uint)random.Next(60),
                Win = wins,
                Lose = wins * 2 / 3,
            };
        }
    }
}
