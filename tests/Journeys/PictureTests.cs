/*
 * Brings a headless game into a battle of a given class and counts the frames in which its
 * fighters are in the picture. A case either begins a stage directly in the arena or plays the
 * clicks of a captain up to the fight. One polled condition then both hands the player's side to
 * the AI and fills four counters until the result appears, and the shares made of them are judged
 * only afterwards.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Entity;
using OVMod.Scene;
using OVMod.Tools.Arena;
using OVMod.UI;

namespace OVMod.Tests.Journeys;

public sealed class PictureTests
{
    /// <param name="battle">The class of the battle's scene</param>
    /// <param name="way">The player's way there, or the id of a stage that no screen offers</param>
    [Theory]
    [InlineData("Adventure", "click LOBBY_DIALOG/Campaign", "wait Marks/Mark", "run 2", "click Go", "run 1", "click Fight", "click EPISODE_DIALOG/Ok")]
    [InlineData("Boss", "click Modes", "click Challenge", "click Cards/Boss", "run 1", "click Fight")]
    [InlineData("Survival", "click Modes", "click Challenge", "click Cards/Survival", "run 1", "click Fight")]
    [InlineData("Rob", "220101")]
    [InlineData("BThrough", "230101")]
    [InlineData("PvPTeamplay", "click Arena", "click Cards/Team", "click Ready", "wait OPPONENT_SEARCH_DIALOG", "gone OPPONENT_SEARCH_DIALOG", "click Fight")]
    [InlineData("PvPTagmatch", "click Arena", "click Cards/Tag", "click Ready", "wait OPPONENT_SEARCH_DIALOG", "gone OPPONENT_SEARCH_DIALOG", "click Fight")]
    [InlineData("RtB", "each step?code=40", "click Arena", "run 1", "click RTB_FOA")]
    [InlineData("RtB", "each step?code=40", "click Arena", "run 1", "click RTB_TEAMPLAY")]
    [InlineData("RvRTeamplay", "click Row/RvR", "click Red/Front/Join", "wait Marks/Points/Point1", "run 2", "click Points/Point1", "run 2", "click Side/Attack", "run 1", "click Front/Fight")]
    [InlineData("RvRShipPlay", "click Row/RvR", "click Red/Front/Join", "wait Marks/Points/Point4", "run 2", "click Points/Point4", "click Voyage/Jump", "run 1", "key Enter",
        "wait RVR_TELEPORT_DIALOG", "gone RVR_TELEPORT_DIALOG", "wait Voyage/Here", "run 2", "click Side/Duel", "run 1", "click Fight")]
    [InlineData("SiegeWarTagmatch", "click Row/Siege", "click Details/Fleet/ShipInfo00", "play ways/siege-join.txt", "run 1", "click ShipInfo00/Card/Deploy", "run 1", "click Unit0", "run 1",
        "click Units/Done", "gone SIEGEWAR_UNIT_LOAD_DIALOG", "click Voyage/Here", "gone SIEGEWAR_STATION_DIALOG", "run 2", "click Plates/Point3", "wait Ways/Sail", "run 1.5", "key Enter",
        "wait CONSUME_MESSAGE_BOX", "run 0.5", "key Enter", "gone SIEGEWAR_POINT_DIALOG", "later 650", "expect Fleet/ShipInfo00 \"Over\"", "click Plates/Point3", "run 1.5", "click Details/Attack")]
    public void From_its_start_to_the_page_of_its_result_a_battle_shows_its_fighters(string battle, params string[] way)
    {
        using var game = new HeadlessGame("middle");
        // A way with exactly one entry is a stage id, such as 220101; any longer one is a list of
        // script steps.
        if (way is [var stage])
        {
            game.Start("Arena");
            ArenaFights.Open();
            StageTrial.Begin(StageTable.Instance.Find(stage)!, 0);
        }
        else
        {
            game.Start();
            game.Play(["play ways/veteran.txt", .. way]);
        }
        Assert.True(HeadlessGame.Until(() => Play.Instance.Alive(), 90));
        var scene = Play.Instance!;
        Assert.Equal(battle, scene.GetType().Name);

        var (fight, both, rest, any) = (0, 0, 0, 0);
        Assert.True(HeadlessGame.Until(() =>
        {
            // The test gives no orders during the fight, so the AI has to play the player's side.
            if (scene.IsPlaying)
                scene.Participant!.SetControlType(ControlType.AI);
            // The scene's own camera counts only while its node is active; otherwise the first
            // camera found is the eye.
            var eye = scene.m_mainCamera is { Node.IsActive: true } main ? main : Loop.FindFirst<Camera>()!;
            // In view means between 0 and 1 both across and up, and in front of the camera: a
            // point at X 1.2 is out, and so is one behind the eye.
            var sides = Loop.FindAll<Actor>().Where(actor => actor.Node.IsActive).ToLookup(actor => actor.Node.Layer, actor => eye.ToViewport(actor.HitPosition) is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 });
            // Holds one entry for each side that has active actors, true if at least one of them
            // is in view. A side without any is left out and so cannot count as unseen.
            bool[] seen = [.. new[] { "Player", "Enemy" }.Select(Layers.Index).Where(sides.Contains).Select(side => sides[side].Contains(true))];
            if (scene.CurStateName == "progress")
                (fight, both) = (fight + 1, both + (seen.Contains(false) ? 0 : 1));
            else
                (rest, any) = (rest + 1, any + (seen.Contains(true) ? 1 : 0));
            return scene.CurStateName == "close" || Loop.FindAll<Dialog>().Exists(page => page is PlayResultDialog or RtBResultDialog or SiegeWarResultDialog);
        }, 400));

        // The comparison is strict, so a battle that never reached its fight fails as well, since
        // 0 is not greater than 0. Of 1000 frames at least 951 must show both sides.
        Assert.True(both > 0.95f * fight, $"Both sides are seen in {both} of {fight} frames of the fight");
        // A duel of battleships begins with empty space, into which they arrive.
        Assert.True(any > 0.8f * rest, $"Somebody is seen in {any} of {rest} frames before and after the fight");
    }
}
