/*
 * Drives accounts through requests of the game's client against the server and audits after nearly
 * each step that both hold the same state. Do is the core: it sends one request, demands success
 * and calls AccountAudit.MustAgree, so a difference is reported at the step that caused it.
 * GameClient.Succeed is used for requests without such an audit, mostly reading ones. Steps build
 * on each other, since boxes, units and items gained early are spent later, so their order
 * matters. Each test logs in to its own account, in some tests after a seed is chosen.
 */
using Common;
using HttpRecvData;
using OVMod.Data;
using OVMod.Instance;
using OVMod.Network;
using PacketDataDef;
using Unit = OVMod.Instance.Character;

namespace OVMod.Tests.Server;

/// <summary>Plays an account with the game's client and the real server, and compares what both store.</summary>
public sealed class AccountLifeTests : IDisposable
{
    private readonly GameClient m_game = new();

    private static LocalPlayer Player => PlayerManager.LocalPlayer!;

    private HttpNetworkManager Http => m_game.Http;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void From_the_first_box_to_the_last_stage_both_sides_keep_the_same_books()
    {
        // The seed has to be chosen before the login, as the account takes its starting state from
        // it.
        m_game.Control("seed?key=taught");
        m_game.Login("life");
        GameClient.Succeed(Http.ReqPlayerInfo);
        // Kept as a handle on the unit; later steps go through Find, which looks up the current
        // object by its id.
        var leader = Player.ActiveTeam!.GetMember(0)!;

        GameClient.Succeed(Http.ReqRookieCheck);
        Do("the first day's gift", done => Http.ReqMailDelete(Mails(), done));
        Do("opening a box", done => Http.ReqItemPackage(Owned("BOX_UNIT"), done));
        Do("building a unit", done => Http.ReqUnitCombin(CharacterTable.Instance.Find("unit-lynxG1")!, done));
        // Opening the box and building a unit bring the count to five, which the sales at the end
        // rely on.
        Assert.Equal(5, Player.CharacterInventory.GetList().Count);

        Do("an upgrade of gear by three steps", done => Http.ReqItemUpgrade(leader.GetEquippedItem("WEAPON")!, 3, done));
        Do("an upgrade of a unit", done => Http.ReqUnitUpgrade(Find(leader), 2, done));
        Do("wearing a technique", done => Http.ReqItemEquip(Find(leader), Owned("TQ_WHIRL"), "SKILL0", done));
        // The technique must come off the unit again, because it is taken apart further down.
        Do("putting it away", done => Http.ReqItemUnEquip(Owned("TQ_WHIRL"), done));
        Do("a lesson", done => Http.ReqItemUseEXP(Find(leader), Use("EXP_SMALL", 4), done));
        Assert.InRange(Find(leader).Level, 2u, 10u);
        Do("new makes of gear", done => Http.ReqGearSlotChange(Find(leader), true, false, false, done));
        Do("a decal", done => Http.ReqDecalAttach(Find(leader), DecalTable.Instance.Find("DECAL_STAR")!, done));
        Do("paint", done => Http.ReqSkinChange(Find(leader), CharacterSkinTable.Instance.Find("unit-shrike-dawn")!, done));

        GameClient.Succeed(Http.ReqPvERecord);
        foreach (var stage in (string[])["100101", "100102"])
            Fight(stage, ERESULT_TYPE.Success);
        // A defeat on a stage already won must not take the victory away; the check of completed
        // stages below would show it.
        Fight("100101", ERESULT_TYPE.Failure);
        Do("repairs", done => Http.ReqItemUseRepair(Player.ActiveTeam!.GetMember(1)!, Use("REPAIR", 1), done));
        // Stage 100103 was not fought and must drop out of the filter, so the check covers both
        // what is recorded and what is not.
        Assert.Equal(["100101", "100102"], ((string[])["100101", "100102", "100103"]).Where(PlayRecordManager.IsCompleted));

        m_game.Restart();
        // Audited straight after the restart, before another request can refresh the client, so
        // the server has to have kept the books by itself.
        AccountAudit.MustAgree(Http, "a crash of the server");
        GameClient.Succeed(Http.ReqPvERecord);
        Assert.True(PlayRecordManager.IsCompleted("100102"));

        var order = new OVMod.Ach.Achievement("WINS_1");
        // The largest possible value reaches whatever goal the achievement has.
        order.SetPoint(uint.MaxValue);
        GameClient.Succeed(done => Http.ReqAchieveUpdate([order], done));
        Do("an achievement's reward", done => Http.ReqAchieveReward(order, done));
        // Claiming the same reward twice must be refused. Ask is used here because Do would treat
        // the refusal as a failure.
        Assert.False(GameClient.Ask(done => Http.ReqAchieveReward(order, done)).isSuccess);

        Do("a purchase", done => Http.ReqProductPurchase(Product("GOLD_CHEST"), done));
        Do("taking things apart", done => Http.ReqItemDisassemble(Use("TQ_WHIRL", 1), done));
        GameClient.Succeed(done => Http.ReqRegisterCouponSerial("ahoy", done));
        Do("the mail", done => Http.ReqMailDelete(Mails(), done));
        Do("a new name for the team", done => Http.ReqTeamCreate(0, "Alpha", done));

        var spare = Player.CharacterInventory.GetList().Find(unit => !unit.IsAssignedTeam)!;
        Do("selling a unit", done => Http.ReqUnitSell([spare], done));
        // Searched again after the sale, so that the unit just sold is not picked. Of the five
        // units one is sold and one taken apart, which leaves the three asserted below.
        var other = Player.CharacterInventory.GetList().Find(unit => !unit.IsAssignedTeam)!;
        Do("taking a unit apart", done => Http.ReqUnitDisassemble([other], done));
        Assert.Equal(3, Player.CharacterInventory.GetList().Count);

        // Asks the server at each call, so mail that has come in since the last collection is
        // included.
        List<string> Mails() => ((SMailInfoRecv)GameClient.Succeed(Http.ReqMailList)).MailInfo!.ConvertAll(mail => mail.MailId);
    }

