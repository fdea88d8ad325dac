/*
 * Runs the decoders of HttpNetworkManager, found by reflection, against answers built from their
 * packet records, so a new decoder is tested without a new test. An_answer gives each one a
 * refusal, then the whole answer cut off at every length, then the whole, and compares State()
 * before and after. Answer, Fill and Element build the bytes from the fields of the record, while
 * the tables at the top hold names and behaviour that cannot be derived. The values must suit the
 * player whom the constructor signs in, because an answer about unknown units or items would
 * change nothing.
 */
using System.Reflection;
using System.Text;
using HttpRecvData;
using OVMod.Instance;
using OVMod.Network;
using OVMod.SubSystem;
using PacketDataDef;

namespace OVMod.Tests.Game.Api;

/// <summary>
/// Tests the decoder of every answer, with one element in each of its lists. A complete answer changes the player or reaches
/// its caller. A refused or incomplete one changes nothing.
/// </summary>
public class AnswerTests
{
    // Answers whose records are not named after their decoder.
    private static readonly Dictionary<string, string> s_records = new()
    {
        ["PalyerName"] = "PLAYERNAME",
        ["ScrollNotice"] = "NOTICELIST",
        ["ReqBoosting"] = "BOOSTING",
        ["RookieCheck"] = "ATTEND",
        ["ContactReward"] = "CONTACT",
        ["TeamMember"] = "UPDATETEAM",
        ["TeamCreate"] = "CREATETEAM",
        ["TeamActivate"] = "TEAMACTIVE",
        ["ItemEquip"] = "UPDATEEQUIP",
        ["ItemUnEquip"] = "UPDATEEQUIP",
        ["UnitCombin"] = "UNITCOMBINE",
        ["DailyModeInfo"] = "DAILYMODE",
        ["PveStart"] = "STARTPVESTAGE",
        ["PveEnd"] = "STARTPVEEND",
        ["RecvWatchadList"] = "WATCHADLIST",
        ["SiegeWarShipJoin"] = "SGWJOINSHIP",
        ["SiegeWarShipLeave"] = "SGWLEAVESHIP",
        ["SiegeWarShipBoard"] = "SHIPBOARD",
    };

    // Answers with nothing but a code for their caller, which change something that State() does not show.
    private static readonly string[] s_changeOthers =
    [
        "DecalCollection", "ScrollNotice", "SelectGift", "AchieveList", "AchieveUpdate", "ResearchList", "GeneralProductList", "RegisterCouponSerial",
        "TeamMember", "Attend", "SiegeWarShipJoin",
    ];

    // Answers with data for their caller that change the player too, though they bring no balances.
    private static readonly string[] s_changePlayer = ["TeamCreate", "PvpInfo", "SiegeWarBattleStart"];

    // Answers whose lists count even in a refusal.
    private static readonly string[] s_alsoRefused = ["DailyModeInfo", "PvERecord"];

    // The session's answers, which other tests cover.
    private static readonly string[] s_session = ["SearchSessionServer", "SearchServer", "Login", "UpdateSession", "Logout", "_UpdateOption"];

    /// <summary>
    /// Values by the exact name of a field, for which the general ones of Fill would not do. Ids
    /// must name something the signed-in player has, and amounts should differ from his, or a
    /// decoder that works would seem to change nothing. A name may occur with different types, and
    /// Fill uses an entry only where text meets text or number meets number.
    /// </summary>
    private static readonly Dictionary<string, object> s_values = new()
    {
        ["UnitId"] = "11",
        ["UnitIdx"] = "11",
        ["UnitIdx_Dock1"] = "12",
        ["ItemId"] = "4",
        ["ItemIdx"] = "6",
        ["Slot"] = "CORE",
        ["EquipId"] = "2",
        ["StageRefID"] = "100102",
        ["RefId"] = "100102",
        ["UnitRefId"] = "KNIGHT",
        ["ItemRefId"] = "SWORD",
        ["ShipRefId"] = "BS1",
        ["ShipRefID"] = "BS1",
        ["szRefId"] = "BS1",
        ["Name"] = "Bea",
        ["szName"] = "Bea",
        ["szTeamName"] = "First",
        ["TeamId"] = 1u,
        ["Grade"] = (byte)2,
        ["Result"] = (byte)1,
        ["Value"] = 777u,
        ["Amount"] = 2u,
        ["DurValue"] = 33u,
        ["Lev"] = 4u,
        ["Level"] = 4u,
    };

