/*
 * Plays a headless game against a running server and checks what the player is told when messages,
 * requests or the link itself fail. Each test starts a new game and runs the veteran script, which
 * leads to the lobby, before its own steps. Steps are mostly script lines for Play; where the
 * script can't see a state, the test reads the managers directly. Messages over the TCP link
 * arrive in real time, so such states are awaited with Eventually.
 */
using Common;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.Social;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui.Dialogs;

/// <summary>Tests chat, mail and friends with the real server.</summary>
public sealed class SocialTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");

    public SocialTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void A_lost_link_is_told_and_mended_but_a_closed_server_is_not_called()
    {
        var link = TcpNetworkManager.Instance;
        link.Disconnect();
        m_game.Play("expect Notice \"dropped out\"");
        // Nobody asks for a new connection here: the game has to return to its chat room by
        // itself.
        Assert.True(Eventually(() => ChannelManager.Instance.IsInRoom));
        m_game.Play("gone Notice", "server maintenance", "wait MessageBox", "run 5", "gone Notice 0");
        // Checked after five more seconds of play, so that an attempt to reconnect after the
        // maintenance message would show.
        Assert.False(link.IsConnected || link.IsConnecting);
    }

    [Fact]
    public void The_games_service_shows_only_in_the_build_for_its_store()
    {
        m_game.Play("gone Games/Switch 0");
        // The build settings are static. They are changed only while the lobby sets up its
        // services, and put back even if that fails.
        var build = BuildSettings.Current;
        try
        {
            BuildSettings.Current = build with { Store = ESTORE_TYPE.STORE_TYPE_GOOGLE };
            Loop.FindFirst<LobbyDialog>()!.InitPlatformServices();
        }
        finally
        {
            BuildSettings.Current = build;
        }

        // The buttons are folded away by a scale of 0, not by being inactive.
        Assert.Equal(0, Loop.Find("Games/Boards")!.Scale.X);

        // The first click on the switch unfolds the buttons, the last one folds them again.
        m_game.Play("click Games/Switch", "run 0.5", "click Games/Boards", "click Games/Switch", "run 0.5");

        Assert.Equal(0, Loop.Find("Games/Boards")!.Scale.X, 0.001);
        Assert.Contains("leaderboards", File.ReadAllText(EventLog.FilePath));
    }

    [Fact]
    public void A_game_with_a_page_for_its_players_leads_there()
    {
        m_game.Play("gone Top/Community 0");
        var address = Configure.Instance.Find("FACEBOOK_PAGE_URL")!;
        // The opener is replaced so that the address is caught in a variable instead of being
        // opened, and it is restored in the finally block.
        var (opener, opened) = (App.UrlOpener, "");
        App.UrlOpener = url => opened = url;
        try
        {
            typeof(Element).GetProperty(nameof(Element.Value))!.SetValue(address, "https://example.org/captains");
            // The button was missing when the lobby first appeared. Going to the hangar and back
            // makes the lobby look at the address again.
            m_game.Play("click Hangar", "run 1", "key Escape", "click Top/Community");
        }
        finally
        {
            App.UrlOpener = opener;
        }
        Assert.Equal("https://example.org/captains", opened);
    }

    [Fact]
    public void The_chat_is_used_without_the_mouse_and_a_whisper_waits_for_its_receiver()
    {
        // Nothing is clicked between "one" and "two", so the input must keep the keyboard after
        // sending. Room 0 is refused with a box that Enter closes; room 7 is then accepted, and
        // typing goes on in the chat.
        m_game.Play("click Top/Chat", "wait CHAT_DIALOG", "run 1", "type one", "key Enter", "expect Rows \"one\"", "type two", "key Enter", "expect Rows \"two\"",
            "click Room", "wait CHAT_CHANNEL_DIALOG", "run 1", "type 0", "key Enter", "wait MessageBox", "run 1", "key Enter", "gone MessageBox",
            "click CHAT_CHANNEL_DIALOG/Plate/Number", "type 7", "key Enter", "gone CHAT_CHANNEL_DIALOG", "run 0.5", "type three", "key Enter", "expect Rows \"three\"");
        Assert.Equal(7u, ChannelManager.Instance.ChattingRoom);

        // A whisper without a receiver is not sent: "psst" stays in its field, and the keyboard
        // moves to the receiver, where "Bob" lands. After reopening, Enter leads from the receiver
        // on to the message.
        m_game.Play("click Tabs/Whisper", "click Say", "type psst", "key Enter", "run 1", "gone Rows/ELEMENT_000 0", "gone MessageBox 0", "expect Whispers/Say \"psst\"", "type Bob", "expect Receiver \"Bob\"", "key Escape", "gone CHAT_DIALOG 2",
            "click Top/Chat", "wait CHAT_DIALOG", "click Tabs/Whisper", "run 0.5", "type Bob", "key Enter", "type psst", "expect Receiver \"Bob\"", "expect Say \"psst\"",
            "key Escape", "gone CHAT_DIALOG 2",
            "click Top/Chat", "click Room", "wait CHAT_CHANNEL_DIALOG", "run 1", "type 8");
        // The server goes while the number 8 is already typed, so that Enter sends its request
        // into a dead link.
        m_game.KillServer();
        m_game.Play("key Enter", "expect MessageBox \"dropped out\"");
    }

    [Fact]
    public void Refusals_are_told_and_a_failed_list_does_not_look_empty()
    {
        // Each refusal is ordered just before the request it is meant for. A refused list must
        // show Failed and not Empty, since the player would otherwise believe that there are no
        // friends.
        m_game.Play("click Top/Mail", "wait Row/Take", "run 1", "server refuse?path=mail&code=5", "click Mails/All", "expect Notice \"not handed out\"", "gone Notice",
            "wait Row/Take", "key Escape", "gone MAIL_DIALOG",
            "server refuse?path=friend&code=5", "click Top/Friends", "wait MineList/Failed", "gone MineList/Empty 0", "wait Notice", "gone Notice",
            "click Tabs/Meet", "wait Buttons/Accept", "server refuse?path=friend&code=5", "click Buttons/Accept", "expect Notice \"Not possible\"", "gone Notice",
            "click Buttons/Accept", "run 0.5", "click Tabs/Asked", "click Buttons/Delete", "expect Screen \"from the list\"", "click Yes", "wait AskedList/Empty");
        // Refusals are told to the player and must not be recorded as errors as well.
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void Mails_that_come_while_others_are_read_taken_or_loaded_are_counted_and_found()
    {
        // Taking and confirming are kept apart, so that the reward dialog can be examined between
        // them.
        string[] take = ["click Mails/All", "wait REWARD_DIALOG", "run 1"], confirm = ["click REWARD_DIALOG/Ok", "gone REWARD_DIALOG"];
        m_game.Play("later 10", "click Top/Mail", "wait Row/Take", "run 1");
        // This mail comes after the page has loaded its list. It must still be found by the second
        // round of taking before the page is empty.
        Announce("server gift?key=REPAIR");
        m_game.Play(take);
        m_game.Play(["gone REWARD_DIALOG/Rest 0", .. confirm, "wait Row/Take", "run 1", .. take, .. confirm, "wait Mails/Empty"]);

        // The page does not claim to be empty when the list could not be loaded.
        Announce("server gift?key=REPAIR");
        m_game.Play("key Escape", "gone MAIL_DIALOG", "expect Mail/Badge \"1\"", "click Top/Mail", "wait Row/Take", "run 1");
        Announce("server gift?key=REPAIR");
        // Leaves no free place in the inventory, so that the reward dialog has to say that
        // something still waits in the mail.
        PlayerManager.LocalPlayer!.ItemInvenSize = (uint)PlayerManager.LocalPlayer.Inventory.Count;
        // The refusal meets the list as it is loaded again after taking, which is why the page
        // shows Failed while the badge still counts a mail.
        m_game.Play(["server delay?path=mail&code=1", "server refuse?path=mail&code=5", .. take]);
        m_game.Play(["expect REWARD_DIALOG \"waits in your mail\"", .. confirm, "wait Mails/Failed", "key Escape", "gone MAIL_DIALOG", "expect Mail/Badge \"1\""]);

        // The delay keeps the list loading while another gift arrives. With the one left from
        // before, the count must be 2 although no list is there yet.
        m_game.Play("server delay?path=mail&code=1500", "click Top/Mail", "run 0.2");
        Announce("server gift?key=REPAIR");
        m_game.Play("expect Foot/Waiting \"2\"", "key Escape", "gone MAIL_DIALOG", "expect Mail/Badge \"2\"");
        Assert.Empty(m_game.Errors);

        void Announce(string order)
        {
            // Read before the order goes out, because the message may arrive while Play is still
            // running.
            var before = MailSystem.Instance!.Count;
            m_game.Play(order);
            Assert.True(Eventually(() => MailSystem.Instance!.Count > before));
        }
    }

    [Fact]
    public void Giving_to_all_ends_with_the_last_friend_and_each_friend_has_a_button_for_whispers()
    {
        m_game.Play("click Top/Friends", "wait Row/Buttons/Gift", "wait Row/Buttons/Whisper", "run 1", "click GiftAll", "run 0.5", "click ClaimAll", "run 0.5");

        // No friend may be left who could still get a gift; the buttons must then be disabled as
        // well.
        Assert.DoesNotContain(FriendSystem.Instance![Common.EFRIEND_TYPE.FRIEND].FriendList, FriendSystem.IsAvailableToGift);
        Assert.False(Loop.Find("GiftAll")!.Get<Button>()!.Enabled);
        Assert.False(Loop.Find("ClaimAll")!.Get<Button>()!.Enabled);
        // The amount is compared in the format with group separators, for example 1,234 under an
        // English culture.
        m_game.Play($"expect Points/Amount \"{PlayerManager.LocalPlayer!.FriendshipPoints:n0}\"");
    }

    [Fact]
    public void The_options_lead_to_the_terms()
    {
        m_game.Play("click Top/Options", "run 1", "click InfoTab", "click InfoPage/Terms", "wait Column/Text0");
        Assert.Empty(m_game.Errors);
    }

    /// <summary>Messages over the TCP link need real time.</summary>
    private static bool Eventually(Func<bool> holds) => SpinWait.SpinUntil(() => HeadlessGame.Until(holds, 0.04f), 20_000);
}