    [Fact]
    public void A_new_captain_is_paid_once_for_a_lesson_and_learns_from_a_defeat()
    {
        m_game.Login("pupil");
        GameClient.Succeed(Http.ReqPlayerInfo);
        var coins = Player.GamePoints;
        // The last chapter is reported twice. The repetition has to succeed but must not pay
        // again, which the list of mails below proves.
        foreach (var chapter in (string[])["TGUIDE03", "TGUIDE04", "TGUIDE04"])
            Do("a lesson of the tutorial", done => Http.ReqTutorialChapter(chapter, done));
        Fight("100101", ERESULT_TYPE.Failure);
        // Neither the lessons nor the lost battle may change the coins directly, since the pay
        // waits in the mail.
        Assert.Equal(coins, Player.GamePoints);
        var pay = ((SMailInfoRecv)GameClient.Succeed(Http.ReqMailList)).MailInfo!.FindAll(mail => mail.Message == "MAIL_LESSON");
        // Two mails for three reports, in this order; a second payment for TGUIDE04 would add a
        // third.
        Assert.Equal([("CASH_POINTS", 30u), ("GAME_POINTS", 300u)], pay.ConvertAll(mail => (mail.szArticleType1, mail.ArticleValue1)));
        // Even a lost battle teaches something: at least 1 and at most half of the stage's reward.
        Assert.All(Player.ActiveTeam!.GetList(), unit => Assert.InRange((int)unit.Exp, 1, StageTable.Instance.Find("100101")!.RewardExp / 2));
    }

    [Fact]
    public void Three_units_of_a_grade_learn_more_than_two()
    {
        m_game.Control("seed?key=taught");
        m_game.Login("teacher");
        GameClient.Succeed(Http.ReqPlayerInfo);
        var lesson = StageTable.Instance.Find("100101")!.RewardExp;
        Fight("100101", ERESULT_TYPE.Success);
        // A tenth more for the full team, with the fraction cut off by the cast: a reward of 25
        // gives 27.5 and so 27.
        var learnt = (uint)(lesson * 1.1);
        Assert.All(Player.ActiveTeam!.GetList(), unit => Assert.Equal(learnt, unit.Exp));

        // An empty id clears the third slot in the client only; the request below tells the
        // server, and the next battle is fought by two.
        Player.ActiveTeam!.SetMember(2, "");
        Do("a smaller team", done => Http.ReqTeamMember(Player.ActiveTeam, done));
        Fight("100101", ERESULT_TYPE.Success);
        // The bonus falls away for two units, so the plain reward is added to the earlier sum:
        // with a reward of 25, 27 + 25 = 52.
        Assert.Equal([learnt + (uint)lesson, learnt + (uint)lesson], Player.ActiveTeam!.GetList().ConvertAll(unit => unit.Exp));
    }

