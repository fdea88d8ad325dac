/*
 * Lets a script fidget through 400 random steps on a seeded game, with a driver that presses very
 * soon after a control can be reached. BriskHands plugs into DriveScript as its input driver:
 * Click presses by itself and notes buttons that ignored the press in Lost, while the other
 * gestures go to an ordinary InputDriver. The test then reads Lost, the game's errors and the
 * account audit, in that order.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Network;
using OVMod.Tools.Driving;

namespace OVMod.Tests.Journeys;

/// <summary>A brisk player wanders through the pages and tries whatever he has tried least.</summary>
public sealed class WanderTests
{
    [Theory]
    [InlineData("visitor", 1)]
    [InlineData("best", 2)]
    public void No_press_is_lost_on_any_page_and_game_and_server_agree_on_what_is_left(string seed, int luck)
    {
        using var game = new HeadlessGame(seed);
        game.Start();
        game.Play("play ways/veteran.txt");
        GameRandom.Seed(luck);
        var hands = new BriskHands();
        var said = new StringWriter();

        Assert.True(new DriveScript(hands, static () => { }, said).Play(["fidget 400 Logout Withdraw KOREAN ENGLISH Quality Support Forum Fight TryOut Ready RTB \"Leave the game\""]), $"{said}");

        Assert.True(hands.Lost.Count == 0, string.Join("\n", hands.Lost.Distinct()));
        Assert.Empty(game.Errors);
        // An answer still on its way could change one side's books, so the audit waits until no
        // request is pending.
        Assert.True(HeadlessGame.Until(static () => !HttpNetworkManager.IsWaiting));
        AccountAudit.MustAgree(HttpNetworkManager.Instance!, "a walk through the pages");
    }

    /// <summary>Presses so soon after a control came into reach that a player can just have seen it, or read what it costs.</summary>
    private sealed class BriskHands : IInputDriver
    {
        private const float Look = 0.3f, Read = 0.5f, Picture = 0.04f;

        private readonly InputDriver m_hands = new();

        /// <summary>The buttons that did not take a press.</summary>
        public List<string> Lost { get; } = [];

        public bool Click(Node target, out string fault)
        {
            if (!InputDriver.Reach(target, out var place, out fault))
                return false;
            // The wait advances in frames of 0.04: 8 frames for an ordinary control (8 × 0.04
            // passes 0.3) and 13 for a button that costs something.
            for (var t = 0f; t < (target.Get<Button>() is { Costs: true } ? Read : Look); t += Picture)
            {
                DriveScript.HeadlessFrame(Picture);
                // A control that shifts during the wait counts as a fault of the click, not as a
                // lost press.
                if (target.Alive() && InputDriver.Reach(target, out var now, out _) && now == place)
                    continue;
                fault = "moves or went out of reach";
                return false;
            }
            // Picked before the press, because the press itself may change what lies at that
            // place.
            var isMet = Picker.PickWidget(place) == target;
            Pointer.Down(place);
            DriveScript.HeadlessFrame(Picture);
            // Judged while the pointer is still down. If another widget covered the target, or the
            // target vanished or stopped running in that frame, the press is not counted as lost.
            if (isMet && target.Alive() && target.Get<Button>() is { IsRunning: true, IsHeld: false })
                Lost.Add(target.Path);
            Pointer.Up(place);
            DriveScript.HeadlessFrame(Picture);
            fault = "";
            return true;
        }

        public bool DoubleClick(Node target, out string fault) => m_hands.DoubleClick(target, out fault);

        public bool Drag(Node from, Node to, out string fault) => m_hands.Drag(from, to, out fault);

        public void Type(string text) => m_hands.Type(text);

        public bool Key(string name, float seconds) => m_hands.Key(name, seconds);

        public void Wheel(float steps) => m_hands.Wheel(steps);

        public string TextOf(Node node) => m_hands.TextOf(node);

        public bool IsSeen(Node node) => m_hands.IsSeen(node);

        public bool Shoot(string file) => m_hands.Shoot(file);
    }
}
