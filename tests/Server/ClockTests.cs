namespace OVMod.Tests.Server;

public sealed class ClockTests
{
    private const int Day = 86400;

    [Fact]
    public void After_a_year_ahead_and_back_energy_refills_and_no_day_is_paid_twice()
    {
        using var game = new GameClient();
        game.Login("traveller");
        game.Control($"clock?code={365 * Day}");
        var stage = Data.StageTable.Instance.GetStageList("PVE")[0];
        GameClient.Succeed(game.Http.ReqPlayerInfo);
        Assert.Equal(1, GameClient.Succeed(done => game.Http.ReqAttend(done)).Code);
        while (GameClient.Ask(done => game.Http.ReqPveStart(stage, PlayerManager.LocalPlayer!.ActiveTeam!, [], done)).isSuccess)
        {
        }

        game.Control("clock?code=0");
        Assert.False(GameClient.Ask(done => game.Http.ReqPveStart(stage, PlayerManager.LocalPlayer!.ActiveTeam!, [], done)).isSuccess);
        game.Control($"clock?code={3 * Day}");
        GameClient.Succeed(done => game.Http.ReqPveStart(stage, PlayerManager.LocalPlayer!.ActiveTeam!, [], done));
        game.Control($"clock?code={365 * Day}");
        Assert.Equal(0, GameClient.Succeed(done => game.Http.ReqAttend(done)).Code);
    }
}
