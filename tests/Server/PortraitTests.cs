/*
 * Compares the portrait that the game builds for an opponent with the icon that the server reports
 * for the same player id. One login collects three opponents: two from arena matchmaking, which
 * leaves them in PlayerManager, and one from the start of a realm battle.
 */
using Common;
using HttpRecvData;
using OVMod.Instance;
using OVMod.Network;
using OVMod.SubSystem;

namespace OVMod.Tests.Server;

public sealed class PortraitTests : IDisposable
{
    /// <summary>A planet of which both realms hold a part.</summary>
    private const uint Contested = 6;

    private readonly GameClient m_game = new();

    private HttpNetworkManager Http => m_game.Http;

    public void Dispose() => m_game.Dispose();

    [Fact]
    public void An_opponent_has_the_portrait_that_he_has_at_home()
    {
        m_game.Control("seed?key=rich");
        m_game.Login("observer");
        GameClient.Succeed(Http.ReqPlayerInfo);
        foreach (var type in Enum.GetValues<EPVP_TYPE>())
            GameClient.Succeed(done => Http.ReqPvpMaching((byte)type, 0, done));
        GameClient.Succeed(done => Http.ReqRvRJoin(EREALM_TYPE.REALM_RED, done));
        GameClient.Succeed(done => Http.ReqRvRMove(Contested, 1, 1, done));
        m_game.Control("clock?code=600");
        RvRRemotePlayer? rival = null;
        // The pattern reads "null or GaussPlayer", so the battle is started again until the
        // opponent is of another kind, at most 60 times.
        for (var tries = 0; tries < 60 && rival is null or GaussPlayer; tries++)
            rival = RvRSystem.BuildRvRRemotePlayer(null, ((SRvRStartRecv)GameClient.Succeed(done => Http.ReqRvRTeamplayStart(Contested, done))).PlayerInfo!.Value);

        Assert.All<Player>([PlayerManager.PvPTeamOpponentPlayer!, PlayerManager.PvPTagOpponentPlayer!, rival!], opponent =>
            Assert.Equal(((SViewPlayerRecv)GameClient.Succeed(done => Http.ReqViewPlayerInfo(opponent.Id, done))).PlayerInfo.Icon, opponent.RepresentImage));
    }
}
