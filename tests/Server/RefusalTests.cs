/*
 * Goes through a table of wrong requests and checks two things for each: that the server answers
 * with a refusal, and that the player's data stays the same to the byte. Each row builds its
 * request from a Things record, which carries real ids read from the server's stored state, so a
 * request is wrong only in the point that its row names. Two accounts are used: "schemer" sends
 * the requests, and "other" supplies the id of an item that belongs to someone else.
 */
using Common;
using OVMod.Server.Api.Player;
using PacketDataDef;
using PacketDef;

namespace OVMod.Tests.Server;

/// <summary>Sends requests that a wrong client might send. The server must refuse them and leave the account unchanged.</summary>
public sealed class RefusalTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    /// <summary>Ids of the tested account, from its stored state.</summary>
    private sealed record Things(Bag Bag, Barracks Barracks, Teams Teams, string Foreign)
    {
        /// <summary>
        /// Throws when the bag holds no such kind, so a row cannot pass because of a missing item.
        /// </summary>
        public string Item(string kind) => Bag.Items.First(item => item.ItemRefId == kind).Idx;

        /// <summary>
        /// The first piece of equipment of the first unit. The upgrade rows use it too, and they
        /// depend on its being at step 0.
        /// </summary>
        public string Worn => Barracks.Units[0].EquipInfo![0].EquipId;

        /// <summary>
        /// Positions follow the order of the stored barracks, so the rows depend on how the seed
        /// fills them: unit 0 is in a team and unit 6 is away.
        /// </summary>
        public string Unit(int at) => Barracks.Units[at].UnitInfo.Idx;

        /// <summary>
        /// The last unit, which the rows use as one that belongs to no team.
        /// </summary>
        public string Spare => Barracks.Units[^1].UnitInfo.Idx;

        /// <summary>
        /// The members of the first team, cast to object so that a row can spread them into its
        /// body after the request.
        /// </summary>
        public IEnumerable<object> Team => OVMod.Server.Api.Player.Teams.Members(Teams.All[0]).Select(unit => (object)new DURABILITY_INFO { UnitIdx = unit });

        /// <summary>
        /// Neither the id nor the amount is checked here, so rows can ask for an amount of 0 or for
        /// another player's item.
        /// </summary>
        public static USEITEM_INFO Use(string id, uint amount) => new() { Idx = id, Amount = amount };
    }

    /// <summary>
    /// The bodies are functions because the ids exist only after the login. A body is the request
    /// followed by its list entries, and the Num field tells the server how many to expect; one row
    /// announces 65535 and sends none. Some rows put a valid entry before the wrong one, such as
    /// one REPAIR before five REVIVAL, or the spare unit before a unit of a team. A server that
    /// worked through the list entry by entry would already have sold the first, and the comparison
    /// of the player's data would show it.
    /// </summary>
    private static readonly (string What, string Verb, string Path, Func<Things, object[]> Body)[] s_wrongs =
    [
        ("selling worn gear", "POST", "sellitem", t => [new REQ_ITEMSELL { UseItemInfoNum = 1 }, Things.Use(t.Worn, 1)]),
        ("selling more than there is", "POST", "sellitem", t => [new REQ_ITEMSELL { UseItemInfoNum = 2 }, Things.Use(t.Item("REPAIR"), 1), Things.Use(t.Item("REVIVAL"), 5)]),
        ("selling nothing", "POST", "sellitem", t => [new REQ_ITEMSELL { UseItemInfoNum = 1 }, Things.Use(t.Item("REPAIR"), 0)]),
        ("a list that is not there", "POST", "sellitem", _ => [new REQ_ITEMSELL { UseItemInfoNum = 65535 }]),
        ("selling another's gear", "POST", "sellitem", t => [new REQ_ITEMSELL { UseItemInfoNum = 1 }, Things.Use(t.Foreign, 1)]),
        ("an upgrade beyond the last step", "POST", "upgradeitem", t => [new REQ_ITEMUPGRADE { ItemId = t.Worn, Upgrade = 11 }]),
        ("an upgrade to where it stands", "POST", "upgradeitem", t => [new REQ_ITEMUPGRADE { ItemId = t.Worn, Upgrade = 0 }]),
        ("an upgrade without the materials", "POST", "upgradeitem", t => [new REQ_ITEMUPGRADE { ItemId = t.Worn, Upgrade = 10 }]),
        ("a promotion before its time", "POST", "promoteitem", t => [new REQ_ITEMPROMOTE { ItemId = t.Worn }]),
        ("a unit's promotion before its time", "POST", "promoteunit", t => [new REQ_UNITPROMOTE { UnitId = t.Unit(1) }]),
        ("a weapon of another vocation", "PUT", "equip", t => [new REQ_UPDATEEQUIP { UnitIdx = t.Unit(0), ItemIdx = t.Item("WP_THUNDER_1"), Slot = "WEAPON" }]),
        ("a technique in the place of a core", "PUT", "equip", t => [new REQ_UPDATEEQUIP { UnitIdx = t.Unit(3), ItemIdx = t.Item("TQ_FRENZY"), Slot = "CORE" }]),
        ("a second slot on a first-grade unit", "PUT", "equip", t => [new REQ_UPDATEEQUIP { UnitIdx = t.Unit(4), ItemIdx = t.Item("TQ_FROST"), Slot = "SKILL1" }]),
        ("a unit without enough plans", "POST", "unitcombine", _ => [new REQ_UNITCOMBINE { CombinRefId = "unit-oracleG1" }]),
        ("selling a unit of a team", "POST", "sellunit", t => [new REQ_UNITSELL { UseUnitInfoNum = 2 }, new USEUNIT_INFO { UnitIdx = t.Spare }, new USEUNIT_INFO { UnitIdx = t.Unit(0) }]),
        ("selling a unit that is away", "POST", "disassembleunit", t => [new REQ_UNITDISASSEMBLE { UseUnitInfoNum = 1 }, new USEUNIT_INFO { UnitIdx = t.Unit(6) }]),
        ("one unit in two teams", "POST", "team", t => [new REQ_UPDATETEAM { TeamId = 1, UnitIdx_Dock1 = t.Unit(0), UnitIdx_Dock2 = "0", UnitIdx_Dock3 = "0" }]),
        ("a team that is locked", "PUT", "team", _ => [new REQ_CREATETEAM { TeamId = 4, szTeamName = "Locked" }]),
        ("gear with all parts locked", "POST", "changegearslot", t => [new REQ_GEARSLOTCHANGE { UnitId = t.Unit(0), LockArms = 1, LockBody = 1, LockLegs = 1 }]),
        ("paint for another model", "POST", "changeskin", t => [new REQ_SKINCHANGE { UnitId = t.Unit(0), SkinRefId = "unit-comet-dawn" }]),
        ("a decal that is not owned", "POST", "attachdecal", t => [new REQ_DECALATTACH { UnitId = t.Unit(0), DecalRefId = "DECAL_CROWN" }]),
        ("a choice that the box does not offer", "POST", "packageitem", t => [new REQ_ITEMPACKAGE { ItemId = t.Item("BOX_CHOICE"), SelectRefId = "CASH_POINTS" }]),
        ("opening a repair kit", "POST", "packageitem", t => [new REQ_ITEMPACKAGE { ItemId = t.Item("REPAIR"), SelectRefId = "" }]),
        ("a revival at the player's price", "POST", "usepoint", _ => [new REQ_POINTUSE { szPointId = "CASH_POINTS", Value = 0 }]),
        ("a revival for crystals outside a battle", "POST", "usepoint", _ => [new REQ_POINTUSE { szPointId = "CASH_POINTS", Value = 30 }]),
        ("a stage that is not open", "POST", "pvestage", _ => [new REQ_STARTPVESTAGE { StageRefID = "100203" }]),
        ("the prize of a battle never begun", "DELETE", "pvestage", _ => [new REQ_STARTPVEEND { StageRefID = "100101", Result = 1, PlayTime = 9, Grade = 3 }]),
        ("a boss as a robbery", "POST", "startdailymode", t => [new REQ_DAILYMODESTART { StageRefID = "200101", Mode = 0, DurabilityInfoNum = 1 }, new DURABILITY_INFO { UnitIdx = t.Unit(0) }]),
        ("a boss hunt with units of no team", "POST", "startdailymode", t => [new REQ_DAILYMODESTART { StageRefID = "200101", Mode = 2, DurabilityInfoNum = 1 }, new DURABILITY_INFO { UnitIdx = t.Spare }]),
        ("the second bay before the first", "POST", "startdailymode", t => [new REQ_DAILYMODESTART { StageRefID = "230102", Mode = (byte)EDAILY_MODES.BREAK_THROUGH, DurabilityInfoNum = 3 }, .. t.Team]),
        ("an arena without an opponent", "POST", "pvpstage", _ => [new REQ_PVPSTART { StageRefID = "300101" }]),
        ("the reward of an open achievement", "DELETE", "achieve", _ => [new REQ_ACHIEVEREWARD { RefId = "WINS_1" }]),
        ("a study beyond the captain", "POST", "startresearch", _ => [new REQ_RESEARCHSTART { ResearchRefId = "BARGAINS" }]),
        ("the end of a study never begun", "POST", "endresearch", _ => [new REQ_RESEARCHEND { ResearchRefId = "HULLS" }]),
        ("a product that is not sold", "POST", "purchaseproduct", _ => [new REQ_PRODUCTPURCHASE { ProductRefId = "FREE_LUNCH" }]),
        ("an offer that is not there", "POST", "purchasegeneralproduct", _ => [new REQ_GENERALPRODUCTPURCHASE { ProductId = "1" }]),
        ("a ship that is owned", "POST", "buildship", _ => [new REQ_SHIPBUILDSTART { ShipRefID = "SHIP_KITTIWAKE" }]),
        ("the end of no ship's building", "DELETE", "buildship", _ => [new REQ_SHIPBUILDEND { ShipRefID = "" }]),
        ("a friend who does not exist", "PUT", "friend", _ => [new REQ_FRIENDACCEPT { FriendId = ulong.MaxValue }]),
        ("a coupon after its last day", "POST", "register/couponserial", _ => [new REQ_REGISTERCOUPONSERIAL { szSerial = "YEARONE" }]),
        ("an unknown coupon", "POST", "register/couponserial", _ => [new REQ_REGISTERCOUPONSERIAL { szSerial = "' OR 1=1 --" }]),
        ("another's name", "PUT", "player", _ => [new REQ_PLAYERNAME { Name = "OldBosun" }]),
        ("a name of the house", "PUT", "player", _ => [new REQ_PLAYERNAME { Name = "ADMIN" }]),
        ("a rude name", "PUT", "player", _ => [new REQ_PLAYERNAME { Name = "Bollocks" }]),
        ("a realm that is none", "POST", "rvr/join", _ => [new REQ_RVRJOIN()]),
        ("an attack without a ship in the war", "POST", "sgw/startbattle ", _ => [new REQ_SGWBATTLESTART { szShipRefId = "SHIP_KITTIWAKE", PointId = 3 }]),
    ];

    /// <summary>
    /// A single test for the whole table, because all rows are held against one account and one
    /// snapshot.
    /// </summary>
    [Fact]
    public async Task Whatever_is_wrong_is_refused_whole()
    {
        // Logs in first and keeps an item id that exists on the server but is not in the schemer's
        // bag.
        var foreign = State((await fixture.Login("other")).Idx).Bag.Items[0].Idx;
        // Set before the schemer's login, since the seed decides what a new account begins with.
        fixture.Server.Seed = "middle";
        var player = await fixture.Login("schemer");
        // State leaves Foreign empty, and the copy made here adds the other player's id.
        var things = State(player.Idx) with { Foreign = foreign };
        // Taken once, before the first wrong request. If one row changes the account, the rows
        // after it differ from this snapshot too, so the first failure in the list is the one to
        // look at.
        var before = await fixture.Ask("POST", "player", player.Head.Done);
        // Assert.All runs through the entire table and reports the failures together, so one
        // accepted request does not hide the others.
        Assert.All(s_wrongs, wrong =>
        {
            // The action given to Assert.All is synchronous, so the answer is awaited by blocking.
            // This also keeps the requests in the order of the table.
            var answer = fixture.Ask(wrong.Verb, wrong.Path, player.Body(wrong.Body(things))).GetAwaiter().GetResult();
            // The result code is the last two bytes of the answer, read as a 16-bit number; in an
            // answer of four bytes it begins at byte 2. Codes 0 and 1 do not count as refusals.
            Assert.True(BitConverter.ToUInt16(answer!, answer!.Length - 2) > 1, wrong.What);
            // Asks for the player again and compares all bytes. This works only while that answer
            // contains nothing that changes by itself between two requests. The row's name in the
            // message tells which request was at fault.
            Assert.True(before!.SequenceEqual(fixture.Ask("POST", "player", player.Head.Done).GetAwaiter().GetResult()!), wrong.What + " has changed something");
        });
    }

    /// <summary>
    /// Reads the account inside the server through Call.Run instead of over the network, so the ids
    /// do not depend on what the client is shown.
    /// </summary>
    private Things State(ulong user) =>
        OVMod.Server.Requests.Call.Run(fixture.Server, user, call => new Things(call.My<Bag>(), call.My<Barracks>(), call.My<Teams>(), ""));
}
