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
        foreach (var (mode, again, screens) in ways)
        {
            var left = LobbyNavigationDialog.Instance;
            OVMod.Scene.Play.Stage = again ? StageTable.Instance.GetStageList(mode)[0] : null;
            Configure.LastPlayMode = mode;
            OVMod.Scene.Lobby.Instance!.NextScene("lobby");
            Assert.True(HeadlessGame.Until(() => LobbyNavigationDialog.Instance is { IsSequenceCompleted: true } bar && !ReferenceEquals(bar, left)), mode);
            if (byHomeButton && screens.Length > 1)
                m_game.Play($"wait {screens[0]}", "run 2", $"click {screens[0]}/TopNavigationBar/Owned/Home");
            else
                foreach (var screen in screens)
                    m_game.Play($"wait {screen}", "run 6", "key Escape", $"gone {screen}");
            m_game.Play("wait LOBBY_DIALOG/Campaign");
            Assert.Equal("Home", LobbyNavigationDialog.Instance!.CurrentPage);
            m_game.Play("run 1", "click Row/Inventory", "wait INVENTORY_DIALOG", "run 0.5", "key Escape", "wait LOBBY_DIALOG");
        }
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void The_chat_button_calls_again_when_the_line_has_dropped()
    {
        TcpNetworkManager.Instance.Disconnect();
        m_game.Play("run 1", "click Top/Chat", "wait CHAT_DIALOG", "click Say", "type Anybody", "key Enter", "expect Rows \"Anybody\"");
    }

    [Fact]
    public void The_words_of_a_mail_stand_behind_all_that_is_in_it()
    {
        m_game.Play("click Top/Mail", "wait Row/Take", "run 1");
        var row = Loop.FindFirst<MailInfo>()!;
        var mail = row.Mail!.Value;
        mail.szArticleType2 = mail.szArticleType4 = mail.szArticleType1;
        mail.ArticleValue2 = mail.ArticleValue4 = 2;
        row.SetData(mail);
        Assert.False(row.Node.Find("Thing4")!.ActiveSelf);
        var last = row.Node.Find("Thing3")!.Get<Widget>()!;
        Assert.InRange(row.Node.Find("Words")!.Get<Widget>()!.Left - (last.Left + last.Width), 1, 24);
    }

    [Fact]
    public void A_gift_waits_a_day_and_shows_how_long()
    {
        m_game.Play("click Top/Friends", "wait Row/Buttons/Gift", "run 1", "click Row/Buttons/Gift", "run 0.5", "later 21600", "run 0.2");
        var gift = Loop.FindAll<FriendInfo>().Single(row => row.Friend is { giftDate.Length: > 0 }).Node.Find("Buttons/Gift")!;
        Assert.False(gift.Get<Button>()!.Enabled);
        Assert.Equal(0.75, gift.Find("Wait")!.Get<Sprite>()!.Amount, 0.01);
        m_game.Play("later 64900", "run 0.2");
        Assert.True(gift.Get<Button>()!.Enabled);
    }
}
