/*
 * Builds the first state of an account from a named outfit. Equip expects a player who has nothing
 * yet, because it appends to the records that the ledger holds for that user. Listed units and
 * items come first, then random ones up to the wanted totals; teams and the portrait are chosen
 * from the units made by then. Ids supplies the ids of units and items from one counter that all
 * players share.
 */
using System.Globalization;
using OVMod.Data;
using OVMod.Instance;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Social;
using OVMod.Server.Api.Stages;
using OVMod.Server.Api.Units;

namespace OVMod.Server.Api.Player;

/// <summary>Fills a new account from an outfit.</summary>
public static class Starter
{
    /// <summary>
    /// Gives the player everything that the outfit lists, and always a battleship and a team, without which the lobby does
    /// not start.
    /// </summary>
    public static void Equip(Call call, ulong user, string outfit)
    {
        // Reads one value of the outfit. Where a call ends in "!", the outfit has to supply the
        // value; where "??" follows, a missing one is replaced by a default.
        T? Get<T>(Func<Outfit, T?> value) => Outfit.Of(outfit, value);
        var barracks = call.Ledger.Of<Barracks>(user);
        var bag = call.Ledger.Of<Bag>(user);
        foreach (var recruit in Get(o => o.Units)!)
            Recruit(call, barracks, bag, recruit);
        foreach (var (item, amount) in Get(o => o.Items)!)
            AddItem(call, bag, item, amount);
        foreach (var gear in Get(o => o.Gear) ?? [])
            AddItem(call, bag, gear, 1);
        // The counts are totals, not additions: with 8 listed units and a UnitCount of 50, 42 are
        // added. This has to run before the teams are formed, so that they can include these
        // units.
        FillUp(call, barracks, bag, Get(o => o.UnitCount) ?? 0, Get(o => o.Machines) ?? [], Get(o => o.ItemCount) ?? 0);

        var atHand = barracks.Units.Where((_, at) => barracks.IsFree(at)).ToList();
        var teams = call.Ledger.Of<Teams>(user).All;
        // Free units are dealt out in threes: 7 of them fill three teams with 3, 3 and 1. GetRange
        // throws when a team would start past the end of the list, so n teams need at least 3 × (n
        // − 1) free units.
        for (var i = 0; i < (Get(o => o.Teams) ?? 1); i++)
            teams.Add(Teams.Of((uint)i, Teams.Names[i], atHand.GetRange(3 * i, Math.Min(3, atHand.Count - (3 * i)))));

        var now = ServerClock.Text(call.Now);
        var fleet = call.Ledger.Of<Fleet>(user);
        fleet.Ships.AddRange(Get(o => o.Ships)!.Select(ship => new BATTLESHIP_INFO { RefId = ship, DurValue = 100, DurUpdatedTime = now }));
        // The first ship listed becomes the active one, so the outfit must name at least one.
        fleet.Active = fleet.Ships[0].RefId;
        call.Ledger.Of<DecalState>(user).All.AddRange((Get(o => o.Decals) ?? []).Select(decal => new DECAL_INFO { RefId = decal }));

        var wallet = call.Ledger.Of<Wallet>(user);
        // A currency that the outfit leaves out is stored as 0, since Wallet.All returns only the
        // types that have an entry.
        foreach (var type in Enum.GetValues<EPOINT_TYPE>().Where(t => t < EPOINT_TYPE.FREE && t != EPOINT_TYPE.IAP))
            wallet.Points[type] = Get(o => o.Points)!.GetValueOrDefault(type);
        // The first number is both the stock and the maximum, the second the seconds to refill one
        // ticket. With 10 and 300 the player starts at 10 of 10, and a spent ticket is back after
        // 300 seconds.
        foreach (var (type, ticket) in Get(o => o.Tickets)!)
            wallet.Tickets.Add(new TICKET_INFO { Type = (uint)type, Point = ticket[0], MaxPoint = ticket[0], FillingRate = ticket[1], UpdateTime = now });

        var profile = call.Ledger.Of<Profile>(user);
        profile.Icon = barracks.Units[0].UnitInfo.UnitRefId;
        profile.Lev = Get(o => o.Level) ?? 1;
        profile.Exp = PlayerLevelTable.Instance.Find(profile.Lev)?.Exp ?? 0;
        profile.ItemInvenSize = Get(o => o.ItemInvenSize) ?? 0;
        profile.UnitInvenSize = Get(o => o.UnitInvenSize) ?? 0;
        if (Get(o => o.IsTaught) == true)
            call.Ledger.Of<TutorialState>(user).Done.AddRange(TutorialTable.Instance.GetList().Select(chapter => new TUTORIAL_INFO { RefId = chapter.Id }));
        if (Get(o => o.Cleared) is { } last)
            Clear(call, user, last);
        Acquaint(call, user, Get(o => o.Friends) ?? 0, Get(o => o.Requests) ?? 0);
        for (var i = 0; i < (Get(o => o.Mails) ?? 0); i++)
            call.Ledger.Of<Mailbox>(user).Mails.Add(Mailbox.Write(call, "MAIL_GIFT", i % 2 == 0 ? "GAME_POINTS" : "EXP_SMALL", (uint)(i + 1)));
        foreach (var letter in Get(o => o.Letters) ?? [])
            call.Ledger.Of<Mailbox>(user).Mails.AddRange(Mailbox.Write(call, letter.Text, letter.Holds.Select(thing => (thing.Key, thing.Value))));
        foreach (var (mission, count) in Get(o => o.Missions) ?? [])
            call.Ledger.Of<Social.AchievementState>(user).Recall(mission, count);

        // The user id keeps the name unique: user 1234 becomes Captain1234.
        if (Get(o => o.IsNamed) == true)
            call.Server.Accounts.Rename(user, "Captain" + user.ToString(CultureInfo.InvariantCulture));
    }

