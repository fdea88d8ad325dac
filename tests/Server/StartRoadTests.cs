/*
 * Walks the requests that a client sends between the login and the lobby and checks that the
 * server answers them, then checks the welcome gift. Each test has its own GameClient, logs in
 * under its own name and asks for the player info first, because PlayerManager.LocalPlayer is used
 * afterwards. The gift goes from the rookie check into the mail and from there into the inventory.
 */
using Common;
using HttpRecvData;
using OVMod.Network;

namespace OVMod.Tests.Server;

public sealed class StartRoadTests : IDisposable
{
    private readonly GameClient m_game = new();

    public void Dispose() => m_game.Dispose();

    /// <summary>In the order of a real start. After a refusal of any of these requests, the player would wait for ever.</summary>
    [Fact]
    public void Everything_between_the_start_and_the_lobby_is_answered()
    {
        m_game.Login("captain");
        var http = m_game.Http;
        GameClient.Succeed(http.ReqPlayerInfo);
        var player = PlayerManager.LocalPlayer!;
        Assert.NotEmpty(player.Name);
        if (Configure.IsRegistered)
            Assert.All([0, 1, 2], slot => Assert.NotNull(player.ActiveTeam?.GetMember(slot)));

        Assert.IsType<SContactRecv>(GameClient.Succeed(done => http.ReqContactReward(0, 0, done)));
        // Sent one by one, each after the answer to the one before.
        Func<ReceiveCallback, bool>[] road =
        [
            http.ReqAchieveList, http.ReqResearchList, http.ReqDailyModeInfo, http.ReqTutorialList, http.ReqDecalCollection,
            http.ReqScrollNotice, http.ReqRookieCheck, http.ReqProductList, http.ReqRecvWatchadList, http.ReqAttend, http.ReqMailList,
            http.ReqPvERecord,
        ];
        foreach (var request in road)
            GameClient.Succeed(request);
        // Filled on the client by the answer to ReqScrollNotice.
        Assert.NotEmpty(Configure.Instance.ScrollNotices);
    }

    [Fact]
    public void Gifts_come_by_mail_and_can_be_taken_once()
    {
        m_game.Login("rookie");
        var http = m_game.Http;
        GameClient.Succeed(http.ReqPlayerInfo);
        if (!Configure.IsRegistered)
            return;

        // Asked twice on purpose: the second check must not send a second mail.
        GameClient.Succeed(http.ReqRookieCheck);
        GameClient.Succeed(http.ReqRookieCheck);
        var mail = Assert.Single(((SMailInfoRecv)GameClient.Succeed(http.ReqMailList)).MailInfo!);
        var owned = PlayerManager.LocalPlayer!.Inventory;
        var before = owned.CountWithRef(mail.szArticleType1);
        // Deleting a mail is what takes its gift, so a repeated delete must fail.
        GameClient.Succeed(done => http.ReqMailDelete([mail.MailId], done));
        Assert.Equal(before + mail.ArticleValue1, owned.CountWithRef(mail.szArticleType1));
        Assert.False(GameClient.Ask(done => http.ReqMailDelete([mail.MailId], done)).isSuccess);
    }
}
