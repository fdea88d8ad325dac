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
        foreach (var (fighting, second, third, named) in new[] { (0.501f, 1, 1, 0), (0.5f, 0.69f, 0.69f, 0), (0.5f, 0.69f, 0.71f, 3), (0.5f, 0.72f, 0.71f, 2) })
        {
            Fill(0, fighting);
            Fill(1, second);
            Fill(2, third);
            Notice();
            Assert.Equal((fighting <= 0.5f, named > 0 ? 1 : 0), (warning.IsActive, plate.Get<Widget>()!.Alpha));
            Assert.Equal(fighting > 0.5f ? 0 : new[] { second, third }.Count(static share => share > 0.7f), Marks());
            if (named > 0)
                Assert.Equal(($"{named}", Battle.Participant!.GetCharacter(named - 1)!.Name), (plate.Find("Key/Cap")!.Get<Label>()!.Text, plate.Find("Name")!.Get<Label>()!.Text));
        }

        Pointer.Click(plate);
        Assert.True(HeadlessGame.Until(() => Unit != first && plate.Get<Widget>()!.Alpha == 0, 3));
        Assert.False(warning.IsActive);

        void Fill(int member, float share)
        {
            var stats = Battle.Participant!.GetCharacter(member)!.StatController;
            stats.Life = (uint)(stats.MaxLife * share);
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