    private static void Recruit(Call call, Barracks barracks, Bag bag, Outfit.Recruit recruit)
    {
        // The unit is stored at once, but info below is a copy of its values, and its changes
        // count only after Set at the end. The equipment list is shared with the stored unit, so
        // what Wear adds is kept.
        var unit = barracks.Recruit(call, recruit.Unit, recruit.Variant, []);
        var at = barracks.Units.Count - 1;
        var info = unit.UnitInfo;
        foreach (var (slot, what) in recruit.Wears ?? [])
        {
            // GEAR stands for all six parts. Parts 0 and 1 follow the make of the body, 2 and 3
            // the arms, 4 and 5 the legs, because makes are drawn at random: a Krypt body with "X"
            // gets GR_KRYPT_0_X and GR_KRYPT_1_X.
            if (slot == "GEAR")
                for (var part = 0; part < 6; part++)
                    Wear($"GEAR_{part}", $"GR_{((GearType)(part < 2 ? info.GearBody : part < 4 ? info.GearArms : info.GearLegs)).ToString().ToUpperInvariant()}_{part}_{what}");
            else
                Wear(slot, what);
        }

        info.Lev = recruit.Level;
        // Starts one point above the Exp in the row of the level below: if that row holds 900, the
        // unit has 901. A missing row gives 0.
        if (recruit.Level > 1)
            info.Exp = CharacterLevelTable.Instance.GetLevelInfo(recruit.Level - 1, 0)?.Exp + 1 ?? 0;
        if (recruit.Upgrade > 0)
            (info.Upgrade, info.UpgradeRefId) = (recruit.Upgrade, UpgradeTable.Instance.Find(UnitRules.Row(info).UpgradeRef, recruit.Upgrade - 1)?.Result ?? "");
        // The position is the number of units already aboard, so the first gets 0 and the second
        // 1. This unit is not counted, as its ShipRef is not stored yet.
        if (recruit.Aboard.Length > 0)
            (info.ShipRef, info.ShipPos) = (recruit.Aboard, (uint)barracks.Units.Count(other => other.UnitInfo.ShipRef == recruit.Aboard));
        if (recruit.Exploring > 0)
            (info.ExploreDestination, info.ExploreCompletionTime) = (recruit.Exploring, ServerClock.Text(call.Now.AddHours(1)));
        barracks.Set(at, UnitRules.Rest(info, recruit.Durability ?? UnitRules.MostDurability(info), call.Now));

        void Wear(string slot, string what)
        {
            // "ID+3" means item ID with upgrade 3. Text without exactly one plus sign is taken
            // whole as the id, with upgrade 0.
            var (item, upgrade) = what.Split('+') is [var id, var steps] ? (id, uint.Parse(steps, CultureInfo.InvariantCulture)) : (what, 0);
            unit.EquipInfo!.Add(new EQUIP_INFO { Slot = slot, EquipId = AddItem(call, bag, item, 1, upgrade) });
        }
    }

