/*
 * Checks where the player ends up after a battle when the lobby first shows a finished mission and
 * new levels. Exits pairs each state that a result can leave behind with the page it should open.
 * ComeHome applies such a state, prepares the news and reloads the lobby; the tests then dismiss
 * or follow the news and compare the top of Pages with the expected page. ExpectLiveBar finishes a
 * round by walking to the inventory, so the next ComeHome starts from there. One game serves the
 * whole loop, hence the care about state that survives a round.
 */
using OVMod.Ach;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Scene;
using OVMod.SubSystem;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>The ways from a battle's result to the next page, past everything that the lobby has to tell.</summary>
public sealed class WayHomeTests : IDisposable
{
    private readonly HeadlessGame m_game = new("middle");
    private readonly InputDriver m_hands = new();

    public WayHomeTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt", "click Row/RvR", "click Red/Front/Join", "wait RVR_MAP_DIALOG/Marks/Points/Point4", "run 2", "key Escape", "wait LOBBY_DIALOG");
    }

    public void Dispose() => m_game.Dispose();

    /// <summary>What a battle's result can leave to the lobby, and the page that it leads to.</summary>
    private static IEnumerable<(string Name, Action Leave, string Page)> Exits =>
    [
        ("next stage", () => Play.Stage = StageTable.Instance.Find("100202"), "DECK_PVE_ADVENTURE_DIALOG"),
        ("again against a boss", () => Play.Stage = StageTable.Instance.GetFirstStage("BOSS", ""), "DECK_BOSS_DIALOG"),
        ("again in survival", () => Play.Stage = StageTable.Instance.GetFirstStage("SURVIVAL", ""), "DECK_SURVIVAL_DIALOG"),
        ("campaign", () => Configure.LastPlayMode = "PVE", "LOBBY_DIALOG"),
        ("arena", () => Configure.LastPlayMode = "PVP_TEAMPLAY", "PVP_TEAMPLAY_RANKING"),
        ("tag match", () => Configure.LastPlayMode = "PVP_TAGMATCH", "PVP_TAGMATCH_RANKING"),
        ("realm war", () => Configure.LastPlayMode = "RVR", "RVR_MAP_DIALOG"),
        ("siege war", () => Configure.LastPlayMode = "SIEGEWAR", "SIEGEWAR_STATION_DIALOG"),
        ("store", () => (Play.Stage, MainStoreDialog.IsReserved) = (null, true), "STORE_DIALOG"),
    ];

    [Fact]
    public void Who_passes_over_the_news_arrives_where_the_result_led()
    {
        foreach (var (name, leave, page) in Exits)
        {
            ComeHome(leave);
            // The mission guide comes first and the level notice after it. Both must be closed
            // before the page of the exit is awaited, and the last second gives a wrong page time
            // to cover it.
            m_game.Play("wait COMMON_GUIDE_DIALOG/Plate/Later", "run 0.5", "key Escape", "expect LEVEL_UP_NOTI_DIALOG \"+4\"", "run 0.5", "key Escape", "wait " + page, "run 1");
            // Only the topmost page is compared, since others may lie beneath it; the message
            // lists the whole stack.
            Assert.True(Pages()[^1] == page, $"{name}: {string.Join(' ', Pages())}");
            ExpectLiveBar(name);
        }
        Assert.Empty(m_game.Errors);
    }

    [Fact]
    public void Home_in_the_missions_means_the_lobby_and_a_web_notice_is_read_before_the_next_stage()
    {
        // The first exit reserves stage 100202. Pressing Home in the missions must drop it, so
        // after four more seconds the lobby is still the only page.
        ComeHome(Exits.First().Leave);
        m_game.Play("click COMMON_GUIDE_DIALOG/Plate/Function", "wait ACHIEVEMENTS_DIALOG", "run 1", "click Owned/Home", "wait LEVEL_UP_NOTI_DIALOG", "key Escape", "run 4");
        Assert.Equal(["LOBBY_DIALOG"], Pages());

        // The notice opens once in a run of the game, after the lobby's other news.
        m_game.Control("set?key=web_notice_enable&value=true");
        m_game.Play("restart", "wait Go 30");
        // Set after the restart and before Go is pressed, so that the lobby which loads next finds
        // the stage waiting.
        Play.Stage = StageTable.Instance.Find("100202");
        m_game.Play("click Go", "wait DECK_PVE_ADVENTURE_DIALOG 90", "run 1");
        // The deck page is already open at this point, but the notice must lie above it. Escape
        // then closes the notice alone and leaves the deck on top.
        Assert.True(DialogManager.Instance!.IsOnTop(Loop.FindFirst<WebViewDialog>()));
        m_game.Play("key Escape", "run 1");
        Assert.Null(Loop.FindFirst<WebViewDialog>());
        Assert.Equal("DECK_PVE_ADVENTURE_DIALOG", Pages()[^1]);
    }

    [Fact]
    public void The_lobbys_button_leads_to_the_stage_that_it_names_although_an_old_one_was_played_last()
    {
        var isBegun = false;
        // Stage 100101 is only started on the server, with no end reported, which makes it the
        // stage played last. The restart below waits for the answer, or the request might be cut
        // off.
        ServerCall.Send((http, answer) => http.ReqPveStart(StageTable.Instance.Find("100101")!, PlayerManager.LocalPlayer!.ActiveTeam!, [], answer), () => isBegun = true);
        Assert.True(HeadlessGame.Until(() => isBegun));

        // The name on the campaign button and the title of the opened stage must both be "Luna 1",
        // so the button is checked by what it says and by where it leads.
        m_game.Play("restart", "click Go", "reach LOBBY_DIALOG/Campaign", "run 3", "expect LOBBY_DIALOG/Campaign \"Luna 1\"", "click LOBBY_DIALOG/Campaign", "wait Marks/Mark 10", "run 2", "expect Stage/Title \"Luna 1\"");
    }

    [Theory]
    [InlineData("HANGAR", "HANGAR_DIALOG")]
    [InlineData("PVP", "PVP_MODE_DIALOG")]
    [InlineData("RVR", "RVR_MAP_DIALOG")]
    public void Who_follows_a_mission_stays_where_it_led(string function, string page)
    {
        foreach (var (name, leave, _) in Exits)
        {
            ComeHome(leave);
            m_game.Play("click COMMON_GUIDE_DIALOG/Plate/Function", "wait ACHIEVEMENTS_DIALOG", "run 1");
            var book = Loop.FindFirst<MainAchievementsDialog>()!;
            // The search has side effects: it switches the filter, lets the list settle for half a
            // second and presses Start on a mission with the wanted function. A press that fails
            // returns false, so the search goes on with the next mission or category, and it stops
            // at the first press that succeeds. If no category offers one, the assertion names the
            // exit.
            Assert.True(Array.Exists(["GROWTH", "BATTLE", "RVR"], category =>
            {
                book.SetFilter(category);
                m_game.Play("run 0.5");
                return book.Node.GetAllBelow<AchievementInfo>().Exists(info => info.Reference?.Function == function && m_hands.Click(info.Node.Find("Start")!, out _));
            }), name);
            // The new level is told in front of that page.
            m_game.Play("wait " + page, "wait LEVEL_UP_NOTI_DIALOG", "run 3", "wait LEVEL_UP_NOTI_DIALOG", "key Escape", "gone LEVEL_UP_NOTI_DIALOG", "run 4");
            Assert.True(Pages()[^1] == page, $"{name}: {string.Join(' ', Pages())}");
            ExpectLiveBar(name);
            // Following a mission overrides the exit. Both traces that an exit can leave, the
            // store's reservation and the chosen stage, must be gone, or a later lobby would still
            // act on them.
            Assert.False(MainStoreDialog.IsReserved);
            Assert.Null(Play.Stage);
        }
        Assert.Empty(m_game.Errors);
    }

    /// <summary>Loads the lobby as after a battle, with a finished mission and two new levels to tell.</summary>
    private void ComeHome(Action leave)
    {
        // Forgetting comes before leave(), so that a way back from the previous round cannot mix
        // with the state that this exit sets.
        LobbyNavigationDialog.ForgetWayBack();
        leave();
        // First throws if no such mission is under way, even in a round where a completed one is
        // already waiting and none has to be finished.
        var mission = AchievementManager.Instance!.GetAchievementList("").First(each => each is { IsOnGoing: true, Reference: { Condition: not (ConditionType.PLAYER_LEVEL or ConditionType.CHARACTER_LEVEL), Function: "PVE" } });
        // A completed mission left over from an earlier round serves again; only when there is
        // none is one filled to its maximum and reported.
        if (!AchievementManager.Instance.HasCompletedAchievement(null))
        {
            AchievementManager.Instance.UpdateAchievement(mission.Id, mission.MaxPoint);
            var isReported = false;
            AchievementManager.Instance.ReportUpdatedAchievements(() => isReported = true);
            // The lobby must not load before the report is answered, as the guide depends on the
            // completed mission.
            Assert.True(HeadlessGame.Until(() => isReported));
        }
        var player = PlayerManager.LocalPlayer!;
        // The gap between BefLevel and Level is what makes the level notice appear: at level 12,
        // BefLevel becomes 10. Level must be at least 2.
        player.BefLevel = player.Level - 2;
        player.UpdatePlayerLevel(player.Level, player.Exp + 1); // as the reward of a mission does
        Bus.Send(Message.SYSTEM_LOAD_SCENE, "Lobby");
        // Waiting for the old lobby to go comes first, or its remains could satisfy the steps that
        // follow.
        m_game.Play("gone LOBBY_DIALOG", "wait COMMON_GUIDE_DIALOG/Plate/Function 30", "run 0.5");
    }

    /// <summary>The bar leads to the inventory.</summary>
    private void ExpectLiveBar(string way)
    {
        m_game.Play("maybe Handle", "run 0.5", "click Row/Inventory", "wait INVENTORY_DIALOG", "run 1");
        // The list pattern demands exactly one page, so a page left beneath the inventory fails
        // too.
        Assert.True(Pages() is ["INVENTORY_DIALOG"], $"{way}: {string.Join(' ', Pages())}");
    }

    /// <summary>The pages that can be seen, the topmost last.</summary>
    private static List<string> Pages() => [.. Loop.FindAll<Dialog>().Where(dialog => dialog is { UsingStack: true, IsRunning: true }).Select(dialog => dialog.Name)];
}
