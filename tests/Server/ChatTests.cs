/*
 * Talks to the server's real-time port through HandClient, message by message, without the game's
 * own chat code. A test logs captains in through the fixture, enters them into rooms with Enter or
 * EnterChannel, and compares what Say sends with what Hear returns on each link. Codes are read
 * with BitConverter straight from the bytes of an answer, so these tests also pin down where the
 * fields lie.
 */
using Common;
using HttpRecvData;
using OVMod.Engine;

namespace OVMod.Tests.Server;

/// <summary>
/// One server serves all tests of the class, so each uses login names and rooms of its own; a
/// shared room would mix strangers' lines into what Hear returns.
/// </summary>
public sealed class ChatTests(ServerFixture fixture) : IClassFixture<ServerFixture>
{
    private int Port => fixture.Server.RealTime.Port;

    [Fact]
    public async Task Lines_go_to_the_room_and_whispers_to_one_player()
    {
        var (ann, bob, eve) = (await fixture.Login("ann"), await fixture.Login("bob"), await fixture.Login("eve"));
        const string bobName = "Bobby";
        // Whispers are addressed by the captain's name, not the login, so the names must be set
        // before anyone speaks.
        foreach (var (who, call) in new[] { (ann, "Annie"), (bob, bobName), (eve, "Evelyn") })
            fixture.Server.Store.Work(() => fixture.Server.Accounts.Rename(who.Idx, call));
        using var a = new HandClient(Port);
        using var b = new HandClient(Port);
        using var e = new HandClient(Port);
        a.Enter(ann, 5);
        b.Enter(bob, 5);
        e.Enter(eve, 6);

        a.Say("안녕 [ff0000]red");
        var (name, text, code) = b.Hear();
        Assert.NotEqual("forged", name);
        Assert.Equal(("안녕 [ff0000]red", 0), (text, code));
        // The sender gets the line back with code 1, where others get 0. The echo of a whisper
        // carries the name of its receiver instead of the sender's.
        Assert.Equal((name, text, 1), a.Hear());

        a.Say("psst", bobName);
        Assert.Equal((name, "psst", 0), b.Hear());
        Assert.Equal((bobName, "psst", 1), a.Hear());
        a.Say("anyone?", "nobody");
        Assert.Equal(1301, a.Hear().Code);

        e.Say("alone");
        // The first thing Eve hears is her own line, which shows that nothing said in room 5 has
        // reached room 6. Hear takes a message off the link, so it is called once and its result
        // used twice.
        Assert.Equal(("alone", 1), (e.Hear() is var heard ? heard.Text : "", heard.Code));
        e.Send(new HandBytes().U16(7).U32(1000));
        Assert.Equal(1300, BitConverter.ToUInt16(e.Wait(8), 6));
    }

    /// <summary>
    /// The answer is a regular expression of which one alternative is enough; null means that the
    /// radio must keep silent.
    /// </summary>
    [Theory]
    [InlineData("Hello?", "computer|Autopilot")]
    [InlineData("안녕하세요", "컴퓨터|자동")]
    [InlineData("how do I beat this boss", "red rings")]
    [InlineData("are you a human?", "computer")]
    [InlineData("I miss my grandmother", null)]
    public void The_radio_answers_greetings_and_questions_about_the_game_and_says_who_speaks(string line, string? answer)
    {
        var heard = OVMod.Server.RealTime.Radio.AnswerTo(line, "Annie");
        if (answer is null)
            Assert.Null(heard);
        else
            Assert.Matches(answer, heard);
    }

    [Fact]
    public async Task Who_greets_an_empty_room_is_answered_by_one_of_the_captains()
    {
        var ann = await fixture.Login("lonely");
        fixture.Server.Store.Work(() => fixture.Server.Accounts.Rename(ann.Idx, "Lonely"));
        using var client = new HandClient(Port);
        client.Enter(ann, 40);
        client.Say("hello");
        Assert.Equal("hello", client.Hear().Text);
        // The first message was the echo of the captain's own line; this second one is the reply,
        // with code 0 like any line from somebody else.
        var (name, text, code) = client.Hear();
        Assert.NotEqual("Lonely", name);
        Assert.Contains("Lonely", text);
        Assert.Equal(0, code);
    }