    /// <summary>
    /// Adds a separate entry on every call, even for a kind already in the bag, and returns its id
    /// for the equipment to refer to.
    /// </summary>
    private static string AddItem(Call call, Bag bag, string item, uint amount, uint upgrade = 0)
    {
        var id = Ids.New(call);
        bag.Items.Add(new ITEM_INFO { Idx = id, ItemRefId = item, Amount = amount, Upgrade = upgrade });
        return id;
    }

    private static void FillUp(Call call, Barracks barracks, Bag bag, int units, List<string> machines, int items)
    {
        const int grades = 6;
        // The fixed seed makes the same count and machine list give the same units each time,
        // apart from their gear makes.
        var random = new Random(units);
        while (barracks.Units.Count < units)
        {
            // One draw picks both machine and grade: with 2 machines, 7 of 0 to 11 gives machine 1
            // and grade index 1, hence the suffix G2.
            var (machine, grade) = Math.DivRem(random.Next(machines.Count * grades), grades);
            barracks.Recruit(call, $"{machines[machine]}G{grade + 1}", (uint)random.Next(4), []);
        }

        var gear = ItemTable.Instance.GetItemList("GEAR", "", 0u, "");
        while (bag.Items.Count < items)
            AddItem(call, bag, gear[random.Next(gear.Count)].Id, 1);
    }

    /// <summary>
    /// Takes an episode id, with "/HELL" after it for difficulty 2, and walks back from its last
    /// stage, noting each stage as cleared. PveArrival is set too, because Unlocks compares it with
    /// the stage that opens a system.
    /// </summary>
    private static void Clear(Call call, ulong user, string world)
    {
        var difficulty = world.EndsWith("/HELL", StringComparison.Ordinal) ? 2 : 0;
        var last = StageTable.Instance.GetLastStage(EpisodeTable.Instance.Find(world.Split('/')[0])!, difficulty)!.Id;
        var stages = call.Ledger.Of<StageState>(user);
        for (var stage = StageTable.Instance.Find(last); stage is not null; stage = StageTable.Instance.PrevStage(stage))
            stages.Note(stage.Id, (uint)stage.LTime, 2);
        stages.Last = call.Ledger.Of<Profile>(user).PveArrival = last;
        call.Ledger.Of<Social.AchievementState>(user).Recall(stages);
    }

    private static void Acquaint(Call call, ulong user, int friends, int requests)
    {
        // Both sides get a record. With 2 friends and 1 request, captains 0 and 1 become friends,
        // while captain 2 is REQUESTED for the player and sees the player as PROPOSED.
        foreach (var (at, other) in call.Ledger.Shared<Neighbourhood>().Captains.Take(friends + requests).Index())
        {
            FriendRequests.Bind(call, call.Ledger.Of<FriendState>(user), other, at < friends ? EFRIEND_TYPE.FRIEND : EFRIEND_TYPE.REQUESTED);
            FriendRequests.Bind(call, call.Ledger.Of<FriendState>(other), user, at < friends ? EFRIEND_TYPE.FRIEND : EFRIEND_TYPE.PROPOSED);
        }
    }
}

/// <summary>Creates ids for items, units and mails. They are unique among all players.</summary>
[Stored("Ids")]
public sealed class Ids
{
    /// <summary>
    /// The counter is raised before use, so the first id is 1001. "0" marks an empty place in a
    /// team and must not become an id.
    /// </summary>
    public ulong Last = 1000;

    public static string New(Call call) => (++call.Ledger.Shared<Ids>().Last).ToString(CultureInfo.InvariantCulture);
}
