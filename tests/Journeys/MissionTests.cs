/*
 * Follows missions from the counting of progress to the report, the notice and the reward. Most
 * tests count directly through AchievementManager instead of playing for the progress, and use the
 * script for the dialogs, the clock and delayed answers of the server. HeadlessGame.Until keeps
 * the game going while a test waits for an answer or watches the screen. Each test starts its own
 * game, since the manager is reached through a static Instance that belongs to the running game.
 */
using OVMod.Ach;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

public sealed class MissionTests
{
    [Fact]
    public void Coins_from_the_store_fulfil_a_mission_whose_reward_can_be_collected_once()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        // The gems prove each step: 960 in the lobby, 860 after the purchase and 865 after the
        // reward, so the coins cost 100 and the mission pays 5. That Claim is gone at the end
        // shows that the reward cannot be collected again.
        game.Play(
            "click Accept1", "click Accept2", "click Yes", "wait Skip 30", "click Skip", "click Guest", "click Go", "wait LOBBY_DIALOG 90",
            "wait ROOKIE_CHECK_IN_REWARD_LIST_DIALOG 30", "run 2", "click ROOKIE_CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok",
            "wait CHECK_IN_REWARD_LIST_DIALOG", "run 1", "click CHECK_IN_REWARD_LIST_DIALOG/Plate/Ok", "wait Take", "run 1", "click Take",
            "gone CHECK_IN_REWARD_DIALOG", "run 2", "expect Top/Gems \"960\"",
            "click Row/Store", "wait STORE_DIALOG", "click STORE_DIALOG/Tabs/Gold", "wait \"Product 02\"", "click \"Product 02/Only/Buy\"",
            "wait PURCHASE_DIALOG", "run 1", "click PURCHASE_DIALOG/Plate/Card/Buy", "wait REWARD_DIALOG", "run 1", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG",
            "expect STORE_DIALOG \"860\"", "run 4", "click Back", "gone STORE_DIALOG",
            "click Row/Feats", "wait ACHIEVEMENTS_DIALOG", "run 1", "click ACHIEVEMENTS_DIALOG/Tabs/COLLECTION", "expect ACHIEVEMENTS_DIALOG \"10,000 / 10,000\"",
            "key Enter", "wait REWARD_DIALOG", "run 1", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG",
            "expect ACHIEVEMENTS_DIALOG \"865\"", "gone Claim");
    }

    [Fact]
    public void Progress_that_no_screen_reports_survives_a_restart_and_so_does_what_is_counted_during_a_report()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt");

        AchievementManager.Instance!.UpdateAchievements(ConditionType.ITEM_EQUIP, 1);
        Assert.True(AchievementManager.Instance.ReportUpdatedAchievements(null));
        // These 2 are counted before the answer to the report of the first 1 has been waited for,
        // so that answer must not wipe them out.
        AchievementManager.Instance.UpdateAchievements(ConditionType.ITEM_EQUIP, 2);
        game.Play("run 5");
        AchievementManager.Instance.UpdateAchievements(ConditionType.ITEM_EQUIP, 1);
        game.Play("restart", "wait Go 30", "click Go", "wait LOBBY_DIALOG 90");

        // 1 reported, 2 counted during the report and 1 counted just before the restart make 4. A
        // smaller number means that one of the three was lost.
        Assert.Equal(4u, AchievementManager.Instance!.GetAchievement("EQUIP_1")?.Point);

        // What was counted for a mission of the day ends with the day, as soon as the missions page opens.
        foreach (var daily in AchievementManager.Instance.GetAchievementList("DAILY").Where(each => each.MaxPoint > 1))
            AchievementManager.Instance.UpdateAchievement(daily.Id, 1);
        Assert.True(AchievementManager.Instance.ReportUpdatedAchievements(null));
        game.Play("run 2", "click Row/Feats", "wait ACHIEVEMENTS_DIALOG", "run 1");
        // Some mission must have points here, or the check for zero after the change of day would
        // prove nothing.
        Assert.Contains(AchievementManager.Instance.GetAchievementList("DAILY"), each => each.Point > 0);
        game.Play("click Back", "gone ACHIEVEMENTS_DIALOG", "later 90000", "click Row/Feats", "wait ACHIEVEMENTS_DIALOG");
        // The page is already open when the new list arrives, so the points are polled instead of
        // being read once.
        Assert.True(HeadlessGame.Until(() => AchievementManager.Instance.GetAchievementList("DAILY").TrueForAll(each => each.Point == 0)));

        // Missions that replace others after midnight count from their start, also those that the player had the day before.
        CountDailies();
        // Counting both before and after the clock moves leaves points of the old day and of the
        // new one behind. The missions that the reset brings in must not be measured against
        // either.
        game.Play("later 180000");
        CountDailies();
        var isReplaced = false;
        ServerCall.Send((http, answer) => http.ReqAchieveReset(1, answer), () => isReplaced = true);
        Assert.True(HeadlessGame.Until(() => isReplaced));
        CountDailies();
        // One point was counted for each mission after the reset. A mission whose start was taken
        // from an older count would still show 0.
        Assert.All(AchievementManager.Instance.GetAchievementList("DAILY"), each => Assert.NotEqual(0u, each.Point));

        // Adds one point to each mission of the day and returns when the report is answered, so
        // that the next step cannot overtake it. The first assertion makes sure that a report was
        // sent at all.
        static void CountDailies()
        {
            var isReported = false;
            foreach (var daily in AchievementManager.Instance!.GetAchievementList("DAILY"))
                AchievementManager.Instance.UpdateAchievement(daily.Id, 1);
            Assert.True(AchievementManager.Instance.ReportUpdatedAchievements(() => isReported = true));
            Assert.True(HeadlessGame.Until(() => isReported));
        }
    }

    [Fact]
    public void A_unit_is_welcomed_with_its_full_set_and_not_with_each_piece_of_gear()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "run 3");
        var player = PlayerManager.LocalPlayer!;
        // The unit must already wear a full set, since the test then swaps single pieces and
        // breaks and completes the set once.
        var unit = player.CharacterInventory.GetList().Find(static each => each.IsSetFill)!;
        var before = Welcomed();

        // Up to three pieces are put on one after the other, each answered before the next is
        // sent. None of them may count as a welcome.
        foreach (var gear in player.Inventory.GetList(true, item => item.IsGear && unit.IsEquipable(item)).Take(3))
            Ask((http, answer) => http.ReqItemEquip(unit, gear, gear.Reference!.Parts, answer));
        Assert.Equal(before, Welcomed());

        // Taking the core off breaks the set and putting the same one back completes it, which
        // must count exactly once.
        var core = unit.GetEquippedItem("CORE")!;
        Ask((http, answer) => http.ReqItemUnEquip(core, answer));
        Ask((http, answer) => http.ReqItemEquip(unit, core, "CORE", answer));
        Assert.Equal(before + 1, Welcomed());

        // A mission that is not in the list reads as 0.
        static uint Welcomed() => AchievementManager.Instance!.GetAchievement("UNITS_1")?.Point ?? 0;

        // Sends one request and waits for its answer. The last Until has a condition that never
        // holds, so it merely lets the game run for another half second, and its result is ignored
        // on purpose.
        static void Ask(ServerRequest request)
        {
            var isDone = false;
            ServerCall.Send(request, () => isDone = true);
            Assert.True(HeadlessGame.Until(() => isDone));
            HeadlessGame.Until(static () => false, 0.5f);
        }
    }

    [Fact]
    public void A_completed_mission_is_announced_once_and_not_after_its_reward_was_collected()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt");
        var missions = AchievementManager.Instance!;

        // The page loads the list anew, since it is old.
        missions.UpdateAchievements(ConditionType.ITEM_EQUIP, 10);
        game.Play("run 3", "later 700", "click Row/Feats", "wait ACHIEVEMENTS_DIALOG", "run 1", "click Tabs/GROWTH", "run 1", "key Enter", "wait REWARD_DIALOG", "run 1", "click REWARD_DIALOG/Ok", "gone REWARD_DIALOG");
        Assert.True(missions.IsReceivedReward("EQUIP_1"));
        // The reward of EQUIP_1 has just been collected on the page, so a notice for it would come
        // too late.
        Assert.DoesNotContain("EQUIP_1", Announced());

        // The achieve answer is delayed so that VerifyAchievements can come while a report is
        // still open. Two paths could then announce EQUIP_2, and the list must hold it once.
        game.Play("server delay?path=achieve&code=1500");
        missions.UpdateAchievements(ConditionType.ITEM_EQUIP, 1000);
        game.Play("run 2.3");
        missions.VerifyAchievements(null, true);
        Assert.Equal(["EQUIP_2"], Announced());

        // Watches the screen for the full 10 seconds, because the callback never returns true.
        // Notices are told apart by reference: one that stays for many frames adds its id once,
        // while a second notice for the same mission adds the id again and so shows up as a
        // duplicate.
        static List<string> Announced()
        {
            var notices = new HashSet<AchievementNotiDialog>(ReferenceEqualityComparer.Instance);
            var ids = new List<string>();
            HeadlessGame.Until(() =>
            {
                if (Loop.FindFirst<AchievementNotiDialog>() is { } notice && notices.Add(notice))
                    ids.Add(notice.Node.GetBelow<AchievementInfo>()!.AchievementId);
                return false;
            }, 10);
            return ids;
        }
    }

    [Theory]
    [InlineData("Ledger/Next")]
    [InlineData("Plate/Leave")]
    [InlineData("Plate/MainMenu")]
    public void What_a_battle_has_completed_is_announced_also_to_who_goes_on_at_once(string wayOut)
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "click LOBBY_DIALOG/Campaign", "wait Marks/Mark 10", "run 2", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1", "click Fight",
            "reach Controls/Attack EPISODE_DIALOG COMMON_GUIDE_DIALOG", "run 2");
        AchievementManager.Instance!.UpdateAchievements(ConditionType.ITEM_EQUIP, 10);
        // Ledger/Next exists only after a victory, so that case clears the level first. The other
        // two buttons are reached through the pause dialog.
        if (wayOut == "Ledger/Next")
        {
            Bus.Send(Message.LEVEL_CLEAR);
            game.Play("wait PLAY_MISSION_SUCCESS_DIALOG 60", "run 3");
        }
        else
            game.Play("key Escape", "wait PLAY_PAUSE_DIALOG");
        game.Play("run 1", "click " + wayOut);

        // Adds up the time of the frames in which a notice for EQUIP_1 is on screen, over the
        // whole 15 seconds. Frames without a notice compare null with the id and add nothing. A
        // notice that is created but vanishes with the change of scene stays below the 1.5 that
        // are asked for.
        var seconds = 0f;
        HeadlessGame.Until(() =>
        {
            if (Loop.FindFirst<AchievementNotiDialog>()?.Node.GetBelow<AchievementInfo>()?.AchievementId == "EQUIP_1")
                seconds += GameTime.Delta;
            return false;
        }, 15);
        Assert.True(seconds > 1.5f, $"it is seen for {seconds:0.00} s");
    }

    [Fact]
    public void A_late_answer_takes_back_neither_progress_nor_new_missions()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt", "run 3", "server delay?path=achieve&code=1500");
        var missions = AchievementManager.Instance!;

        // The second report is wanted while the first is under way.
        missions.UpdateAchievements(ConditionType.ITEM_EQUIP, 1);
        game.Play("run 2.3");
        missions.UpdateAchievements(ConditionType.ITEM_EQUIP, 2);
        missions.VerifyAchievements(null, true);
        game.Play("run 3");
        // The first report knew only of 1, and 2 were added while it was open. If its answer
        // replaced the local count, fewer than 3 would be left.
        Assert.Equal(3u, missions.GetAchievement("EQUIP_1")?.Point);

        // A battle is won, and missions are replaced, while the list of a new day is under way. Before it comes a report, which is
        // sent twice because the session has ended.
        game.Play("server delay?path=achieve&code=1&times=2", "server delay?path=achieve&code=1500", "later 90000", "run 0.5");
        missions.UpdateAchievements(ConditionType.STAGE_END, 3, "", "SUCCESS");
        var isReplaced = false;
        ServerCall.Send((http, answer) => http.ReqAchieveReset(1, answer), () => isReplaced = true);
        Assert.True(HeadlessGame.Until(() => isReplaced));
        // Taken after the replacement and before the delayed list has had its time to arrive. If
        // that list still held the old missions and were accepted, the ids would differ after the
        // run.
        var today = Today();
        game.Play("run 5");
        Assert.Equal(today, Today());
        Assert.Equal(3u, missions.GetAchievement("W_WIN")?.Point);

        List<string> Today() => missions.GetAchievementList("DAILY").ConvertAll(each => each.Id);
    }

    [Theory]
    [InlineData("taught", "play ways/newcomer.txt")]
    [InlineData("rich", "play ways/veteran.txt")]
    public void As_many_missions_are_new_as_the_question_says(string seed, string way)
    {
        using var game = new HeadlessGame(seed);
        game.Start();
        game.Play(way, "click Row/Feats", "wait ACHIEVEMENTS_DIALOG", "run 2", "click ACHIEVEMENTS_DIALOG/Tabs/DAILY", "run 1");
        var missions = AchievementManager.Instance!;
        var before = Today();
        game.Play("click Reset/Pay", "wait OptionalMessageBox", "run 0.5");
        // The question must be read before Yes closes it; the number in it is compared afterwards.
        var question = new InputDriver().TextOf(Loop.Find("OptionalMessageBox")!);
        game.Play("click Yes", "run 3");
        // Counts the ids that were not there before. If A, B, C became A, D, E, the question must
        // have said "Swap 2 of".
        Assert.Contains($"Swap {Today().Except(before).Count()} of", question);

        // With the day's last reward no new mission can come.
        missions.DailyReward = Ach.Orders.MostRewards;
        // DailyReward is set only on the client, so the open page must be told to draw itself
        // again before the button can show it.
        Loop.FindFirst<MainAchievementsDialog>()!.UpdateInfo();
        Assert.False(Loop.Find("Reset/Pay")!.Get<Button>()!.Enabled);

        List<string> Today() => missions.GetAchievementList("DAILY").ConvertAll(each => each.Id);
    }

    [Fact]
    public void A_reported_platform_achievement_goes_to_the_games_service()
    {
        using var game = new HeadlessGame("middle");
        game.Start();
        game.Play("play ways/veteran.txt");

        AchievementManager.Instance!.UpdateAchievement("PLATFORM_1", 1);
        AchievementManager.Instance.ReportUpdatedAchievements(null);

        // The service is observed through the event log, which is read again until the line
        // appears.
        Assert.True(HeadlessGame.Until(() => File.ReadAllText(EventLog.FilePath).Contains("games achievement earth_cleared 100")));
    }

    [Fact]
    public void A_new_captain_gets_no_missions_for_what_is_still_locked()
    {
        using var game = new HeadlessGame("taught");
        game.Start();
        game.Play("play ways/newcomer.txt");

        var orders = AchievementManager.Instance!.GetAchievementList("").Select(each => each.Id).ToList();
        // This comes first so that an empty list cannot pass the check for locked missions.
        Assert.Contains("W_WIN", orders);
        Assert.Empty(orders.Intersect(["D_ARENA", "D_BOSS", "W_ARENA", "W_BADGES"]));

        game.Play("click Row/Feats", "run 1", "click Tabs/BATTLE", "expect Rows/Row \"Win 15 battles\"", "gone StillLocked 0.1");
        // The query runs only when it is enumerated in the next statement, which must therefore
        // come before the tab changes.
        var chains = Loop.FindFirst<MainAchievementsDialog>()!.Node.GetAllBelow<AchievementInfo>().Select(row => row.AchievementId);
        Assert.Empty(chains.Intersect(["ARENA_1", "TAG_1", "ENDURE_1"]));
        game.Play("click Tabs/RVR", "wait StillLocked");
    }
}
