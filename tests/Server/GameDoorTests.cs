/*
 * Talks to a running server through the shared fixture, mostly as raw bytes, and checks result
 * codes, lengths and single fields of the answers. A test signs in under a name of its own, builds
 * a request from the player's Head, sends it with Ask and reads the code with Code. The server,
 * its accounts and its clock are shared by the tests of the class, so a shift of the clock or a
 * broken state outlasts the test that made it. Where Ask gets a further text, that is the
 * request's key, by which the server recognises a repetition.
 */
using OVMod.Network;
using OVMod.Server.Doors;
using PacketDataDef;
using PacketDef;

namespace OVMod.Tests.Server;

public sealed class GameDoorTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    /// <summary>
    /// Expected for an expired token and for a head with another player's Idx. A renewal that is
    /// turned down brings 1101 instead.
    /// </summary>
    private const int Refused = 1102;

    [Fact]
    public async Task An_account_is_made_once_and_outlives_the_server()
    {
        var first = await fixture.Login("first");
        await fixture.Restart();
        var again = await fixture.Login("first");
        // The code is 1 where the login made the account and 0 where it found one, so the pair
        // shows that the restart did not lose it.
        Assert.Equal((1, 0), (first.Code, again.Code));
        Assert.Equal(first.Idx, again.Idx);
        // The head of the first login is used on purpose: it must still be good after the restart
        // and a second login.
        Assert.Equal(0, Code(await fixture.Ask("POST", "decal", first.Head.Done)));

        var wrong = await fixture.Ask("POST", "session", new HandBytes().Text("first", 101).Text("guess", 101).U8(0).Done);
        Assert.Equal(1100, Code(wrong));
        Assert.StartsWith("20", System.Text.Encoding.ASCII.GetString(wrong!, 49, 33));
    }

    [Fact]
    public async Task A_new_player_can_enter_the_lobby()
    {
        var player = await fixture.Login("new");
        var reader = new CPacketReader(await fixture.Ask("POST", "player", player.Head.Done));
        var info = reader.Read<ANS_PLAYERINFO>();
        Assert.Empty(info.szName); // the player chooses it at the first start
        Assert.Equal((1, 5), (info.RealmInfoNum, info.TicketInfoNum));
        // The lists follow the record without any marks between them, so they must be read in this
        // order and with the record's counts; one wrong count would shift all that comes after it.
        reader.ReadList<REALM_INFO>(info.RealmInfoNum);
        reader.ReadList<TICKET_INFO>(info.TicketInfoNum);
        reader.ReadList<POINT_INFO>(info.PointInfoNum);
        var items = reader.ReadList<ITEM_INFO>(info.ItemInfoNum);
        var team = Assert.Single(reader.ReadList<TEAM_INFO>(info.TeamInfoNum));
        Assert.Single(reader.ReadList<BATTLESHIP_INFO>(info.BattleShipInfoNum));
        var units = reader.Read_UNIT_INFO(info.UnitInfoNum);
        Assert.Equal([team.UnitId_Dock1, team.UnitId_Dock2, team.UnitId_Dock3], units.Select(u => u.UnitInfo.Idx));
        Assert.All(units, u => Assert.Contains(u.EquipInfo![0].EquipId, items.Select(i => i.Idx)));
        // Nothing missing and nothing left over proves that the counts and the record sizes fit
        // the answer to the byte.
        Assert.Equal((false, 0), (reader.IsShort, reader.Left));

        (string Path, int Head)[] lists =
        [
            ("achieve", 8), ("research", 4), ("dailymode", 8), ("tutorial", 4), ("decal", 4), ("notice", 4),
            ("productlist", 4), ("watchad/list", 4), ("mail", 4), ("pverecode", 69),
        ];
        // Head is the length of the answer's first record. Code looks at the last two bytes, so
        // the lists behind the record are cut off first: for "achieve" it reads bytes 6 and 7.
        foreach (var (path, head) in lists)
            Assert.Equal(0, Code((await fixture.Ask("POST", path, player.Head.Done))![..head]));
    }

    [Fact]
    public async Task An_expired_token_is_good_for_a_new_one_only()
    {
        var player = await fixture.Login("late");
        fixture.Server.Store.Work(() => fixture.Server.Accounts.ExpireAll());
        var refused = await fixture.Ask("POST", "player", player.Head.Done);
        // Even a refusal has the full length of the first record, with the code at its end.
        Assert.Equal((470, Refused), (refused!.Length, Code(refused)));

        var renewed = await fixture.Ask("PUT", "session", player.Head.Done, "renewal-1");
        Assert.Equal((47, 0), (renewed!.Length, Code(renewed)));
        // The same key brings the same answer again, although the token in the head has been
        // replaced by then. With a new key, the old token is worth nothing.
        Assert.Equal(renewed, await fixture.Ask("PUT", "session", player.Head.Done, "renewal-1"));
        Assert.Equal(1101, Code(await fixture.Ask("PUT", "session", player.Head.Done, "renewal-2")));
        var token = System.Text.Encoding.ASCII.GetString(renewed, 8, 36);
        Assert.Equal(0, Code(await fixture.Ask("POST", "decal", (player with { Token = token }).Head.Done)));

        Assert.Equal(0, Code(await fixture.Ask("DELETE", "session", (player with { Token = token }).Head.Done)));
        Assert.Equal(1101, Code(await fixture.Ask("PUT", "session", player.Head.Done)));
        var stranger = player with { Idx = player.Idx + 1 };
        Assert.Equal(Refused, Code(await fixture.Ask("POST", "decal", stranger.Head.Done)));
    }

    /// <summary>
    /// Browsers add Origin to requests across sites, and Host carries the name under which the
    /// server was addressed. Either header alone must be enough for a 403, for GET as for POST.
    /// </summary>
    [Theory]
    [InlineData("Origin", "http://page.example")]
    [InlineData("Host", "page.example")]
    public async Task A_web_page_is_turned_away(string header, string value)
    {
        using var client = new HttpClient { DefaultRequestHeaders = { { header, value } } };
        Assert.Equal(System.Net.HttpStatusCode.Forbidden, (await client.GetAsync(fixture.Server.Address + "/config/aos/1")).StatusCode);
        Assert.Equal(System.Net.HttpStatusCode.Forbidden, (await client.PostAsync(fixture.Server.Address + "/v1/session", null)).StatusCode);
    }

    [Fact]
    public async Task A_purchase_whose_answer_is_lost_is_booked_once_whatever_the_clock_does_meanwhile()
    {
        var player = await fixture.Login("buyer");
        var body = player.Head.U8(1).Done;
        // The answer is dropped but the purchase is booked, so the client cannot know and has to
        // repeat it with the same key.
        fixture.Server.Faults.Add("playerinvensize", new Fault(FaultKind.Drop, 0));
        Assert.Null(await fixture.Ask("POST", "playerinvensize", body, "purchase-1"));
        await fixture.Restart();
        var first = await fixture.Ask("POST", "playerinvensize", body, "purchase-1");
        fixture.Server.Clock.Shift = TimeSpan.FromDays(3);
        // The new login changes the head and so the body. The repetition must therefore be
        // recognised by its key, and the sixty other requests must not push its answer out.
        player = await fixture.Login("buyer");
        body = player.Head.U8(1).Done;
        for (var other = 0; other < 60; other++)
            await fixture.Ask("POST", "contact", player.Head.U32(0).U8(0).Done, $"contact-{other}");
        var second = await fixture.Ask("POST", "playerinvensize", body, "purchase-1");
        Assert.Equal(first, second);
        var next = await fixture.Ask("POST", "playerinvensize", body, "purchase-2");
        // The size starts at 150, and both purchases add the same. If the first answer says 160,
        // the next must say 170; more would mean that a repetition was booked too.
        Assert.Equal(Size(first!) + (Size(first!) - 150), Size(next!));

        static uint Size(byte[] answer) => BitConverter.ToUInt32(answer, 1);
    }

    [Fact]
    public async Task A_refused_request_changes_nothing()
    {
        var player = await fixture.Login("poor");
        byte[] answer;
        var bought = 0;
        // Buys until the server refuses. The refusal stays in answer, and its length is checked
        // below.
        while (Code(answer = (await fixture.Ask("POST", "playerinvensize", player.Head.U8(0).Done))!) == 0)
            bought++;
        var before = await fixture.Ask("POST", "player", player.Head.Done);
        await fixture.Ask("POST", "playerinvensize", player.Head.U8(0).Done);
        Assert.True(bought > 0);
        Assert.Equal(9, answer.Length);
        Assert.Equal(before, await fixture.Ask("POST", "player", player.Head.Done));
    }

    [Fact]
    public async Task A_fault_of_the_server_is_not_called_a_refusal()
    {
        var player = await fixture.Login("unlucky");
        await fixture.Ask("POST", "playerinvensize", player.Head.U8(1).Done);
        // A lone question mark is no JSON, so the server fails at reading this player's state.
        // That must give 102 and not a code that blames the request.
        fixture.Server.Store.Run("UPDATE state SET json = '?' WHERE owner = $1", (long)player.Idx);
        Assert.Equal(102, Code(await fixture.Ask("POST", "playerinvensize", player.Head.U8(1).Done)));
        fixture.Server.Store.Run("DELETE FROM state WHERE owner = $1", (long)player.Idx); // the next start reads all states
    }

    [Fact]
    public async Task Play_time_never_grows_faster_than_the_clock()
    {
        var player = await fixture.Login("cheat");
        await fixture.Ask("POST", "contact", player.Head.U32(0).U8(0).Done);
        var answer = await fixture.Ask("POST", "contact", player.Head.U32(100_000).U8(0).Done);
        Assert.InRange(BitConverter.ToUInt32(answer!, 4), 0u, 60u);
        // Adds to the shift instead of setting it, as another test may have moved the shared
        // clock. Ten seconds more move the allowed range from 0 to 60 up to 10 to 70.
        fixture.Server.Clock.Shift += TimeSpan.FromSeconds(10);
        answer = await fixture.Ask("POST", "contact", player.Head.U32(10).U8(0).Done);
        Assert.InRange(BitConverter.ToUInt32(answer!, 4), 10u, 70u);
    }

    /// <summary>The result code, which is the last field of every answer's first record.</summary>
    private static int Code(byte[]? head) => BitConverter.ToUInt16(head!, head!.Length - 2);
}