    /// <summary>
    /// Takes the private static methods whose names start with Ans and that have one parameter, and
    /// cuts off the prefix. The name left is the key for all the tables above.
    /// </summary>
    public static TheoryData<string> Decoders => [.. typeof(HttpNetworkManager)
        .GetMethods(BindingFlags.Static | BindingFlags.NonPublic)
        .Where(method => method.Name.StartsWith("Ans") && method.GetParameters().Length == 1)
        .Select(method => method.Name[3..]).Except(s_session)];

    /// <summary>
    /// Runs before every case, since xUnit creates the class anew for each, so no decoder sees the
    /// changes of another. The subsystems come first because State() reads the TutorialManager
    /// without a check for null. Item 6 is the one that ItemIdx names in s_values.
    /// </summary>
    public AnswerTests()
    {
        OVMod.Scene.Entry.RegisterSubsystems();
        var player = SamplePlayer.SignIn();
        player.Inventory.Add(new Item("CORE1", "6"));
        player.CharacterInventory.SetShipUnit("13", "BS1", 2);
        player.ActivateRvRShip(null);
    }

    [Theory]
    [MemberData(nameof(Decoders))]
    public void An_answer(string name)
    {
        var decode = typeof(HttpNetworkManager).GetMethod("Ans" + name, BindingFlags.Static | BindingFlags.NonPublic)!.CreateDelegate<MessageHandler>();
        // Without an entry in the table, the name is put in capitals and SIEGEWAR is shortened:
        // SiegeWarBattleStart gives ANS_SGWBATTLESTART.
        var recordName = "ANS_" + s_records.GetValueOrDefault(name, name.ToUpperInvariant().Replace("SIEGEWAR", "SGW"));
        var record = typeof(PacketDef.REQ_PLAYERINFO).Assembly.GetType("PacketDef." + recordName);
        Assert.True(record is not null, $"There is no {recordName}. Name the record so, or add Ans{name} and its record to s_records.");

        var before = State();
        // Any code but success would do here. The lists are still sent, so a decoder that reads
        // them in spite of the refusal is caught by the comparison.
        var refused = decode(Answer(record, 2));
        Assert.False(refused.isSuccess);
        if (!s_alsoRefused.Contains(name))
            Assert.True(before == State(), $"Ans{name} changed the player though it was refused. Use Decode in place of DecodeAny, or add it to s_alsoRefused.");

        // Taken again, because a decoder in s_alsoRefused may have changed the player just now.
        before = State();
        // 1 is the code for a success that contains everything.
        var whole = Answer(record, 1);
        // Tries every beginning of the answer, from no bytes to all but the last. Each must end in
        // the plain error, so a decoder has to read everything before it applies anything. If one
        // skips a list, some shorter length already looks whole to it and fails here.
        for (var length = 0; length < whole.Length; length++)
            Assert.True(decode(whole[..length]) is SRecv { Code: HttpNetworkManager.ERROR },
                $"Ans{name} took {length} of {whole.Length} bytes for a whole answer. Its parameters must name all lists that {recordName} counts.");
        Assert.Equal(before, State());

        var result = decode(whole);
        Assert.True(result.isSuccess);
        // Counts of points or tickets in the record mean that the answer brings new balances,
        // which State() shows.
        var bringsBalances = record.GetField("PointInfoNum") is not null || record.GetField("TicketInfoNum") is not null;
        // An answer with nothing but a code must show its effect in State(), unless a table
        // exempts it. One that hands data to its caller must do so only if it brings balances or
        // is in s_changePlayer, since the data may be its whole purpose.
        if (result is SRecv ? !s_changeOthers.Contains(name) && !s_alsoRefused.Contains(name) : bringsBalances || s_changePlayer.Contains(name))
            Assert.True(before != State(),
                $"Ans{name} left the player as it was. Apply what it brings. If it changes something else, add it to s_changeOthers; if State() does not show the change, add that there.");
    }

