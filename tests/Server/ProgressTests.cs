/*
 * Runs the client's achievement manager and store against a real server, on a fresh login for each
 * test. The constructor registers the subsystems, seeds the server, logs in and loads the player
 * before a test touches either system. Both systems answer through callbacks, which Wait turns
 * into blocking steps, so each test reads as a plain sequence. The tests move the server's clock
 * where a result depends on time.
 */
using Common;
using OVMod.Ach;
using OVMod.Engine;
using OVMod.SubSystem;

namespace OVMod.Tests.Server;

/// <summary>Tests achievements and stores with the client's systems and the real server.</summary>
public sealed class ProgressTests : IDisposable
{
    private readonly GameClient m_game = new();
    private readonly AchievementManager m_achievements = new Node("Achievements").Add<AchievementManager>();

    public ProgressTests()
    {
        // Must come before GetSystem below, which looks up the store among the registered
        // subsystems.
        OVMod.Scene.Entry.RegisterSubsystems();
        m_game.Control("seed?key=middle");
        m_game.Login("achiever");
        GameClient.Succeed(m_game.Http.ReqPlayerInfo);
        GameClient.Succeed(m_game.Http.ReqTutorialList);
        Manager.GetSystem<Store>()!.Reset();
    }

    public void Dispose()
    {
        // Undone in reverse: the achievement system and its node go before the game client that
        // they were used with.
        AchievementManager.ResetSystem();
        m_achievements.Node.Destroy();
        m_game.Dispose();
    }

    [Fact]
    public void What_a_player_does_completes_achievements_which_pay_once_and_open_the_next()
    {
        Wait(done => m_achievements.Initialize(done));
        Assert.InRange(m_achievements.GetAchievementList("DAILY").Count, 1, 10);
        var weapon = PlayerManager.LocalPlayer!.Inventory.GetList().Find(item => item.RefId == "WP_THUNDER_1")!;
        // This upgrade is what completes ITEMUP_1, checked at the end of the test.
        GameClient.Succeed(done => m_game.Http.ReqItemUpgrade(weapon, 10, done));
        m_achievements.PLAYER_LEVEL();
        Wait(done => m_achievements.VerifyAchievements(done, true));
        Assert.True(m_achievements.HasCompletedAchievement("GROWTH"));
        // LEVEL_1 is complete but not yet claimed, and until then its successor stays closed.
        Assert.False(m_achievements.IsOpened(OVMod.Data.AchievementTable.Instance.Find("LEVEL_2")!));

        var gold = PlayerManager.LocalPlayer!.CashPoints;
        // Stays null until the callback of Claim has run, which makes it the signal to wait for.
        SAsset? reward = null;
        m_achievements.Claim(m_achievements.GetAchievement("LEVEL_1")!, answer => reward = answer.DataAsset);
        Assert.True(GameClient.Until(() => reward is not null));
        // These 12 are crystals paid as the reward; the 12 further down is progress in Point.
        Assert.Equal(gold + 12, PlayerManager.LocalPlayer!.CashPoints);
        Assert.True(m_achievements.IsReceivedReward("LEVEL_1"));

        // The next achievement of the series begins with the present progress, and a newly loaded list contains the same.
        Wait(done => m_achievements.VerifyAchievements(done, false));
        Assert.Equal(12u, m_achievements.GetAchievement("LEVEL_2")!.Point);
        GameClient.Succeed(m_game.Http.ReqAchieveList);
        Assert.Equal(12u, m_achievements.GetAchievement("LEVEL_2")!.Point);
        Assert.True(m_achievements.GetAchievement("ITEMUP_1")!.IsCompletion);
        Assert.True(m_achievements.IsReceivedReward("LEVEL_1"));
    }

