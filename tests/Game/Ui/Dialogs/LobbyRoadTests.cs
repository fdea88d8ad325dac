/*
 * Walks through the lobby with scripted clicks and checks which page it opens, what it shows and
 * what it keeps. The constructor starts the game and plays it to a veteran's lobby, and Dispose
 * ends it. Tests that enter the lobby again set the last mode first, call NextScene and wait for a
 * new navigation bar with a completed sequence. Steps that go through the server or another scene
 * are followed by a wait, since their effects come later.
 */
using OVMod.Ach;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.UI;

namespace OVMod.Tests.Game.Ui.Dialogs;

/// <summary>Tests the lobby with the real server.</summary>
public sealed class LobbyRoadTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");

    public LobbyRoadTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt");
    }

    public void Dispose() => m_game.Dispose();

    /// <summary>The bar must lead on from home, whether the pages were left one by one or all at once.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_battle_the_lobby_leads_to_where_the_next_one_begins_and_from_there_home_and_on(bool byHomeButton)
    {
        (string Mode, bool Again, string[] Screens)[] ways =
        [
            ("PVE", false, []),
            ("PVE", true, ["DECK_PVE_ADVENTURE_DIALOG", "PVE_MAP_DIALOG"]),
            ("SURVIVAL", true, ["DECK_SURVIVAL_DIALOG", "CHALLENGE_MODE_DIALOG", "PVE_MAP_DIALOG"]),
            ("BOSS", true, ["DECK_BOSS_DIALOG", "CHALLENGE_MODE_DIALOG", "PVE_MAP_DIALOG"]),
            ("PVP_TEAMPLAY", true, ["DECK_PVP_TEAMPLAY_DIALOG", "PVP_TEAMPLAY_RANKING", "PVP_MODE_DIALOG"]),
            ("PVP_TEAMPLAY", false, ["PVP_TEAMPLAY_RANKING", "PVP_MODE_DIALOG"]),
            ("PVP_TAGMATCH", true, ["DECK_PVP_TAGMATCH_DIALOG", "PVP_TAGMATCH_RANKING", "PVP_MODE_DIALOG"]),
            ("PVP_TAGMATCH", false, ["PVP_TAGMATCH_RANKING", "PVP_MODE_DIALOG"]),
            ("SIEGEWAR", false, ["SIEGEWAR_STATION_DIALOG"]),
        ];
        // The screens are listed from the front one back towards home. For BOSS, Escape closes the
        // deck, then the challenge page, then the map. The ways run one after another in the same
        // game, so each starts from the lobby that the one before has left.
        foreach (var (mode, again, screens) in ways)
        {
            // The old bar is kept for comparison: its sequence is already complete, so without
            // this the wait below could end before the new lobby is there.
            var left = LobbyNavigationDialog.Instance;
            // The stage and the mode must be set before NextScene, because the new lobby chooses
            // its pages by them. A null stage stands for a battle that is not to be repeated.
            OVMod.Scene.Play.Stage = again ? StageTable.Instance.GetStageList(mode)[0] : null;
            Configure.LastPlayMode = mode;
            OVMod.Scene.Lobby.Instance!.NextScene("lobby");
            Assert.True(HeadlessGame.Until(() => LobbyNavigationDialog.Instance is { IsSequenceCompleted: true } bar && !ReferenceEquals(bar, left)), mode);
            // The button is tried where it can skip pages. A way with one screen or none is walked
            // with Escape in both cases.
            if (byHomeButton && screens.Length > 1)
                m_game.Play($"wait {screens[0]}", "run 2", $"click {screens[0]}/TopNavigationBar/Owned/Home");
            else
                foreach (var screen in screens)
                    m_game.Play($"wait {screen}", "run 6", "key Escape", $"gone {screen}");
            m_game.Play("wait LOBBY_DIALOG/Campaign");
            Assert.Equal("Home", LobbyNavigationDialog.Instance!.CurrentPage);
            // Going to the inventory and back shows that the bar still works after the way home.
            m_game.Play("run 1", "click Row/Inventory", "wait INVENTORY_DIALOG", "run 0.5", "key Escape", "wait LOBBY_DIALOG");
        }
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void The_lobby_shows_the_team_as_other_pages_have_left_it()
    {
        var (player, before) = (PlayerManager.LocalPlayer!, PlayerManager.LocalPlayer!.ActiveTeam!.TotalAttack);
        m_game.Play("click Team/Member2", "wait CHARACTER_INFO_DIALOG", "run 1", "click Home/Upgrade", "click Functions/Execute", "click Confirm",
            "maybe UPGRADE_CHAR_DIALOG/Plate/Close", "gone UPGRADE_CHAR_DIALOG", "run 1", "key Escape", "wait LOBBY_DIALOG");
        // The upgrade must really have changed the attack, otherwise the next check would also
        // pass with an old number on the screen.
        Assert.NotEqual(before, player.ActiveTeam!.TotalAttack);
        m_game.Play($"expect Head/Attack \"{player.ActiveTeam!.TotalAttack:n0}\"", "click Team/Member2", "wait CHARACTER_INFO_DIALOG", "run 1", "click TryOut", "wait Leave 60", "run 1",
            "click Leave", "wait LOBBY_DIALOG 60", "run 4", "maybe COMMON_GUIDE_DIALOG/Plate/Later", "gone COMMON_GUIDE_DIALOG", "run 1", "click Hangar", "wait HANGAR_DIALOG", "run 1");

        // The portrait stays when another team becomes the active one, also after a restart.
        var portrait = player.RepresentImage;
        m_game.Play("click Teams/Team2", "run 1");
        // Teams count from 0, so Team2 has the number 1.
        Assert.Equal((1, portrait), (player.GetActiveTeam(), player.RepresentImage));
        m_game.Play("restart", "wait Go 30", "click Go", "wait LOBBY_DIALOG 90");
        // The player is fetched anew, because the one held from before the restart could not show
        // what was stored.
        Assert.Equal((1, portrait), (PlayerManager.LocalPlayer!.GetActiveTeam(), PlayerManager.LocalPlayer.RepresentImage));
    }

    [Fact]
    public void Trying_out_a_unit_leaves_the_autopilot_as_it_was()
    {
        Prefs.SetInt(Prefs.Type.Player, "AUTO_MODE", 1);
        m_game.Play("click Team/Member2", "wait CHARACTER_INFO_DIALOG", "run 1", "click TryOut", "wait Leave 60", "run 1");

        // The value is read while the trial is still running, so the trial must not even change it
        // for its own duration.
        Assert.Equal(1, Prefs.GetInt(Prefs.Type.Player, "AUTO_MODE"));
    }

    [Fact]
    public void A_completed_mission_is_pointed_out_at_each_visit()
    {
        const string Word = "COMMON_GUIDE_DIALOG";
        // Without a completed mission the guide must stay away, or the two later checks would
        // prove nothing.
        Assert.False(IsAsked());
        Complete("EQUIP_1");
        Configure.LastPlayMode = "PVP_TEAMPLAY";
        Assert.True(IsAsked());
        // The mission is still complete on the second visit, so the hint must come again, and
        // after another mode.
        Configure.LastPlayMode = "PVE";
        Assert.True(IsAsked());

        void Complete(string mission)
        {
            var isReported = false;
            AchievementManager.Instance!.UpdateAchievement(mission, 1000);
            // The result comes through a callback, so frames have to run before the completion can
            // be checked.
            AchievementManager.Instance.VerifyAchievements(() => isReported = true, false);
            Assert.True(HeadlessGame.Until(() => isReported));
            Assert.True(AchievementManager.Instance.GetAchievement(mission)!.IsCompletion);
        }

        bool IsAsked()
        {
            var (left, asked) = (LobbyNavigationDialog.Instance, false);
            OVMod.Scene.Lobby.Instance!.NextScene("lobby");
            // The condition runs again and again and does two jobs: it notes and closes the guide
            // when it appears, and it ends once a new bar has completed its sequence. A closing
            // guide is passed over, so it is not closed twice.
            Assert.True(HeadlessGame.Until(() =>
            {
                if (DialogManager.Instance!.GetDialog(Word) is { IsClosing: false } question)
                {
                    asked = true;
                    question.Close();
                }
                return LobbyNavigationDialog.Instance is { IsSequenceCompleted: true } bar && !ReferenceEquals(bar, left);
            }));
            return asked;
        }
    }

    [Fact]
    public void The_chat_button_calls_again_when_the_line_has_dropped()
    {
        // The line is cut on purpose. The text can appear among the rows after the button has
        // connected again.
        TcpNetworkManager.Instance.Disconnect();
        m_game.Play("run 1", "click Top/Chat", "wait CHAT_DIALOG", "click Say", "type Anybody", "key Enter", "expect Rows \"Anybody\"");
    }

    [Fact]
    public void The_words_of_a_mail_stand_behind_all_that_is_in_it()
    {
        m_game.Play("click Top/Mail", "wait Row/Take", "run 1");
        var row = Loop.FindFirst<MailInfo>()!;
        var mail = row.Mail!.Value;
        // Slots 2 and 4 get the article of slot 1, and slot 3 stays as it came. Thing4 must remain
        // hidden, so the things close up instead of keeping the number of their slot.
        mail.szArticleType2 = mail.szArticleType4 = mail.szArticleType1;
        mail.ArticleValue2 = mail.ArticleValue4 = 2;
        row.SetData(mail);
        Assert.False(row.Node.Find("Thing4")!.ActiveSelf);
        var last = row.Node.Find("Thing3")!.Get<Widget>()!;
        // The words must begin 1 to 24 units right of the last thing's edge, neither over it nor
        // far away.
        Assert.InRange(row.Node.Find("Words")!.Get<Widget>()!.Left - (last.Left + last.Width), 1, 24);
    }

    [Fact]
    public void A_gift_waits_a_day_and_shows_how_long()
    {
        m_game.Play("click Top/Friends", "wait Row/Buttons/Gift", "run 1", "click Row/Buttons/Gift", "run 0.5", "later 21600", "run 0.2");
        var gift = Loop.FindAll<FriendInfo>().Single(row => row.Friend is { giftDate.Length: > 0 }).Node.Find("Buttons/Gift")!;
        Assert.False(gift.Get<Button>()!.Enabled);
        // After 21,600 of the day's 86,400 seconds three quarters of the wait are left. The
        // tolerance of 0.01 covers about 864 seconds, more than the steps in between take.
        Assert.Equal(0.75, gift.Find("Wait")!.Get<Sprite>()!.Amount, 0.01);
        // Together that makes 86,500 seconds, 100 more than a day, so the button works again.
        m_game.Play("later 64900", "run 0.2");
        Assert.True(gift.Get<Button>()!.Enabled);
    }
}
