/*
 * Plays the war of the realms on a headless game, from voyages and cannons to team battles and
 * their reports. The constructor opens the realms' map and sails from point 100 to the contested
 * planet, where each test begins. Wait turns a request with a callback into a step that is
 * finished when it returns, and Meet builds on it to draw an opponent and enter the battle.
 * Opponent, battle point and stage are kept in static state of the game, so they have to be set
 * before the scene starts.
 */
using Common;
using OVMod.Data;
using OVMod.Engine;
using OVMod.Fx;
using OVMod.Network;
using OVMod.Scene;
using OVMod.Stats;
using OVMod.SubSystem;
using OVMod.UI;
using OVMod.UI.RvR;

namespace OVMod.Tests.Journeys;

public sealed class RealmBattleTests : IDisposable
{
    /// <summary>A planet without an event, of which both the other realm and the invaders hold a part.</summary>
    private const uint Contested = 6;
    private const uint NorthCannon = 110;
    private const uint Drain = 120;

    private readonly HeadlessGame m_game = new("middle");

    public RealmBattleTests()
    {
        m_game.Start();
        m_game.Play("play ways/veteran.txt", "click Row/RvR", "click Red/Front/Join", "wait RVR_MAP_DIALOG/Marks/Points/Point1", "run 2");
        // The voyage must have been accepted before the clock is moved, or the 300 seconds would
        // pass without a ship under way.
        Wait(done => War.MoveToBattlePoint(War.GetBattlePoint(100)!, War.GetBattlePoint(Contested)!, done));
        m_game.Play("later 300", "run 4", "maybe VOYAGE_RESULT_DIALOG/Plate/Ok", "run 1");
    }

    private static RvRSystem War => RvRSystem.Instance!;

    public void Dispose() => m_game.Dispose();

    [Theory]
    [InlineData(EREALM_TYPE.REALM_GAUSS, "Gauss")]
    [InlineData(EREALM_TYPE.REALM_BLUE, "Freedom Coalition")]
    public void Each_side_fights_with_its_own_element_and_supplies_and_both_in_the_planets_weather(EREALM_TYPE enemy, string announced)
    {
        // Supplied before the battle is entered, as the own unit is expected to carry SUP_ARMS as
        // soon as it stands there.
        Wait(done => War.SupplyItemToBattlePoint(War.GetBattlePoint(Contested)!, 1, 1, done));
        var battle = Meet(enemy);
        m_game.Play($"expect RVR_MATCH_INFO_DIALOG \"{announced}\"", "run 0.5", "key D2", "key D1", "gone RVR_MATCH_INFO_DIALOG", "run 0.2");

        var own = battle.Participant!.GetCharacter(0)!.GetEntity()!;
        // The unit that is looked at depends on the enemy: against Gauss it is a support unit,
        // otherwise the first character.
        var other = enemy == EREALM_TYPE.REALM_GAUSS ? battle.OpponentParticipant!.GetSupportUnit(2)! : battle.OpponentParticipant!.GetCharacter(0)!.GetEntity()!;
        // Works keeps only the buffs of weather and front and sorts them, so the order in which
        // they were given does not matter. ENV_CALM is common to both sides, while ELECTRO on the
        // other side agrees with the bonus type that Meet sets for the opponent.
        Assert.Equal(["ENV_CALM", "FRONT_COLD"], Works(own));
        Assert.Equal(["ENV_CALM", "FRONT_ELECTRO"], Works(other));
        Assert.Contains(own.StatController!.Buffs, buff => buff.Reference.Id == "SUP_ARMS");
        Assert.True(other.StatController!.GetStatValue(OVMod.Stats.Type.ELECTRO_AMI, ClampType.RAWFLOAT) >= 0.29f);
        Assert.Equal(1u, OVMod.Ach.AchievementManager.Instance!.GetAchievement("FRONT_1")?.Point);

        static IEnumerable<string> Works(OVMod.Entity.Actor unit) =>
            unit.StatController!.Buffs.Select(buff => buff.Reference.Id).Where(id => id.StartsWith("ENV", StringComparison.Ordinal) || id.StartsWith("FRONT", StringComparison.Ordinal)).Order();
    }

