/*
 * Takes a new player through the first start, restarts the application ten times and goes in
 * again. The persistent components and the account must then be those of the first time, and no
 * error may have been noted.
 */
using OVMod.Engine;
using OVMod.Network;
using OVMod.Scene;

namespace OVMod.Tests.Core;

public sealed class RoadTests : IDisposable
{
    private readonly Game m_game = new();

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void From_the_first_frame_to_the_lobby_and_after_ten_restarts_there_is_one_of_each_manager()
    {
        m_game.Start();
        m_game.Play("click Accept1", "click Accept2", "click Yes", "wait Skip 30", "click Skip", "click Guest", "click Go",
            "wait PLAYER_NAME_DIALOG", "click Name", "type Okoro", "click Submit", "wait HAND_TYPE_SELECT_DIALOG", "click Done", "wait Tunnel 60");
        var managers = Managers();
        var account = NetworkUserInfo.Instance.UserIdx;

        for (var i = 0; i < 10; i++)
        {
            App.Restart();
            Assert.True(Game.Until(() => Scene.Scene.CurInstance is Entry), "no restart");
            Assert.Null(PlayerManager.LocalPlayer);
            // The condition is never met, so the game runs for the whole limit: 0, then 0.5, up to
            // 4.5 in the last round.
            Game.Until(() => false, i / 2f); // at another step each time
        }

        m_game.Play("click Go", "wait Tunnel 60");
        Assert.Equal(managers, Managers());
        Assert.Equal(account, NetworkUserInfo.Instance.UserIdx);
        Assert.Empty(m_game.Errors);
    }

    /// <summary>
    /// Inactive components count too. A manager that is missing, doubled or in another place
    /// changes the text.
    /// </summary>
    private static string Managers() => string.Join(' ', Loop.Roots.Where(root => root.IsPersistent)
        .SelectMany(root => root.GetAllBelow<Component>(inactiveToo: true)).Select(component => component.GetType().Name));
}
