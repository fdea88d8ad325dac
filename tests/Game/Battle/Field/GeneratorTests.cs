using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

/// <summary>Stages whose phases also end by their time.</summary>
public sealed class GeneratorTests : StageTest
{
    private static readonly Key[] s_round = [Key.W, Key.D, Key.S, Key.A];

    /// <summary>The player follows the advice to change units, so that only the loss of the generator or of the whole team can end the stage early.</summary>
    [Theory]
    [InlineData("100104", 0, false)]
    [InlineData("100104", 1, true)]
    [InlineData("110104", 2, false)]
    [InlineData("120104", 0, true)]
    [InlineData("100310", 1, false)]
    [InlineData("100310", 2, true)]
    [InlineData("110310", 0, true)]
    [InlineData("120310", 1, false)]
    public void A_generator_is_lost_by_who_stands_by_or_runs_about_and_strikes_nobody(string stage, int leader, bool runs)
    {
        const float turn = 0.8f;
        Begin(stage, leader);

        Assert.True(HeadlessGame.Until(() =>
        {
            if (Battle.CurStateName is "clear" or "fail" || Battle.IsPhasePlaying && Unit is { Life: 0 })
                return true;
            if (!Battle.IsPhasePlaying)
                return false;
            Keyboard.ReleaseAll();
            if (Loop.FindFirst<ChangeAdvice>() is { IsShown: true } advice)
                Keyboard.Tap(advice.Node.Find("Change/Key/Cap")!.Get<Label>()!.Text == "2" ? Key.D2 : Key.D3);
            if (runs)
                Keyboard.Press(s_round[(int)(Battle.PlayTime / turn) % s_round.Length]);
            return false;
        }, 300));

        Keyboard.ReleaseAll();
        Assert.NotEqual("clear", Battle.CurStateName);
    }
}
