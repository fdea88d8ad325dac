using OVMod.Engine;
using OVMod.Tools.Captain;

namespace OVMod.Tests.Journeys;

public sealed class CaptainTests
{
    /// <summary>Covers the lessons, the first world with its bosses, a promotion, and the modes that are unlocked on the way.</summary>
    [Fact]
    public void The_playing_captain_wins_the_first_world_without_a_stall_or_an_error()
    {
        using var game = new HeadlessGame("new");
        game.Start();
        var log = new StringWriter();
        var bridge = new Bridge(Restart, order =>
        {
            game.Control(order);
            return true;
        });

        Assert.True(new PlayingCaptain(new CaptainOrders("mistral") { Until = "100111" }, bridge, log).Play(), log.ToString());
        Assert.All(Bridge.Crew, unit => Assert.InRange((int)unit.Level, 8, 20));

        void Restart()
        {
            Loop.TellQuitting();
            Loop.Reset();
            game.Start();
        }
    }
}