    /// <summary>Creates an answer with a result code, and with one element in each of its lists.</summary>
    private static byte[] Answer(Type record, ushort rtn)
    {
        var head = Fill(record);
        // Set after Fill, which has put a 1 into this field as into other numbers.
        record.GetField("Rtn")!.SetValue(head, rtn);
        var writer = new CPacketWriter();
        Write(writer, head);
        // The elements follow the head in the order of its counting fields, which is the order in
        // which the decoder reads the lists. Fill sets each count to 1, so one element for each is
        // right.
        foreach (var field in record.GetFields().Where(field => field.Name.EndsWith("Num")))
        {
            if (Element(record.Name, field.Name) is not { } element)
                continue;
            Write(writer, Fill(element));
            // A unit carries its own list of equipment, which comes directly after it and not
            // after the last of the units.
            if (element == typeof(UNIT_INFO))
                Write(writer, Fill(typeof(EQUIP_INFO)));
        }
        return writer.Buff!;
    }

    /// <summary>
    /// Finds the type of the elements that a field counts, or null if it counts no list. The order
    /// matters: the product list of one answer must come before the general rule for the same
    /// field. The last case derives the name, PointInfoNum giving POINT_INFO, and throws if there
    /// is no such type, so a new list with an unusual name fails loudly until it gets a line here.
    /// </summary>
    private static Type? Element(string answer, string count) => (answer, count) switch
    {
        (_, "InfoNum") => typeof(WATCHAD_INFO),
        ("ANS_PRODUCTLIST", "ProductInfoNum") => typeof(PRODUCT_INFO),
        (_, "ProductInfoNum") => typeof(GENERALPRODUCT_INFO),
        (_, "FriendGiftInfoNum") => typeof(FRIEND_GIFT_INFO),
        ("ANS_SGWRANKREWARD", _) => typeof(SGW_RANK_INFO),
        ("ANS_SGWSHIPLIST", _) => typeof(SGW_SHIP_INFO),
        (_, "ShipInfoNum") => typeof(SGW_SAILSHIP_INFO),
        (_, "PlanetInfoNum") => typeof(SGW_PLANET_INFO),
        (_, "RankerInfoNum") => typeof(SGW_RANKER_INFO),
        (_, "RedRankInfoNum" or "BlueRankInfoNum") => typeof(RANK_INFO),
        (_, "RedConsociateInfoNum" or "BlueConsociateInfoNum") => typeof(RVR_CONSOCIATE_INFO),
        (_, "RedTechListNum" or "BlueTechListNum" or "TechInfoNum") => typeof(RVR_TECHNOLOGY_INFO),
        (_, "PointListNum") => typeof(RVR_BATTLEPOINT_INFO),
        (_, "GiftNum") => null,
        _ => typeof(WATCHAD_INFO).Assembly.GetType($"PacketDataDef.{count[..^"InfoNum".Length].ToUpperInvariant()}_INFO", true),
    };

