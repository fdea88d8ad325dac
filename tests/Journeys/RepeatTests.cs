/*
 * Plays the same campaign battle twice with equal seeds but a different pause before it, and
 * compares the two records line by line. Fight writes down the units at regular moments and the
 * loot at the end, so the first unequal line shows when the runs parted.
 */
using System.Text;
using OVMod.Engine;
using OVMod.Entity;

namespace OVMod.Tests.Journeys;

public sealed class RepeatTests
{
    /// <summary>The second run reaches the battle later and under another load, as runs do.</summary>
    [Fact]
    public void The_same_seed_repeats_a_battle_and_what_the_server_draws()
    {
        var first = Fight("run 0.08");
        var second = Fight("run 1.36");

        // Zip ends with the shorter record, hence the comparison with the longer one: records of
        // 120 and 121 lines agree in 120 at most and fail.
        var different = first.Zip(second).TakeWhile(pair => pair.First == pair.Second).Count();
        Assert.True(first.Count > 100);
        Assert.True(different == Math.Max(first.Count, second.Count), $"Different from moment {different} of {first.Count} and {second.Count} on:\n{first.ElementAtOrDefault(different)}\n{second.ElementAtOrDefault(different)}");
    }

    /// <summary>Fights the first stage on automatic control. Returns where all stand and what life they have, a few times a second, and at last the loot.</summary>
    private static List<string> Fight(string pause)
    {
        using var game = new HeadlessGame("taught", "--luck", "7");
        game.Start();
        GameRandom.SeedBattles(7);
        game.Play("play ways/newcomer.txt", pause, "click LOBBY_DIALOG/Campaign", "wait Marks/Mark 10", "run 2", "click Go", "wait DECK_PVE_ADVENTURE_DIALOG", "run 1", "click Fight",
            "click EPISODE_DIALOG/Ok");
        var seen = new List<string>();
        Assert.True(HeadlessGame.Until(() => Scene.Play.Instance is { IsPhasePlaying: true }));
        Scene.Play.Instance!.Participant!.SetControlType(ControlType.AI);
        for (var tick = 0; tick < 25 * 300 && Scene.Play.Instance.OrNull() is { CurStateName: not ("clear" or "fail") }; tick++)
        {
            // The condition is never true, so this only lets 0.04 seconds pass. 25 ticks make a
            // second, the loop lasts 300 seconds at most, and every tenth tick is recorded, which
            // is one moment per 0.4 seconds.
            HeadlessGame.Until(static () => false, 0.04f);
            if (tick % 10 != 0)
                continue;
            // The number of draws reveals an additional random draw even while all units still
            // stand alike.
            var moment = new StringBuilder($"{tick}, {GameRandom.Draws} draws:");
            foreach (var unit in Loop.FindAll<Actor>())
                moment.Append($" {unit.Node.Name} {unit.Node.WorldPosition:0.000} {unit.Life}");
            seen.Add(moment.ToString());
        }
        game.Play("wait PLAY_MISSION_SUCCESS_DIALOG 30");
        var player = PlayerManager.LocalPlayer!;
        seen.Add(string.Join(' ', player.Inventory.GetList().Select(item => $"{item.RefId} {item.Count}").Order().Append($"{player.GamePoints} coins")));
        return seen;
    }
}
