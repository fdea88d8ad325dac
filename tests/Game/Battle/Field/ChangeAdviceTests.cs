using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class ChangeAdviceTests : StageTest
{
    [Fact]
    public void At_half_of_its_life_a_unit_is_in_danger_and_the_advice_names_the_fittest_who_can_come()
    {
        BeginFight("100101");
        var (hud, first) = (Loop.FindFirst<UnitPlayHud>()!, Unit);
        var plate = Loop.FindFirst<ChangeAdvice>()!.Node.Find("Change")!;
        var warning = hud.Node.Find("Warning")!;
        Fill(0, 0.501f);
        Fill(1, 0.3f);
        Fill(2, 0.4f);
        Notice();
        Assert.Equal((false, 0, 0), (warning.IsActive, plate.Get<Widget>()!.Alpha, Marks()));

        Fill(0, 0.5f);
        Notice();
        Assert.Equal((true, 1, 0), (warning.IsActive, plate.Get<Widget>()!.Alpha, Marks()));
        Assert.Equal(("3", Battle.Participant!.GetCharacter(2)!.Name), (plate.Find("Key/Cap")!.Get<Label>()!.Text, plate.Find("Name")!.Get<Label>()!.Text));

        Fill(1, 0.71f);
        Notice();
        Assert.Equal((Battle.Participant.GetCharacter(1)!.Name, 1), (plate.Find("Name")!.Get<Label>()!.Text, Marks()));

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