    /// <summary>
    /// Creates a record and gives its fields values that a decoder can use, going into nested
    /// records by calling itself. The value is held as an object, so that SetValue changes the same
    /// box even if the record is a struct. The first rule that fits wins: counts, the index of an
    /// item, known names, then texts, nested records and numbers. Type and PvpType match no rule
    /// and stay 0.
    /// </summary>
    private static object Fill(Type record)
    {
        var value = Activator.CreateInstance(record)!;
        foreach (var field in record.GetFields())
        {
            if (field.Name.EndsWith("Num"))
                field.SetValue(value, (ushort)1);
            else if (field.Name == "Idx" && (record == typeof(ITEM_INFO) || record == typeof(USEITEM_INFO)))
                field.SetValue(value, "5");
            else if (s_values.TryGetValue(field.Name, out var known) && known is string == (field.FieldType == typeof(string)))
                field.SetValue(value, Convert.ChangeType(known, field.FieldType));
            else if (field.FieldType == typeof(string))
                field.SetValue(value, field.Name.Contains("Time") || field.Name.Contains("Date") ? SamplePlayer.Ago(0) : "77");
            else if (!field.FieldType.IsPrimitive)
                field.SetValue(value, Fill(field.FieldType));
            else if (field.Name is not ("Type" or "PvpType"))
                field.SetValue(value, Convert.ChangeType(1, field.FieldType));
        }
        return value;
    }

    /// <summary>
    /// The type of the record is known only at run time, so the generic Write is closed over it
    /// here. The lookup by name alone needs Write to have a single public overload.
    /// </summary>
    private static void Write(CPacketWriter writer, object record) =>
        typeof(CPacketWriter).GetMethod(nameof(CPacketWriter.Write))!.MakeGenericMethod(record.GetType()).Invoke(writer, [record]);

    /// <summary>Everything that answers can change, as text.</summary>
    private static string State()
    {
        // Two snapshots are compared as strings. A missing object reads as an empty place, so its
        // appearance counts as a change. What is not listed here goes unnoticed: a decoder that
        // changes only that fails as if it did nothing, and a change made by a refusal is missed.
        var player = PlayerManager.LocalPlayer!;
        var text = new StringBuilder();
        text.AppendJoin(' ', player.Id, player.Name, player.Level, player.Exp, player.ItemInvenSize, player.CharInvenSize, player.RepresentImage,
            player.RookieDays, player.ContactRewardCount, player.GetActiveTeam(), player.BoostingList.Count, player.isAdInfo,
            player.PvPTeamModeInfo?.count, player.PvPTagModeInfo?.count, player.ShipBuildTarget, player.ShipBuildTime, player.RvRShip?.Id, player.Realm?.Realm,
            player.Realm?.CurPoint, player.Realm?.DstPoint, player.Realm?.Exp, PlayRecordManager.LastRecordId, PlayRecordManager.ArrivalRecordId,
            PlayerManager.PvPTeamMatchingCount, PlayerManager.PvPTeamOpponentPlayer?.Name, Manager.GetSystem<TutorialManager>()!.IsCompleted("100102"));
        // Goes through all values of the enum, so that a new kind of point is covered without a
        // change here.
        foreach (var type in Enum.GetValues<Common.EPOINT_TYPE>())
            text.Append(' ').Append(player.GetAsset(type));
        foreach (var type in Enum.GetValues<Common.ETICKET_TYPE>())
            text.Append(' ').Append(player.GetTicketCharger(type)?.BaseTime);
        foreach (var (id, item) in player.Inventory)
            text.Append('\n').AppendJoin(' ', id, item.RefId, item.Count, item.Upgrade, item.Wearer?.Id);
        foreach (var (id, unit) in player.CharacterInventory)
            text.Append('\n').AppendJoin(' ', id, unit.RefId, unit.Level, unit.Exp, unit.Upgrade, unit.Durability, unit.DurUpdatedTime,
                unit.GearBodyType, unit.Decal?.Id, unit.Skin?.Id, unit.ShipRef, unit.ShipPos, unit.ExpCompletionTime, unit.ExpDestination, string.Join(',', unit.EquipItemTable));
        foreach (var (id, ship) in player.ShipInventory)
            text.Append('\n').AppendJoin(' ', id, ship.Upgrade, ship.UpgradeTarget, ship.UpgradeModCategory, ship.SiegeWarMap,
                string.Join(',', ship.WeaponModules.Select(module => module?.Upgrade)));
        for (var i = 0; i < 3; i++)
            text.Append('\n').Append(player.TeamTable!.Find(i)?.Name);
        return text.ToString();
    }
}
