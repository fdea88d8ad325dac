/*
 * Builds scripts that bring the player into the middle of a jump, a voyage, a cannon shot or a
 * battle, and then disturbs them with seeded random presses. Press runs such a script, calls
 * PressAtRandom and hands over to ExpectHome, which backs out to the lobby. ExpectBattle disturbs
 * in the same way but waits for the battle instead. The scripts stop on purpose while something is
 * still under way, so their last step decides what the presses interrupt. The constructor has
 * already joined the realm war and left its map open.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Scene;
using OVMod.Tools.Driving;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

/// <summary>
/// Presses the lobby's bar, the back buttons and Esc at random while something is under way in one of the wars. Afterwards Esc
/// must still lead home, and no page may be left over.
/// </summary>
public sealed class WayOutTests : IDisposable
{
    private const string Home = "LOBBY_DIALOG";

    /// <summary>
    /// The step for the handle is optional, since the bar may be open or folded when a round
    /// begins.
    /// </summary>
    private static readonly string[] s_toRealm = ["maybe Handle", "run 0.5", "click Row/RvR", "wait RVR_MAP_DIALOG/Marks/Points/Point4", "run 2"];
    private static readonly string[] s_toSiege = ["maybe Handle", "run 0.5", "click Row/Siege", "wait Fleet/ShipInfo00", "run 2.5"];

    /// <summary>From the realm's board to a station of the siege, where a first ship joins.</summary>
    private static readonly string[] s_intoSiege =
    [
        "key Escape", "wait " + Home, "run 1", "click Row/Siege", "wait SIEGEWAR_STATION_DIALOG", "run 1.5", "click Details/Fleet/ShipInfo00", "play ways/siege-join.txt", "run 1",
    ];

    /// <summary>
    /// Ends as soon as the teleport page shows, with the jump still running. Callers that need the
    /// arrival add a "gone RVR_TELEPORT_DIALOG" step themselves.
    /// </summary>
    private static string[] JumpTo(int planet) =>
    [
        $"click Plates/Point{planet}", "wait Ways/Jump", "run 1", "click Ways/Jump", "wait CONSUME_MESSAGE_BOX", "run 0.5", "key Enter", "wait RVR_TELEPORT_DIALOG",
    ];

    private readonly HeadlessGame m_game = new("rich");
    private readonly InputDriver m_hands = new();

    public WayOutTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt", "click Row/RvR", "click Red/Front/Join", "wait RVR_MAP_DIALOG/Marks/Points/Point4", "run 2");
    }

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void Nothing_on_the_realms_board_leaves_a_page_behind()
    {
        // Press expects to begin at the lobby, while the constructor leaves the map open.
        m_game.Play("key Escape", "wait " + Home, "run 1");
        for (var round = 0; round < 3; round++)
        {
            // Alternates the target over the rounds: 3, 4, 3.
            var point = 3 + round % 2;
            // The round is also the seed of the presses, so a failing round can be repeated
            // exactly.
            Press(round, [.. s_toRealm, $"click Points/Point{point}", "click Voyage/Jump", "run 0.5", "key Enter", "wait RVR_TELEPORT_DIALOG"]);
            Press(round, [.. s_toRealm, "click Points/Point110", "wait RVR_CANNON_DIALOG", "run 1", "click TargetRows/Target", "wait RVR_CANNON_ACTIVATOR_DIALOG"]);
            Press(round, [.. s_toRealm, "click Points/Point1", "wait Voyage/Sail", "run 1", "click Voyage/Sail"]);
        }
    }

    [Fact]
    public void Nothing_on_the_sieges_board_leaves_a_page_behind()
    {
        // The first ship must join before the rounds, because the boards opened below work with a
        // fleet that has one.
        m_game.Play([.. s_intoSiege, "key Escape", "run 2", "key Escape", "wait " + Home, "run 1"]);
        for (var round = 0; round < 3; round++)
        {
            Press(round, ["click Row/Siege"]);
            Press(round, [.. s_toSiege, "click Plates/Point4", "wait Ways/Sail", "run 1", "click Ways/Sail", "wait CONSUME_MESSAGE_BOX", "run 0.5", "key Enter"]);
            // The server's clock and the game's offset are moved together, to 900, 1800 and 2700,
            // so that both sides keep the same time from round to round.
            m_game.Control($"clock?code={900 * (round + 1)}");
            UCTime.SetOffsetTime(900 * (round + 1));
            // The target alternates between points 3 and 5: round 1 gives 3 + 1 * 2 = 5.
            Press(round, [.. s_toSiege, .. JumpTo(3 + round % 2 * 2)]);
        }
    }

    [Theory]
    [InlineData("Attack", "DECK_RVR_TEAMPLAY_DIALOG")]
    [InlineData("Duel", "DECK_RVR_BATTLESHIP_DIALOG")]
    public void A_battle_that_was_granted_begins_whatever_is_pressed(string button, string deck)
    {
        // Fight is the last step, so the random presses start right after it, before the battle
        // has loaded.
        m_game.Play("click Points/Point4", "click Voyage/Jump", "run 0.5", "key Enter", "wait RVR_TELEPORT_DIALOG", "gone RVR_TELEPORT_DIALOG", "run 2",
            "click Side/" + button, "wait " + deck, "run 1.5", "click Fight");

        // The length of the button's name serves as seed, 6 for Attack and 4 for Duel, which gives
        // the two cases different presses.
        ExpectBattle(button.Length);
    }

    [Fact]
    public void So_does_a_battle_of_the_siege()
    {
        m_game.Play([.. s_intoSiege, "click ShipInfo00/Card/Deploy", "wait SIEGEWAR_UNIT_LOAD_DIALOG", "run 1", "click Unit0", "run 0.5", "click Units/Done", "gone SIEGEWAR_UNIT_LOAD_DIALOG",
            "key Escape", "run 2", .. JumpTo(3), "gone RVR_TELEPORT_DIALOG", "run 2", "click Details/Attack"]);
        ExpectBattle(3);
    }

    [Fact]
    public void A_duel_begins_also_when_the_store_has_covered_the_departing_ship()
    {
        // Instead of random presses, one chosen disturbance: the store is opened as soon as the
        // navigation bar has gone, and the duel must still start.
        m_game.Play("click Points/Point4", "click Voyage/Jump", "run 0.5", "key Enter", "wait RVR_TELEPORT_DIALOG", "gone RVR_TELEPORT_DIALOG", "run 2",
            "click Side/Duel", "wait DECK_RVR_BATTLESHIP_DIALOG", "run 1.5", "click Fight", "gone LOBBY_NAVIGATION_DIALOG", "click Gold/More");

        Assert.True(HeadlessGame.Until(static () => Play.Instance is not null));
    }

    /// <summary>
    /// The search for a match starts first, and the realm's point list is delayed before the realm
    /// is opened, so the match can come up while the map is still loading. After the match is left,
    /// a second visit must open the map normally. The script's steps are the whole check.
    /// </summary>
    [Fact]
    public void The_realm_war_opens_again_after_a_live_match_has_come_between() => m_game.Play(
        "key Escape", "wait " + Home, "run 1", "each step?code=40", "click Arena", "run 1", "click RTB_FOA", "wait Matching", "click Handle", "run 0.5",
        "server delay?path=rvr/pointlist&code=2000", "click Row/RvR", "server step?code=11000", "wait RTB_INFO_DIALOG", "run 3",
        "click RTB_INFO_DIALOG/NavigationBar/Back", "click Yes", "gone RTB_INFO_DIALOG", "run 1",
        "key Escape", "wait " + Home, "run 1", "click Row/RvR", "wait RVR_MAP_DIALOG");

    [Fact]
    public void A_restart_in_the_middle_of_a_jump_begins_with_a_lobby_of_its_own()
    {
        m_game.Play([.. s_intoSiege, "key Escape", "run 2", .. JumpTo(3)]);
        // JumpTo returned while the teleport page was up, so the restart falls into the jump.
        // Nothing of it may reach the new lobby.
        App.Restart();
        m_game.Play("run 1", "click Go", "wait LOBBY_NAVIGATION_DIALOG 60", "run 5");
        ExpectHome();
    }

    private void ExpectBattle(int seed)
    {
        PressAtRandom(new Random(seed), 40);

        Assert.True(HeadlessGame.Until(() => Play.Instance is not null));
        Assert.Empty(m_game.Errors);
    }

    /// <summary>Starts something from the lobby, presses at random while it runs, and looks for the way home.</summary>
    private void Press(int seed, string[] start)
    {
        m_game.Play(start);
        PressAtRandom(new Random(seed), 25);
        // Gives whatever was started time to finish, so that a page which opens late is caught by
        // the check below.
        m_game.Play("run 8");
        ExpectHome();
    }

    private void ExpectHome()
    {
        // At most twelve tries; if they do not suffice, the comparison of pages below fails. A
        // question with a No button is declined first, so that Escape reaches the page behind it.
        for (var presses = 0; presses < 12 && !IsHome(); presses++)
            m_game.Play("maybe Foot/No", "run 0.5", "key Escape", "run 1");
        // The last Escape may itself have raised a question, which is declined here before the
        // pages are compared.
        m_game.Play("maybe Foot/No", "run 1");

        Assert.Equal([Home], Pages());
        Assert.True(Loop.Find("Row") is { IsActive: true }, "the bar is gone");
        Assert.Empty(m_game.Errors);
    }

    private void PressAtRandom(Random random, int presses)
    {
        for (; presses > 0; presses--)
        {
            // Collected anew before each press, because the previous one may have changed the
            // pages. Only visible handles, back and home buttons and the entries of the bar
            // qualify.
            List<Node> ways = [.. Loop.FindAll<IClickable>().OfType<Component>().Where(control => control.IsRunning).Select(control => control.Node)
                .Where(node => m_hands.IsSeen(node) && (node.Name is "Handle" or "Back" or "Home" || node.Parent is { Name: "Row", Parent.Name: "Bar" }))];
            // With no control in sight Escape is the only way and no random number is drawn;
            // otherwise it is pressed one time in four.
            if (ways.Count == 0 || random.Next(4) == 0)
                m_hands.Key(nameof(Key.Escape), 0);
            else
                m_hands.Click(ways[random.Next(ways.Count)], out _);
            // The upper bound is exclusive, so 1 to 11 frames pass, 0.04 to 0.44 seconds. Such
            // short gaps let presses fall into pages that are still opening or closing.
            for (var frames = random.Next(1, 12); frames > 0; frames--)
                DriveScript.HeadlessFrame(0.04f);
        }
    }

    private static bool IsHome() => Pages() is [Home];

    /// <summary>The pages that can be seen.</summary>
    private static List<string> Pages() => [.. Loop.FindAll<Dialog>().Where(dialog => dialog is { UsingStack: true, IsRunning: true }).Select(dialog => dialog.Name)];
}