    [Fact]
    public void Levels_count_for_the_unit_that_has_them_and_nothing_counts_during_the_lessons()
    {
        Wait(done => m_achievements.Initialize(done));
        // The unit with the highest level gives the largest progress that this account can report.
        var unit = PlayerManager.LocalPlayer!.CharacterInventory.GetList().MaxBy(each => each.Level)!;
        var row = OVMod.Data.AchievementTable.Instance.GetList(ConditionType.CHARACTER_LEVEL)![0];

        m_achievements.Enable(false);
        Assert.False(m_achievements.CHARACTER_LEVEL(unit));
        m_achievements.Enable(true);
        Assert.True(m_achievements.CHARACTER_LEVEL(unit));
        // Progress stops at the row's target: a unit of level 15 counts as 10 where the row asks
        // for 10.
        Assert.Equal(Math.Min(unit.Level, row.Point), m_achievements.GetAchievement(row.Id)!.Point);
    }

    [Theory]
    [InlineData("LEVEL", "1", "99")]
    [InlineData("Stage", "100101", "100711")]
    [InlineData("UNIT", "3", "500")]
    [InlineData("UNIT_LEVEL", "5", "500")]
    [InlineData("UNIT_GRADE", "1", "9")]
    public void A_condition_of_a_purchase_is_met_by_what_the_captain_has(string parameter, string met, string notMet)
    {
        // Loads the stage records before the conditions are checked, one of which is about stages.
        GameClient.Succeed(m_game.Http.ReqPvERecord);

        Assert.True(Store.CheckConditions(parameter, met));
        Assert.False(Store.CheckConditions(parameter, notMet));
        // Names of conditions are case-sensitive: "stage" is not met even where "Stage" is.
        Assert.False(Store.CheckConditions(parameter.ToLowerInvariant(), met));
    }

    [Fact]
    public void A_limited_product_is_sold_out_until_its_pause_and_its_day_are_over()
    {
        var store = Manager.GetSystem<Store>()!;
        // Find is called only after the list has arrived.
        Wait(done => store.UpdateList(_ => done()));
        var product = store.Find("ENERGY_GIFT")!;
        Assert.True(product.IsPurchasable);
        Assert.Equal("ENERGY_TICKET", product.Category);
        Wait(done => store.Purchase(product, reward =>
        {
            Assert.NotNull(reward);
            done();
        }));
        Assert.Equal((1u, false), (product.PurchasedCount, product.IsPurchasable));
        // A refused purchase still calls back, with null as the reward. Without that call the wait
        // would fail.
        Wait(done => store.Purchase(product, reward =>
        {
            Assert.Null(reward);
            done();
        }));
        m_game.Control("clock?code=700");
        // The list is not updated after the clock moves, so the purchase must succeed without a
        // new one.
        Wait(done => store.Purchase(product, _ => done()));
        Assert.Equal(2u, product.PurchasedCount);
    }

    [Fact]
    public void A_decal_that_the_captain_has_is_sold_out_and_costs_nothing()
    {
        var store = Manager.GetSystem<Store>()!;
        Wait(done => store.UpdateList(_ => done()));
        var coins = PlayerManager.LocalPlayer!.GamePoints;

        Assert.False(store.Find("DECAL_ANCHOR")!.IsPurchasable);
        Assert.True(store.Find("DECAL_WAVE")!.IsPurchasable);
        // The purchase must call back even though nothing is sold; only then are the coins
        // compared.
        Wait(done => store.Purchase(store.Find("DECAL_ANCHOR")!, _ => done()));
        Assert.Equal(coins, PlayerManager.LocalPlayer!.GamePoints);
    }

    /// <summary>
    /// Adapts calls that also return a bool, which is dropped. The braces matter: without them the
    /// lambda would return a value, the compiler would choose this overload again, and the method
    /// would call itself without end.
    /// </summary>
    private static void Wait(Func<Action, bool> act) => Wait(done => { act(done); });

    /// <summary>
    /// The flag is set by the callback, which may run at once or later. A callback that does not
    /// come in time fails the test here.
    /// </summary>
    private static void Wait(Action<Action> act)
    {
        var isDone = false;
        act(() => isDone = true);
        Assert.True(GameClient.Until(() => isDone));
    }
}
