using Common;
using OVMod.Data;
using OVMod.Network;
using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;
using OVMod.Server.Api.Stores;
using PacketDataDef;
using PacketDef;

namespace OVMod.Tests.Server;

/// <summary>Tests that nothing earned is lost when a day ends or when there is no room for it.</summary>
public sealed class DayTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    private const byte Daily = (byte)EACHIEVEMENT_TYPE.ACH_TYPE_DAILY;

    private ulong m_user;

    [Fact]
    public async Task Missions_that_were_not_collected_in_time_come_by_mail_once()
    {
        await Login("late");
        // Midnight passes while the game still counts: the last mission of the day is fulfilled in a battle that lasts into the next one.
        var (first, last) = (Orders(Daily)[0].RefId, Orders(Daily)[1].RefId);
        Report(first, uint.MaxValue);
        Report("W_WIN", uint.MaxValue);
        Pass(TimeSpan.FromDays(7));
        // The game may ask for its mails before the new missions, and finds the pay there.
        fixture.Ask<ANS_MAILLIST>(m_user, MailRequests.List, new REQ_MAILLIST());
        Assert.Equal(2, Mails("MAIL_MISSION").Count);
        Report(last, Row(last).Point);
        Report(first, uint.MaxValue);
        Pass(TimeSpan.FromDays(1));
        Orders(Daily);

        var paid = new List<string> { first, "W_WIN", last };
        // The one reported again belongs to the new week's missions only if it was assigned again.
        Assert.Equal(paid.Select(id => (Row(id).RewardType, (uint)Row(id).RewardValue)).Order(), Mails("MAIL_MISSION").Take(3).Order());

        // Their experience comes with them, in an answer that can tell the game of a new level.
        var before = fixture.State((Profile profile) => profile.Exp, m_user);
        var mails = fixture.State((Mailbox box) => box.Mails.Concat(box.Gifts).Where(mail => mail.Message == "MAIL_MISSION").Select(mail => (object)new MAILID_INFO { MailId = mail.MailId }).ToList(), m_user);
        var taken = fixture.Ask<ANS_MAILDELETE>(m_user, MailRequests.Take, [new REQ_MAILDELETE { MailDeleteInfoNum = (ushort)mails.Count }, .. mails]);
        Assert.InRange(taken!.Value.Exp, before + 30, before + 40);
    }

    [Fact]
    public async Task New_missions_replace_only_what_is_not_fulfilled_and_cost_nothing_when_they_bring_nothing()
    {
        await Login("picky");
        for (var round = 0; round < 20; round++)
        {
            var before = Orders(Daily);
            if (round == 0)
                Report(before[0].RefId, uint.MaxValue);
            Assert.NotNull(Replace());
            var after = Orders(Daily);
            Assert.Equal(6, after.Select(order => order.RefId).Distinct().Count());
            Assert.Contains(after, order => order.Status == (byte)EACHIEVEMENT_STATUS.Completion);
            // One of six stays. For the others those come first that were not there.
            Assert.Equal(Math.Min(5, AchievementTable.Instance.GetListByCategory("DAILY", 0).Count - 6), after.Count(order => !before.Exists(old => old.RefId == order.RefId)));
        }

        foreach (var order in Orders(Daily))
            Report(order.RefId, uint.MaxValue);
        var crystals = Crystals();
        Assert.Null(Replace());
        Assert.Equal(crystals, Crystals());

        foreach (var order in Orders(Daily))
            Assert.NotNull(fixture.Ask<ANS_ACHIEVEREWARD>(m_user, AchievementRequests.Claim, new REQ_ACHIEVEREWARD { RefId = order.RefId }));
        Assert.NotNull(Replace());
        Assert.Equal(4, Orders(Daily).Count); // the day has ten rewards
        foreach (var order in Orders(Daily))
            Report(order.RefId, uint.MaxValue);
        Assert.Null(Replace());
    }

    [Fact]
    public async Task A_full_bag_neither_loses_a_prize_nor_makes_the_wheel_pay()
    {
        await Login("hoarder");
        fixture.State((Bag bag) => bag.Items.AddRange(Enumerable.Range(0, 70).Select(i => new ITEM_INFO { Idx = $"x{i}", ItemRefId = "WP_THUNDER_1", Amount = 1 })), m_user);
        fixture.State((Wallet wallet) => wallet.Points[EPOINT_TYPE.CASH_POINTS] = 6000, m_user);
        for (var turn = 0; turn < 300; turn++)
            Assert.NotNull(fixture.Ask<ANS_RECVWATCHADREWARD>(m_user, AdRequests.Reward, new REQ_RECVWATCHADREWARD { Type = (byte)EWATCHAD_TYPE.WATCHAD_TYPE_ROULETTE2, bCash = 1 }));
        Assert.NotEmpty(Mails("MAIL_NO_ROOM"));
        Assert.InRange(Crystals(), 0u, 5000u);

        // What the player chooses is refused, and then it costs nothing.
        var before = Crystals();
        Assert.Null(fixture.Ask<ANS_PRODUCTPURCHASE>(m_user, StoreRequests.Purchase, new REQ_PRODUCTPURCHASE { ProductRefId = "LENSES_3" }));
        Assert.Equal(before, Crystals());
    }

    [Fact]
    public async Task Supplies_that_were_due_at_midnight_come_by_mail()
    {
        await Login("sleeper");
        Contact(0);
        Pass(TimeSpan.FromMinutes(10));
        Contact(600);
        Pass(TimeSpan.FromDays(1));
        Assert.Equal((0u, 0u), Contact(0));
        Assert.Single(Mails("MAIL_SUPPLIES"));
    }

    private async Task Login(string name)
    {
        fixture.Server.Seed = "middle";
        m_user = (await fixture.Login(name)).Idx;
        // A Monday morning, so that no week ends by chance.
        var now = fixture.Server.Clock.Now;
        Pass(now.Date.AddDays(8 - (int)now.DayOfWeek).AddHours(8) - now);
    }

    private void Pass(TimeSpan time) => fixture.Server.Clock.Shift += time;

    private static Achievement Row(string id) => AchievementTable.Instance.Find(id)!;

    private uint Crystals() => fixture.State((Wallet wallet) => wallet[EPOINT_TYPE.CASH_POINTS] + wallet[EPOINT_TYPE.EVENT_POINTS], m_user);

    private List<ACHIEVE_INFO> Orders(byte type)
    {
        fixture.Ask<ANS_ACHIEVELIST>(m_user, AchievementRequests.List, new REQ_ACHIEVELIST());
        return fixture.State((AchievementState state) => state.All.FindAll(order => order.Type == type), m_user);
    }

    private void Report(string id, uint point) =>
        fixture.Ask<ANS_ACHIEVEUPDATE>(m_user, AchievementRequests.Report, new REQ_ACHIEVEUPDATE { AchieveInfoNum = 1 }, new ACHIEVE_INFO { RefId = id, Point = point });

    private ANS_ACHIEVERESET? Replace() => fixture.Ask<ANS_ACHIEVERESET>(m_user, AchievementRequests.Reset, new REQ_ACHIEVERESET { Type = Daily, bCash = 1 });

    private (uint, uint) Contact(uint seconds) =>
        fixture.Ask<ANS_CONTACT>(m_user, PlayerRequests.Contact, new REQ_CONTACT { PlayTime = seconds }) is { } answer ? (answer.Count, answer.PlayTime) : default;

    private List<(string, uint)> Mails(string text) => fixture.State((Mailbox box) => box.Mails.Concat(box.Gifts).Where(mail => mail.Message == text)
        .SelectMany(mail => new[] { (mail.szArticleType1, mail.ArticleValue1), (mail.szArticleType2, mail.ArticleValue2), (mail.szArticleType3, mail.ArticleValue3) })
        .Where(thing => !string.IsNullOrEmpty(thing.Item1)).ToList(), m_user);
}
