/*
 * Starts one stage and checks, as the loop runs, which actors have a model view whose silhouette
 * has an alpha above zero. That set must equal the active unit and its target, so a third marked
 * actor fails it too. After a defeat it must be empty.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Engine.Ui;
using OVMod.Entity;
using OVMod.Scene;
using OVMod.Tools.Arena;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>In a real stage the player's unit and its target are seen through whatever hides them, and nothing else is.</summary>
public sealed class SightTests : StageTest
{
    [Fact]
    public void The_silhouettes_follow_the_unit_and_its_target_and_end_with_the_battle()
    {
        GameRandom.Seed(1);
        var scene = StageTrial.Begin(StageTable.Instance.Find("100102")!, 0);
        // The inherited Unit reads Battle, which only Begin sets, so the scene is asked instead,
        // anew on each call because a relief changes the unit.
        Actor Unit() => scene.Participant!.GetActivatedCharacterEntity()!;
        bool AreBothMarked() => Unit().Target is { } target && Marked().SetEquals([Unit(), target]);
        Assert.True(HeadlessGame.Until(() => scene.IsPhasePlaying && AreBothMarked(), 30));

        var first = Unit();
        Keyboard.Tap(Key.D2);
        Assert.True(HeadlessGame.Until(() => Unit() != first && AreBothMarked(), 15));

        Play.Lose("DEFEAT_TIME");
        Assert.True(HeadlessGame.Until(() => !scene.IsPlaying && Marked().Count == 0, 3));
    }

    private static HashSet<Actor> Marked() => [.. Loop.FindAll<Actor>().Where(unit => unit.Node.GetAllBelow<ModelView>().Exists(view => view.Silhouette.A > 0))];
}