    [Fact]
    public void A_report_that_is_refused_is_told_and_leads_back_to_the_map()
    {
        Meet(EREALM_TYPE.REALM_GAUSS);
        // The refusal is ordered only when the battle is running and only for the command that
        // ends it, so the requests that lead into the battle are still answered as usual.
        m_game.Play("wait RVR_MATCH_INFO_DIALOG", "gone RVR_MATCH_INFO_DIALOG", "run 1", $"server refuse?path={HttpNetworkManager.Cmd_RvrEndTeamPlay}&code=100");

        Bus.Send(Message.LEVEL_CLEAR);

        m_game.Play("wait MessageBox", "run 0.5", "key Enter", "reach RVR_MAP_DIALOG COMMON_GUIDE_DIALOG");
        // An opponent left behind would also let a later Meet skip its draw, because its loop
        // stops at once when the realm already fits.
        Assert.Null(RvRSystem.Opponent);
    }

    [Fact]
    public void After_a_battle_without_a_warrant_the_result_says_why_it_pays_nothing()
    {
        // Uses up the warrants by starting battles and reporting them lost, until less than one is
        // left.
        while (PlayerManager.LocalPlayer!.RvRTicketCharger is { Current: >= 1 })
        {
            Wait(done => War.StartTeamBattle(Contested, null, done, null));
            Wait(done => War.EndTeamBattle(Contested, ERESULT_TYPE.Lose, 60, 0, _ => done(), null));
        }
        War.ResetBattleInfo();
        // The clock moves after the order to enter the field and before the wait for the scene, so
        // the battle begins without a warrant although one is there when it ends.
        Meet(EREALM_TYPE.REALM_GAUSS, () => m_game.Play("later 3600")); // a warrant comes back
        m_game.Play("wait RVR_MATCH_INFO_DIALOG", "gone RVR_MATCH_INFO_DIALOG", "run 1");

        Bus.Send(Message.LEVEL_FAILED);

        m_game.Play("wait PLAY_RVR_TEAM_MODE_RESULT_DIALOG", "run 3", "expect Ledger/Unpaid \"Without a warrant\"", "gone Ledger/Loot 0");
        // The warrant that came back meanwhile is still there, so the unpaid battle has not taken
        // it afterwards.
        Assert.Equal(1, (int)PlayerManager.LocalPlayer.RvRTicketCharger!.Current);
    }

    [Fact]
    public void A_captured_cannon_fires_at_a_planet_and_cannot_be_left_meanwhile()
    {
        var cannon = War.GetBattlePoint(NorthCannon)!;
        Wait(done => War.MoveToBattlePoint(War.GetBattlePoint(Contested)!, cannon, done));
        // The first voyage has moved the clocks 300 seconds forward.
        m_game.Control("clock?code=600");
        // The game's clock is already 300 seconds ahead, so 300 seconds after its present lie 600
        // after the system's clock. The new offset is thus 600, the same number that the server
        // has just been given.
        UCTime.SetOffsetTime((UCTime.AfterSeconds(300) - SystemClock.UtcNow).TotalSeconds);
        m_game.Play("run 4", "maybe VOYAGE_RESULT_DIALOG/Plate/Ok", "run 1");
        // Each round is a won ship battle that is started and reported without being played. A
        // cannon that already stands at 0.4 or more needs none.
        while (cannon.LocalStatus < 0.4f)
        {
            Wait(done => War.StartShipBattle(NorthCannon, done, null));
            Wait(done => War.EndShipBattle(NorthCannon, ERESULT_TYPE.Win, 60, _ => done(), null));
        }
        m_game.Play($"click Points/Point{NorthCannon}", "click TargetRows/Target", "wait Target/Fire", "run 1");
        // The target is asked of the open page, since the click above takes whichever row it finds
        // and names no planet.
        var target = Loop.FindFirst<CannonActivatorDialog>()!.Node.GetBelow<BattlePointInfo>()!.BattlePoint!;
        var before = target.RedPoint;

        m_game.Play("click Target/Fire", "run 3.2", "key Escape", "gone Bar/Handle 0", "run 0.1");
        LobbyNavigationDialog.OpenPage("Hangar", null);
        // The third attempt to get away, after Escape and the opening of another page. The beam
        // that is found next shows that all of them fell into the time of firing.
        Assert.False(DialogManager.Instance!.ClearStack());

        Assert.NotNull(Loop.FindFirst<GeroBeam>());
        Assert.True(target.RedPoint > before);
        // Once the shot is over the same key does close the page, and the beam must be gone with
        // it.
        m_game.Play("wait Target/Fire", "run 1", "key Escape", "gone RVR_CANNON_ACTIVATOR_DIALOG");
        Assert.Null(Loop.FindFirst<GeroBeam>());
    }

