/*
 * Plays one fight and checks when the advice to change units shows, whom it names and when it
 * goes. Fill sets a member's share of life; Notice lets the panels read it and then reports a hit
 * on the fighting unit. The steps share this fight, so each builds on the life and the change of
 * units left by the one before.
 */
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class ChangeAdviceTests : StageTest
{
    [Fact]
    public void At_half_of_its_life_a_unit_is_in_danger_and_the_advice_names_the_fittest_of_those_who_are_marked()
    {
        BeginFight("100101");
        var (hud, first) = (Loop.FindFirst<UnitPlayHud>()!, Unit);
        var plate = Loop.FindFirst<ChangeAdvice>()!.Node.Find("Change")!;
        var warning = hud.Node.Find("Warning")!;
        // Half the life is already danger and 0.7 is already fit. With 0.72 and 0.7 both are
        // marked and the greater share is named. A named of 0 means no advice.
        foreach (var (fighting, second, third, named) in new[] { (0.501, 1, 1, 0), (0.5, 0.69, 0.69, 0), (0.5, 0.69, 0.7, 3), (0.5, 0.72, 0.7, 2) })
        {
            Fill(0, fighting);
            Fill(1, second);
            Fill(2, third);
            Notice();
            Assert.Equal((fighting <= 0.5, named > 0 ? 1 : 0), (warning.IsActive, plate.Get<Widget>()!.Alpha));
            Assert.Equal(fighting > 0.5 ? 0 : new[] { second, third }.Count(static share => share >= 0.7), Marks());
            if (named > 0)
                Assert.Equal(($"{named}", Battle.Participant!.GetCharacter(named - 1)!.Name), (plate.Find("Key/Cap")!.Get<Label>()!.Text, plate.Find("Name")!.Get<Label>()!.Text));
        }

        // No hit is reported here. The third member still has 0.7 from the last row, so 0.69 loses
        // to it and 0.72 wins.
        foreach (var (second, key) in new[] { (0.69, "3"), (0.72, "2") }) // while it is shown
        {
            Fill(1, second);
            Wait(0.1f);
            Assert.Equal(key, plate.Find("Key/Cap")!.Get<Label>()!.Text);
        }

        hud.OnLocalCharacterHit(Unit, 1);
        Wait(0.04f);
        Assert.Equal(Vector3.One, plate.Scale); // it is announced once, not with each hit

        Pointer.Click(plate); // it is no button
        Wait(0.5f);
        Assert.Same(first, Unit);
        Keyboard.Tap(Key.D2);
        Assert.True(HeadlessGame.Until(() => Unit != first && plate.Get<Widget>()!.Alpha == 0, 3));
        Assert.False(warning.IsActive);

        Wait(1);
        Fill(0, 0.4);
        Fill(1, 1); // it has just left, and rests
        Fill(2, 0.5);
        Notice();
        Assert.Equal(0, plate.Get<Widget>()!.Alpha);
        Fill(2, 1);
        Notice();
        Assert.Equal(1, plate.Get<Widget>()!.Alpha);
        Fill(0, 1);
        Wait(0.4f);
        Assert.Equal(0, plate.Get<Widget>()!.Alpha);

        void Fill(int member, double share)
        {
            var stats = Battle.Participant!.GetCharacter(member)!.StatController;
            // Rounding keeps the limits exact: of 101, half becomes 50 and 0.7 becomes 71. For
            // 0.501 to stay above half the maximum must be large, as 1001 gives 501.
            stats.Life = (uint)(member == 0 ? Math.Floor(stats.MaxLife * share) : Math.Ceiling(stats.MaxLife * share));
        }

        void Notice()
        {
            Wait(0.04f); // the panels read the life
            hud.OnLocalCharacterHit(Unit, 1);
            Wait(0.4f);
        }

        int Marks() => hud.Node.EachBelow<CharInstanceStatusPanel>().ToArray().Count(static panel => panel.Node.Child("Ready") is { IsActive: true });
    }
}