    [Fact]
    public void A_grown_account_promotes_studies_builds_ships_and_meets_others()
    {
        m_game.Control("seed?key=middle");
        m_game.Login("veteran");
        GameClient.Succeed(Http.ReqPlayerInfo);
        // Makes sure that the seed gave the grown account which the steps below take for granted.
        Assert.Equal((12u, 30, 80), (Player.Level, Player.CharacterInventory.GetList().Count, Player.Inventory.GetList().Count));

        var ready = Player.CharacterInventory.GetList().Find(unit => unit.RefId == "unit-mistralG1" && unit.Upgrade == 5)!;
        Do("a promotion", done => Http.ReqUnitPromote(ready, done));
        // Promotion keeps the unit's id and changes its RefId, which is why the old object can
        // still find the new state.
        Assert.Equal("unit-mistralG2", Find(ready).RefId);

        var research = ResearchTable.Instance.Find("HULLS")!;
        var started = (SResearchStartRecv)Do("starting a research", done => Http.ReqResearchStart(research.Id, done));
        // The server's answer must be the time per level multiplied by 60: 10 in the table would
        // give 600.
        Assert.Equal((1u, research.TimePerLevel * 60), (started.TargetLevel, started.TimeRequired));
        Do("having it at once", done => Http.ReqResearchEnd(research.Id, done));

        Do("laying down a ship", done => Http.ReqShipBuildStart("SHIP_KITTIWAKE_REFIT", done));
        Do("paying the yard to hurry", done => Http.ReqShipBuildEnd("SHIP_KITTIWAKE_REFIT", done));
        Assert.Equal(2, Player.ShipInventory.GetList().Count);

        GameClient.Succeed(done => Http.ReqPvpMaching(0, 0, done));
        // Held before the next request, whose answer must put somebody else in this place.
        var first = PlayerManager.PvPTeamOpponentPlayer!;
        Assert.All([0, 1, 2], slot => Assert.NotNull(first.ActiveTeam!.GetMember(slot)));
        GameClient.Succeed(done => Http.ReqPvpMaching(0, 1, done));
        Assert.NotEqual(first.Id, PlayerManager.PvPTeamOpponentPlayer!.Id);
        // The search itself is not sent through Do, so the audit is called by hand to show that
        // looking again leaves the books equal.
        AccountAudit.MustAgree(Http, "looking for somebody else");
        Do("a challenge", done => Http.ReqPvpStart(0, StageTable.Instance.Find("300101")!, Player.ActiveTeam!, done));
        var end = (SPvPEndRecv)Do("a victory", done => Http.ReqPvpEnd(0, (byte)ERESULT_TYPE.Win, 60, 2, done));
        Assert.Equal((1u, 30u), (end.PvpInfo!.win, end.PvpInfo.ranking.score));
        var ranks = ((SRankRecv)GameClient.Succeed(done => Http.ReqPvpRank(0, done))).RankerList!;
        Assert.Contains(ranks, ranker => ranker.uid == Player.Id);

        var boss = StageTable.Instance.Find("200101")!;
        Do("a boss hunt", done => Http.ReqDailyModeStart((byte)EDAILY_MODES.BOSS, boss, Player.ActiveTeam!, done));
        Do("its end", done => Http.ReqDailyModeEnd((byte)EDAILY_MODES.BOSS, (byte)ERESULT_TYPE.Success, boss, done));

        var waves = StageTable.Instance.Find("210101")!;
        Do("a survival battle", done => Http.ReqDailyModeStart((byte)EDAILY_MODES.SURVIVAL, waves, Player.ActiveTeam!, done));
        // Moves the clock on between start and end, so that the defeat counts as one after two
        // minutes of survival.
        m_game.Control("later?code=120");
        Do("a defeat after two minutes", done => Http.ReqDailyModeEnd((byte)EDAILY_MODES.SURVIVAL, (byte)ERESULT_TYPE.Failure, waves, done));
        var mails = ((SMailInfoRecv)GameClient.Succeed(Http.ReqMailList)).MailInfo!;
        // The points of a survival battle come by mail, also after a defeat, and two minutes must
        // earn more than 5.
        Assert.Contains(mails, mail => mail is { Message: "MAIL_SURVIVAL", szArticleType1: "SUR_POINTS", ArticleValue1: > 5 });

        var friends = ((SFriendRecv)GameClient.Succeed(done => Http.ReqFriendList(EFRIEND_TYPE.FRIEND, done))).FriendInfo!;
        Assert.Equal(3, friends.Count);
        Do("gifts of friends", done => Http.ReqFriendClaim(friends.ConvertAll(friend => friend.id), done));
        Do("gifts to friends", done => Http.ReqFriendGift(friends.ConvertAll(friend => friend.id), done));
        GameClient.Succeed(done => Http.ReqViewPlayerInfo(friends[0].id, done));
        var stranger = ((SFriendRecv)GameClient.Succeed(done => Http.ReqFriendList(EFRIEND_TYPE.RECOMMENDED, done))).FriendInfo![0];
        GameClient.Succeed(done => Http.ReqFriendAccept(stranger.id, done));
        // The friendship is confirmed from a newly requested list, after the clock has moved on.
        m_game.Control("later?code=60");
        Assert.Contains(((SFriendRecv)GameClient.Succeed(done => Http.ReqFriendList(EFRIEND_TYPE.FRIEND, done))).FriendInfo!, friend => friend.id == stranger.id);
    }

