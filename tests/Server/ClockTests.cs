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

    [Fact]
    public void A_day_back_and_forward_again_renews_nothing()
    {
        using var game = new GameClient();
        game.Login("pendulum");
        var noon = (int)(DateTime.UtcNow.Date.AddDays(1.5) - DateTime.UtcNow).TotalSeconds;
        game.Control($"clock?code={noon - 100}");
        Assert.Equal(0u, Report(0));
        game.Control($"clock?code={noon}");
        Assert.Equal(60u, Report(60));
        var product = new Common.SProduct(new() { ProductRefId = "LIMITED_TAPE" });
        GameClient.Succeed(done => game.Http.ReqProductPurchase(product, done));

        foreach (var time in (int[])[noon - Day, noon])
        {
            game.Control($"clock?code={time}");
            Assert.False(GameClient.Ask(done => game.Http.ReqProductPurchase(product, done)).isSuccess);
            Assert.Equal(60u, Report(0));
        }
        game.Control($"clock?code={noon + Day}");
        GameClient.Succeed(done => game.Http.ReqProductPurchase(product, done));
        Assert.Equal(0u, Report(0));

        uint Report(uint seconds) => ((HttpRecvData.SContactRecv)GameClient.Succeed(done => game.Http.ReqContactReward(seconds, 0, done))).PlayTime;
    }
}
