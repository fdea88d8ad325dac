/*
 * Drives the matchmaker and battle rooms through real connections and checks the raw messages each
 * player receives. A test builds up in stages: peers search, time passes until they are matched,
 * they enter a room, units are fixed, loading ends and the battle starts in state 3. Messages
 * begin with a two-byte number, so their fields are read from offset 2 on. Reading a peer's
 * messages also uses them up, so every assertion covers only what has come since the last read.
 * One server serves the whole class, which is why each test has to leave the matchmaker empty.
 */
using System.Text;
using OVMod.Network;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Social;
using OVMod.Server.RealTime.Battles;
using OVMod.Server.Requests;
using PacketDataDef;
using static System.BitConverter;

namespace OVMod.Tests.Server;

/// <summary>Tests matching and battle rooms on the wire. The server's clock moves only when a test moves it.</summary>
public sealed class RoomTests(ServerFixture fixture) : IClassFixture<ServerFixture>, IDisposable
{
    /// <summary>
    /// Holds every connection a test opens, including those it has already dropped, so a peer may
    /// be disposed twice.
    /// </summary>
    private readonly List<LivePeer> m_peers = [];

    private Matchmaker Matchmaker => fixture.Server.RealTime.Matchmaker;

    /// <summary>Closes all connections, even after a failure.</summary>
    public void Dispose()
    {
        m_peers.ForEach(peer => peer.Dispose());
        // The server notices closed connections in its own time, so the clock is stepped again and
        // again until nobody is left. Each step is long enough for kept seats to expire. A
        // leftover player could otherwise be matched with one from the next test.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            Pass(BattleRoom.KeepSeconds);
            return Matchmaker.Busy == 0;
        }, 20_000));
    }

    private void Pass(float seconds) => Matchmaker.Step(seconds);

    /// <summary>
    /// The peer goes into the list before it searches, so that it is closed even if the search
    /// fails.
    /// </summary>
    private LivePeer Searching(int type)
    {
        Pass(0);
        fixture.Server.Seed = "middle";
        m_peers.Add(new LivePeer(fixture.Server.Address, fixture.Server.RealTime.Port));
        m_peers[^1].Search(type);
        return m_peers[^1];
    }

    /// <summary>
    /// Opens another session for the captain's account, so two connections stand for one player
    /// with the same Idx.
    /// </summary>
    private LivePeer SecondWindowOf(LivePeer captain)
    {
        m_peers.Add(new LivePeer(captain, fixture.Server.Store.Work(() => fixture.Server.Accounts.OpenSession(captain.Idx))));
        return m_peers[^1];
    }

    /// <summary>Lets players meet in a room, where they choose their units next.</summary>
    private LivePeer[] Room(int type, int players)
    {
        LivePeer[] peers = [.. Enumerable.Range(0, players).Select(_ => Searching(type))];
        // Full rooms are matched without waiting, but a room short of players is filled only once
        // the waiting time is over. The extra 0.1 seconds step past that limit.
        Pass(Matchmaker.WaitSeconds + 0.1f);
        Array.ForEach(peers, peer => peer.AwaitMatch());
        Assert.All(peers, peer => Assert.True(peer.Enter()));
        // Only the last peer's messages are used up here. The others still hold what they heard on
        // entering, so tests that read them look at the last state and not at the only one.
        peers[^1].Heard();
        return peers;
    }

    private LivePeer[] Battle(int type, int players)
    {
        var peers = Room(type, players);
        // Nobody picks a unit, so it is the end of the choosing time that launches the room. Only
        // then can the peers report that they have loaded.
        Pass(BattleRoom.ReadySeconds + 0.1f);
        Array.ForEach(peers, peer => peer.Loaded());
        Pass(BattleRoom.LoadSeconds);
        // State 3 must be the only state still unread, which also shows that the start is
        // announced once to each peer.
        Assert.All(peers, peer => Assert.Equal([3], peer.Heard().States()));
        return peers;
    }

    /// <summary>Breaks a connection and waits until the server has noticed.</summary>
    private void Drop(LivePeer peer)
    {
        // The count is taken before the connection breaks. Taken afterwards, it might already be
        // the lower one, and the wait would run into its limit.
        var before = Matchmaker.Busy;
        peer.Dispose();
        Assert.True(SpinWait.SpinUntil(() => Matchmaker.Busy < before, 20_000));
    }

    [Fact]
    public void Friends_who_search_together_share_a_team_and_a_stranger_faces_them()
    {
        LivePeer[] peers = [Searching(LivePeer.Team), Searching(LivePeer.Team), Searching(LivePeer.Team)];
        // The bond is stored only with the second player and names the first, so one side of the
        // friendship is enough to bring them together.
        fixture.State((FriendState friends) => friends.Bonds[peers[0].Idx] = new() { Type = Common.EFRIEND_TYPE.FRIEND }, peers[1].Idx);
        Pass(Matchmaker.WaitSeconds + 0.1f);
        Array.ForEach(peers, peer => peer.AwaitMatch());

        Assert.All(peers, peer => Assert.True(peer.Enter()));
        Assert.Equal([0, 0, 1], peers.Select(peer => peer.Side));
    }

    [Fact]
    public void Two_players_are_matched_at_once_and_led_through_every_state()
    {
        // No waiting time passes after the second search, so the match must come from the search
        // itself.
        var (ann, bob) = (Searching(LivePeer.Duel), Searching(LivePeer.Duel));
        ann.AwaitMatch();
        bob.AwaitMatch();
        Assert.True(ann.Enter());
        Assert.Equal([0], ann.Heard().States());
        Assert.True(bob.Enter());
        // Whoever enters later learns from message 26 who is already there, while those inside
        // learn of the newcomer from message 18. State 1 follows once both are in.
        Assert.Equal(ann.Idx, ToUInt64(bob.Heard().Of(26).Single(), 2));
        var heard = ann.Heard();
        Assert.Equal(bob.Idx, ToUInt64(heard.Of(18).Single(), 2));
        Assert.Equal([1], heard.States());
        Assert.Equal((0, 1), (ann.Side, bob.Side));

        // Nobody has chosen a unit, so both get their first one. The start is announced once, however long the loading takes.
        Pass(BattleRoom.ReadySeconds + 0.1f);
        heard = ann.Heard();
        Assert.Equal([ann.Idx, bob.Idx], heard.Data(1).Select(data => data.From).Distinct().Order());
        Assert.Equal([2], heard.States());
        ann.Loaded();
        // Bob is still loading, so this time must neither start the battle nor announce anything
        // again.
        Pass(20);
        Assert.Empty(ann.Heard());
        bob.Loaded();
        Pass(10.5f);
        heard = ann.Heard();
        Assert.Equal([3], heard.States());
        Assert.Equal((3, 290u), (ToUInt16(heard.Of(25).Single(), 2), ToUInt32(heard.Of(25)[0], 4)));

        List<byte[]> told = [];
        for (var death = 1; death <= 5; death++)
        {
            // Each death is reported twice. The first report is answered with 0 and the second
            // with 101, and it must count only once. In the third round Ann's record reads 3, 0, 0
            // and Bob's 0, 3, 0. Bob has to revive before his next death can count.
            bob.ReportDeath(ann.Idx);
            bob.ReportDeath(ann.Idx);
            bob.Tell(LivePeer.Die, LivePeer.Deed());
            bob.Tell(LivePeer.Revival, LivePeer.Deed());
            told = bob.Heard();
            Assert.Equal([0, 101], told.Of(29).Select(answer => (int)ToUInt16(answer, 2)));
            heard = ann.Heard();
            Assert.Equal(new HandBytes().U16(27).U16(0).U16(death).U16(5).Done, heard.Of(27).Single());
            Assert.Contains(new HandBytes().U16(30).U64(ann.Idx).U16(death).U16(0).U16(0).Done, heard);
            Assert.Contains(new HandBytes().U16(30).U64(bob.Idx).U16(0).U16(death).U16(0).Done, heard);
            if (death < 5)
                Pass(1);
        }

        // The server's timer may have ended the battle just after the last death.
        Pass(0.1f);
        heard = [.. told, .. bob.Heard()];
        Assert.Equal([4], heard.States());
        Assert.Equal(0, heard.Winner());
        Pass(BattleRoom.ResultSeconds + 1);
        Assert.Equal([5], bob.Heard().States());
    }

    [Fact]
    public void A_unit_is_what_the_server_has_and_not_what_its_owner_says()
    {
        var peers = Room(LivePeer.Duel, 2);
        var owned = fixture.State((OVMod.Server.Api.Player.Barracks barracks) => barracks.Units[^1].UnitInfo, peers[0].Idx);
        // The first pick names a unit the player does not own and must not reach the opponent. The
        // second names an owned unit but lies about its type and level. Single below proves that
        // one pick got through, and its values must be those the server has stored.
        foreach (var id in (string[])["4711", owned.Idx])
            peers[0].Tell(1, 0, new HandBytes().Raw(CPacket.PacketToBytes(new UNIT_INFO { Idx = id, UnitRefId = "unit-lynxG6", Lev = 60 })));
        peers[0].Heard();
        var pick = CPacket.BytesToStruct<UNIT_INFO>(peers[1].Heard().Data(1).Single().Record);
        Assert.Equal((owned.Idx, owned.UnitRefId, owned.Lev), (pick.Idx, pick.UnitRefId, pick.Lev));
    }

    [Fact]
    public void Only_sound_records_go_on_and_under_the_name_of_who_sent_them()
    {
        var peers = Battle(LivePeer.Duel, 2);
        var (liar, other) = (peers[0], peers[1]);
        (int Type, HandBytes Record)[] unsound =
        [
            (LivePeer.Move, LivePeer.MoveTo(float.NaN, 0)), (LivePeer.Move, LivePeer.MoveTo(1e9f, 0)), (LivePeer.Move, LivePeer.MoveTo(0, 0, 50)), (LivePeer.Move, LivePeer.MoveTo(0, 0, -1)),
            (LivePeer.Move, new HandBytes().U64(0)), (LivePeer.Attack, LivePeer.Deed(float.PositiveInfinity)), (LivePeer.Die, LivePeer.Deed(float.NegativeInfinity)),
            (LivePeer.Skill, LivePeer.Deed(technique: "TECH_COMET")), (LivePeer.Hit, LivePeer.Life(1, 500)), (LivePeer.Revival, LivePeer.Deed()), (7, LivePeer.Deed()),
        ];
        // Each of these must vanish without a trace: positions that are not finite or too far
        // away, an unknown type, or a revival of someone who has not died.
        foreach (var (type, record) in unsound)
            liar.Tell(type, record);
        // The record carries the other player's Idx as its sender, but must arrive under the Idx
        // of the connection it came from.
        liar.Tell(3, LivePeer.Move, LivePeer.MoveTo(1, 2), sender: other.Idx);
        // Negative infinity is accepted in an attack, although the same value makes a death
        // unsound in the list above.
        liar.Tell(LivePeer.Attack, LivePeer.Deed(float.NegativeInfinity, pressed: 1));
        liar.Tell(LivePeer.Hit, LivePeer.Life(uint.MaxValue, -1, "UNTOUCHED"));
        Assert.Empty(liar.Heard());

        var heard = other.Heard().Data(3);
        Assert.Equal([(liar.Idx, LivePeer.Move), (liar.Idx, LivePeer.Attack), (liar.Idx, LivePeer.Hit)], heard.Select(data => (data.From, data.Type)));
        Assert.Equal(LivePeer.MoveTo(1, 2).Done, heard[0].Record);
        // The sender claimed uint.MaxValue, so the server must have brought the number down to its
        // own limit instead of passing it on or dropping the record.
        Assert.InRange(ToUInt32(heard[2].Record), 1u, 100_000u);
        Assert.Equal(0, heard[2].Record[22]);

        // A player without a room reaches nobody.
        var outsider = Searching(LivePeer.Team);
        outsider.Tell(3, LivePeer.Move, LivePeer.MoveTo(1, 2), sender: liar.Idx);
        outsider.ReportDeath(other.Idx);
        outsider.Heard();
        Assert.Empty(other.Heard());
    }

    [Fact]
    public void A_seat_is_kept_for_its_owner_for_15_seconds_and_then_goes_to_the_computer()
    {
        // The thief searches for a team battle, so that he cannot take a seat in the duel by being
        // matched.
        var (ann, late, thief) = (Searching(LivePeer.Duel), Searching(LivePeer.Duel), Searching(LivePeer.Team));
        ann.AwaitMatch();
        late.AwaitMatch();
        // Neither another player with the right token nor the owner with a wrong one gets in, and
        // neither attempt uses up the seat, since Ann enters below.
        Assert.False(thief.Enter(ann.Token));
        Assert.False(ann.Enter(ann.Token + 1));
        Pass(BattleRoom.KeepSeconds - 1);
        Assert.True(ann.Enter());
        Assert.Equal([0], ann.Heard().States());
        // With the step above this makes KeepSeconds + 0.1, just past the limit for the one who
        // has not come. His seat goes to somebody with another Idx.
        Pass(1.1f);
        var heard = ann.Heard();
        Assert.NotEqual(late.Idx, ToUInt64(heard.Of(18).Single(), 2));
        Assert.Equal([1], heard.States());
        Assert.False(late.Enter());
    }

    [Fact]
    public void Who_cancels_or_drops_is_matched_with_nobody()
    {
        var quitter = Searching(LivePeer.Duel);
        quitter.Send(new HandBytes().U16(14));
        quitter.Wait(15);
        Drop(Searching(LivePeer.Duel));
        var waiter = Searching(LivePeer.Duel);
        Pass(Matchmaker.WaitSeconds - 0.5f);
        // Two players in a duel queue are matched at once, so silence here proves that neither the
        // one who cancelled nor the one who dropped is still waiting.
        Assert.Empty(waiter.Heard());
        Pass(1);
        waiter.AwaitMatch();
        quitter.Send(new HandBytes().U16(11).U16(2));
        // Single also shows that the quitter has heard of no match in the meantime.
        Assert.Equal(101, ToUInt16(quitter.Heard().Single(), 8));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(11)]
    [InlineData(14)]
    public void A_captain_who_leaves_searches_or_cancels_in_a_second_window_fights_on_in_his_first(int order)
    {
        var peers = Battle(LivePeer.Duel, 2);
        var second = SecondWindowOf(peers[0]);
        second.Send(new HandBytes().U16(order).U16(LivePeer.Duel));
        // The answer to an order bears the next number: 5 for 4, 12 for 11 and 15 for 14.
        second.Wait(order + 1);
        second.Connect();
        Pass(1);
        peers[0].Tell(LivePeer.Move, LivePeer.MoveTo(1, 2));
        peers[0].Heard();
        // The opponent hears the move, message 32, and nothing else. Had the second window pulled
        // the captain out of the battle, message 21 would be there too.
        Assert.Equal([32], peers[1].Heard().Select(message => (int)ToUInt16(message)));
    }

    [Fact]
    public void Nobody_meets_himself_and_a_seat_is_kept_for_the_window_that_has_searched()
    {
        var ann = Searching(LivePeer.Duel);
        var second = SecondWindowOf(ann);
        second.Search(LivePeer.Duel);
        Pass(1);
        // Both windows are now searching for a duel, so a matchmaker that went by connection and
        // not by account would have paired them.
        Assert.Empty(ann.Heard().Concat(second.Heard()));

        var bob = Searching(LivePeer.Duel);
        Array.ForEach([ann, bob], peer => peer.AwaitMatch());
        // Cancelling in the second window must not give up the seat that the first one has been
        // offered.
        second.Send(new HandBytes().U16(14));
        second.Wait(15);
        Assert.True(bob.Enter());
        Assert.True(ann.Enter());
        Assert.Equal(bob.Idx, ToUInt64(ann.Heard().Of(26).Single(), 2));
    }

    [Fact]
    public void A_member_who_drops_before_the_launch_ends_the_room()
    {
        var peers = Room(LivePeer.Duel, 2);
        Drop(peers[1]);
        var heard = peers[0].Heard();
        Assert.Equal(peers[1].Idx, ToUInt64(heard.Of(21).Single(), 2));
        // Older states are still unread by this peer, so only the last one tells that the room is
        // closed.
        Assert.Equal(5, heard.States()[^1]);
    }

    [Fact]
    public void Who_leaves_a_duel_loses_it_and_the_other_gets_the_prize_of_his_first_victory_of_the_day()
    {
        var peers = Battle(LivePeer.Duel, 2);
        // The research has to be stored before the opponent drops, because the prize is worked out
        // when the battle ends.
        fixture.State((ResearchState research) => research.Levels["EDGES"] = 10, peers[1].Idx);
        Drop(peers[0]);
        Pass(1);
        var heard = peers[1].Heard();
        Assert.Equal(peers[0].Idx, ToUInt64(heard.Of(21).Single(), 2));
        Assert.Equal(peers[1].Side, heard.Winner());
        // The prize may lie among the mails or the gifts, so both are added up. The one who left
        // gets nothing.
        Assert.Equal([0, 42], peers.Select(peer => fixture.State((Mailbox box) => box.Mails.Concat(box.Gifts).Where(mail => mail.Message == "MAIL_LIVE_VICTORY").Sum(mail => mail.ArticleValue1), peer.Idx)));
    }

    [Fact]
    public void Who_reaches_the_score_of_a_duel_has_won_even_if_his_line_ends_in_the_same_moment()
    {
        var peers = Battle(LivePeer.Duel, 2);
        var (winner, loser) = (peers[0], peers[1]);
        for (var death = 0; death < 5; death++)
        {
            loser.ReportDeath(winner.Idx);
            loser.Tell(LivePeer.Revival, LivePeer.Deed());
        }
        var heard = loser.Heard(); // the server's timer may end the battle before the line
        // The fifth death has already decided the duel, so the broken connection must not turn the
        // victory into a defeat.
        Drop(winner);
        Pass(0.1f);
        heard.AddRange(loser.Heard());

        Assert.Equal(winner.Side, heard.Winner());
        Assert.Equal([1, 0], peers.Select(peer => fixture.State((Mailbox box) => box.Mails.Concat(box.Gifts).Count(mail => mail.Message == "MAIL_LIVE_VICTORY"), peer.Idx)));
    }

    [Fact]
    public void The_computer_fights_on_with_the_unit_of_one_who_leaves_a_team_battle()
    {
        var peers = Battle(LivePeer.Team, 2);
        Drop(peers[0]);
        Pass(20);
        var heard = peers[1].Heard();
        // In a team battle the others are neither told that he has left, by message 21, nor is the
        // battle decided, by message 31. His unit goes on attacking under his own Idx.
        Assert.Empty(heard.Of(21).Concat(heard.Of(31)));
        Assert.Contains(heard.Data(3), data => data.From == peers[0].Idx && data.Type == LivePeer.Attack);
    }

    [Fact]
    public void Who_never_loads_is_sent_home_and_loses()
    {
        var peers = Room(LivePeer.Duel, 2);
        Pass(BattleRoom.ReadySeconds + 0.1f);
        peers[1].Loaded();
        // The first peer never reports that it has loaded. Once the server's patience is over it
        // is sent to state 5, and the peer that was ready wins.
        Pass(BattleRoom.PatienceSeconds + 1);
        Assert.Equal(5, peers[0].Heard().States()[^1]);
        Assert.Equal(peers[1].Side, peers[1].Heard().Winner());
    }

    [Theory]
    [InlineData(0, 0xFFFF)]
    [InlineData(1, 1)]
    public void When_the_time_is_over_the_points_decide(int deaths, int winner)
    {
        var peers = Battle(LivePeer.Duel, 2);
        // A death counts even if the unit's owner does not report it.
        if (deaths > 0)
            peers[0].Tell(LivePeer.Die, LivePeer.Deed());
        peers[0].Heard();
        Pass(301);
        Assert.Equal(winner, peers[1].Heard().Winner());
    }

    [Fact]
    public void The_computer_picks_moves_attacks_takes_damage_dies_and_comes_back()
    {
        var player = Room(LivePeer.Duel, 1)[0];
        Pass(BattleRoom.ReadySeconds + 0.1f);
        // Picks of both sides come in the same way, so the computer is whoever does not have the
        // player's Idx.
        var (computer, _, pick) = player.Heard().Data(1).Last(data => data.From != player.Idx);
        Assert.Contains("WEAPON", Encoding.ASCII.GetString(pick));
        player.Loaded();
        Pass(BattleRoom.LoadSeconds);

        // The player stays on one side and keeps the fire button pressed.
        var heard = new List<byte[]>();
        // At 0.2 seconds a step the loop covers at most 300 seconds of battle, so it ends even if
        // nobody wins.
        for (var step = 0; step < 1500 && heard.Of(31).Count == 0; step++)
        {
            heard.AddRange(player.Heard());
            // The record starts at byte 16 of the message, so 32 and 40 are the same coordinates
            // as 16 and 24 in the record below. The player follows the computer's latest position
            // at a distance of one.
            if (heard.FindLast(message => ToUInt16(message) == 32 && ToUInt16(message, 14) == LivePeer.Move) is { } move)
                player.Tell(LivePeer.Move, LivePeer.MoveTo(ToSingle(move, 32), ToSingle(move, 40) - 1));
            player.Tell(LivePeer.Attack, LivePeer.Deed(float.NegativeInfinity, pressed: 1, target: computer));
            heard.AddRange(player.Heard());
            Pass(0.2f);
        }

        Assert.Equal(player.Side, heard.Winner());
        var told = heard.Data(3);
        Assert.All(told, data => Assert.Equal(computer, data.From));
        Assert.All(told.Where(data => data.Type == LivePeer.Move), data => Assert.InRange(float.Hypot(ToSingle(data.Record, 16), ToSingle(data.Record, 24)), 0, Ring.Radius + 0.01f));
        Assert.Contains(told, data => data.Type == LivePeer.Attack && data.Record[89] == 1 && ToUInt64(data.Record, 90) == player.Idx);
        Assert.Contains(told, data => data.Type == LivePeer.Skill);
        // The fifth death decides the battle, so no revival follows it. Each death also comes with
        // one hit that leaves a value of zero.
        Assert.Equal((5, 4), (told.Count(data => data.Type == LivePeer.Die), told.Count(data => data.Type == LivePeer.Revival)));
        Assert.Equal(5, told.Count(data => data.Type == LivePeer.Hit && ToUInt32(data.Record) == 0));
    }
}