    [Fact]
    public void At_a_hole_the_ship_always_meets_something_and_the_game_tells_what_it_has_brought()
    {
        Wait(done => War.MoveToBattlePoint(War.GetBattlePoint(Contested)!, War.GetBattlePoint(Drain)!, done));
        m_game.Play("later 900", "wait VOYAGE_RESULT_DIALOG", "wait Prizes/Prize/Count", "run 4", "expect Plate/Words \".\"",
            "click VOYAGE_RESULT_DIALOG/Plate/Ok", "gone VOYAGE_RESULT_DIALOG", "run 1",
            $"click Points/Point{Drain}", "wait RVR_BLACKHOLE_DIALOG", "run 2", "key Escape", "gone RVR_BLACKHOLE_DIALOG", "run 2",
            "click Points/Point100", "wait RVR_SPACESHIP_DIALOG", "run 2", "key Escape", "gone RVR_SPACESHIP_DIALOG");
        AccountAudit.MustAgree(HttpNetworkManager.Instance!, "a voyage's event");
    }

    /// <summary>Repeats the request until the server has drawn an opponent of the wanted realm.</summary>
    private static RvRTeamplay Meet(EREALM_TYPE enemy, Action? launch = null)
    {
        // No request is sent if the present opponent is already of the wanted realm. After 60
        // draws without success the loop gives up and the assertion below it fails.
        for (var tries = 0; tries < 60 && RvRSystem.Opponent?.AssignedRealm != enemy; tries++)
            Wait(done => War.StartTeamBattle(Contested, null, done, null));
        Assert.Equal(enemy, RvRSystem.Opponent?.AssignedRealm);
        // Sets what the battle is to find when it starts: the place, the bonus types, the stage
        // and the prepared team. All of it has to come before the message that enters the field.
        War.CurBattlePoint = War.GetBattlePoint(Contested);
        (RvRSystem.LocalAttrBonusType, RvRSystem.OpponentAttrBonusType) = (RvRConfigure.AttrBonusType._None, RvRConfigure.AttrBonusType.Electro);
        Play.Stage = StageTable.Instance.Find(RvRConfigure.Instance!.m_unitBattleStage);
        PlayerManager.LocalPlayer!.TeamTable!.Prepare(Play.Stage);
        Bus.Send<Action?>(Message.ENTER_TO_FIELD, null);
        launch?.Invoke();
        Assert.True(HeadlessGame.Until(() => Play.Instance is RvRTeamplay));
        return (RvRTeamplay)Play.Instance!;
    }

    /// <summary>
    /// Runs the game until the callback has been called, which may also happen within begin itself.
    /// Callers that pass null for the failure see a refused request as a failed assertion here.
    /// </summary>
    private static void Wait(Action<Action> begin)
    {
        var isDone = false;
        begin(() => isDone = true);
        Assert.True(HeadlessGame.Until(() => isDone));
    }
}