    [Fact]
    public async Task Newcomers_join_others_and_two_windows_of_one_captain_leave_each_other_in_peace()
    {
        var (left, right, guest) = (await fixture.Login("twin"), await fixture.Login("twin"), await fixture.Login("guest"));
        fixture.Server.Store.Work(() => fixture.Server.Accounts.Rename(left.Idx, "Twin") && fixture.Server.Accounts.Rename(guest.Idx, "Guest"));
        using var a = new HandClient(Port);
        using var b = new HandClient(Port);
        using var c = new HandClient(Port);
        a.Enter(left, 21);
        b.Enter(right, 21);
        // The guest asks for 700 but is put into 21, where the others are. Only after Enter has
        // chosen 700 does a new link lead there.
        Assert.Equal(21, c.EnterChannel(guest, 700));

        // Both logins belong to one captain. Ending the right one must leave the left one's
        // requests working, and both chat links must still hear the guest.
        await fixture.Ask("DELETE", "session", right.Head.Done);
        Assert.Equal(0, BitConverter.ToUInt16((await fixture.Ask("POST", "decal", left.Head.Done))!, 2));
        c.Say("Anybody?");
        Assert.Equal(["Anybody?", "Anybody?"], [a.Hear().Text, b.Hear().Text]);

        // Who has chosen a room is there again on his next link.
        c.Enter(guest, 700);
        using var battle = new HandClient(Port);
        Assert.Equal(700, battle.EnterChannel(guest, 700));
    }

    [Fact]
    public void Who_lets_three_heartbeats_go_by_is_dropped()
    {
        // Port 0 lets the system pick a free one, and a door of its own keeps the short heartbeat
        // away from the other tests.
        using var door = new OVMod.Server.RealTime.TcpDoor(fixture.Server, 0) { Heartbeat = TimeSpan.FromMilliseconds(50) };
        using var client = new HandClient(door.Port);
        door.Start();
        var beats = 0;
        Assert.ThrowsAny<IOException>(() =>
        {
            // Heartbeats are messages of two bytes, and none is answered here. If the server never
            // hung up, the tenth would end the loop without an exception and the test would fail.
            while (client.Wait(0).Length == 2 && ++beats < 10)
            { }
        });
        // Unread messages are lost with the connection.
        Assert.InRange(beats, 0, 3);
    }

    [Fact]
    public async Task Nobody_enters_with_a_wrong_or_expired_token()
    {
        var player = await fixture.Login("thief");
        using var client = new HandClient(Port);
        client.Send(new HandBytes().U16(2).U64(player.Idx).Text("guess", 37).Text("", 51));
        Assert.Equal(1101, BitConverter.ToUInt16(client.Wait(3), 2));

        // The token sent next is the right one, so its age alone causes 1102 instead of 1101. It
        // goes over the same link, which the first refusal must therefore have left open.
        fixture.Server.Store.Work(() => fixture.Server.Accounts.ExpireAll());
        client.Send(new HandBytes().U16(2).U64(player.Idx).Text(player.Token, 37).Text("", 51));
        Assert.Equal(1102, BitConverter.ToUInt16(client.Wait(3), 2));
    }

    [Fact]
    public async Task Lines_are_bounded_in_length_words_and_rate()
    {
        var player = await fixture.Login("talker");
        fixture.Server.Store.Work(() => fixture.Server.Accounts.Rename(player.Idx, "Talker"));
        using var client = new HandClient(Port);
        client.Enter(player, 7);

        client.Say(new string('a', 5000));
        client.Say("Well, damn.");
        for (var i = 0; i < 100; i++)
            client.Say("again");
        // Without this pause "last" could be refused as well, and the loop below would wait for a
        // line that never comes.
        await Task.Delay(2000); // until the player may write one more
        client.Say("last");

        // What is refused is passed over without an answer.
        var heard = new List<string>();
        while (heard.LastOrDefault() != "last")
            heard.Add(client.Hear().Text);
        // The count includes "last", so 10 to 50 of the hundred repeated lines must have passed.
        // The overlong line and the one with the bad word must be missing.
        Assert.InRange(heard.Count, 11, 51);
        Assert.Equal(["again", "last"], heard.Distinct());
    }
}