    private IRecv Do(string what, Func<ReceiveCallback, bool> request)
    {
        var result = GameClient.Ask(request);
        // The reason is read by reflection from a field DataRtn of the answer's own type; if the
        // type has no such field, the message ends without a reason.
        Assert.True(result.isSuccess, $"{what} was refused: {result.GetType().GetField("DataRtn")?.GetValue(result)}");
        AccountAudit.MustAgree(Http, what);
        return result;
    }

    /// <summary>
    /// A battle is a start and an end that belong together, and the books are audited after both,
    /// so a fault in the one is not blamed on the other. Time and the other figures are fixed; only
    /// the result varies.
    /// </summary>
    private void Fight(string id, ERESULT_TYPE result)
    {
        var stage = StageTable.Instance.Find(id)!;
        Do("flying to " + id, done => Http.ReqPveStart(stage, Player.ActiveTeam!, [], done));
        Do("the battle of " + id, done => Http.ReqPveEnd(stage, Player.ActiveTeam!, 90, 3, result, done));
    }

    /// <summary>
    /// Goes by id, so a unit object taken before an answer still leads to what the inventory holds
    /// now. The unit must still be owned.
    /// </summary>
    private static Unit Find(Unit unit) => Player.CharacterInventory.Find(unit.Id)!;

    /// <summary>
    /// Returns the first item of that kind. Callers must know that the account owns one, as the
    /// result is null otherwise.
    /// </summary>
    private static OVMod.Instance.Item Owned(string kind) => Player.Inventory.GetList().Find(item => item.RefId == kind)!;

    /// <summary>
    /// Takes the id from a single owned entry and does not compare the amount with the stock, so
    /// the caller must ask for no more than the account has.
    /// </summary>
    private static List<USEITEM_INFO> Use(string kind, uint amount) => [new() { Idx = Owned(kind).Id, ItemRefId = kind, Amount = amount }];

    /// <summary>
    /// Requests the list of products at each call, so the purchase is made with an entry that the
    /// server offers.
    /// </summary>
    private SProduct Product(string id) =>
        new(((SProductListRecv)GameClient.Succeed(Http.ReqProductList)).Info!.Find(product => product.ProductRefId == id));
}
