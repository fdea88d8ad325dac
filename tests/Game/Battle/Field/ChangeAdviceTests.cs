using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Tools.Arena;
using OVMod.UI;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class ChangeAdviceTests : StageTest
{
    [Fact]
    public void Whoever_stands_in_the_fire_is_told_in_time_which_key_brings_whom_and_nothing_when_nobody_is_fit()
    {
        GameRandom.Seed(1);
        var side = StageTrial.Begin(StageTable.Instance.Find("100105")!, 0).Participant!;
        side.SetControlType(Entity.ControlType.MANUAL);
        Assert.True(HeadlessGame.Until(() => side.GetActivatedCharacterEntity() is not null, 20));
        var first = side.GetActivatedCharacterEntity()!;
        var advice = Loop.FindFirst<ChangeAdvice>()!.Node;
        var plate = advice.Find("Change")!;
        Assert.True(HeadlessGame.Until(() => IsShown(), 60), "no advice");
        HeadlessGame.Until(() => false, 2.5f);
        Assert.True(first.Life > 0, "too late to react");

        var (key, name) = (plate.Find("Key/Cap")!.Get<Label>()!.Text, plate.Find("Name")!.Get<Label>()!.Text);
        Keyboard.Press(key == "2" ? Key.D2 : Key.D3);
        Assert.True(HeadlessGame.Until(() => side.GetActivatedCharacterEntity() is { } unit && unit != first, 5));
        Keyboard.ReleaseAll();
        Assert.Equal(name, side.GetCharacter(0)!.Name);

        var second = side.GetActivatedCharacterEntity()!;
        for (var slot = 1; side.GetCharacter(slot) is { } waiting; slot++)
            waiting.StatController.Life = 1;
        Assert.True(HeadlessGame.Until(() => second.Life == 0 || IsShown(), 90));
        Assert.Equal(0u, second.Life);

        bool IsShown() => plate.Get<Widget>()!.Alpha > 0.9f;
    }

    [Fact]
    public void The_advice_stays_until_a_weak_unit_is_changed_and_a_press_on_it_does_that()
    {
        GameRandom.Seed(1);
        var side = StageTrial.Begin(StageTable.Instance.Find("100105")!, 0).Participant!;
        side.SetControlType(Entity.ControlType.MANUAL);
        Assert.True(HeadlessGame.Until(() => side.GetActivatedCharacterEntity() is not null && Scene.Play.Instance!.IsPhasePlaying, 20));
        var unit = side.GetActivatedCharacterEntity()!;
        unit.IsSimulating = true;
        var plate = Loop.FindFirst<ChangeAdvice>()!.Node.Find("Change")!;
        List<int> toldAt = [];
        for (var percent = 60; percent > 3; percent--)
        {
            unit.Life = (uint)(unit.MaxLife * Math.Max(percent, 20) / 100); // from 20 % on nobody strikes the unit any more
            HeadlessGame.Until(static () => false, 1);
            if (plate.Get<Widget>()!.Alpha > 0)
                toldAt.Add(percent);
        }
        Assert.True(toldAt.Count > 25 && toldAt.Count == toldAt[0] - 3, string.Join(", ", toldAt));

        Pointer.Click(plate);
        Assert.True(HeadlessGame.Until(() => side.GetActivatedCharacterEntity() is { } next && next != unit, 5));
        HeadlessGame.Until(static () => false, 1);
        Assert.Equal(0, plate.Get<Widget>()!.Alpha);
    }
}
