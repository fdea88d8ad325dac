using OVMod.Cam;
using OVMod.Engine;
using OVMod.Engine.Ui;
using OVMod.Entity;

namespace OVMod.Tests.Game.Battle.Field;

public sealed class FramingTests : StageTest
{
    [Fact]
    public void The_camera_shows_a_target_behind_the_unit_and_does_not_overshoot_when_the_unit_rushes_there()
    {
        BeginFight("100110");
        var unit = Unit;
        List<Actor> foes = [];
        Assert.True(HeadlessGame.Until(() => (foes = [.. unit.FindNearestEnemyList(100) ?? []]).Count > 0));
        unit.SetPosition(unit.GetPosition() + new Vector3(0, 0, 5));
        HeadlessGame.Until(() =>
        {
            foreach (var foe in foes)
                foe.SetPosition(unit.GetPosition() + new Vector3(foe == foes[0] ? 0 : 40, 0, -7.6f));
            return false;
        }, 2.5f);
        float Height(Actor actor) => Controller.Active!.m_camera!.ToViewport(actor.GetPosition()).Y;
        var start = Height(unit);
        Assert.InRange(Height(foes[0]), 0.1f, start);

        Keyboard.Press(Key.Space);
        Assert.False(HeadlessGame.Until(() => Height(unit) > start + 0.03f, 2));
        Assert.True(unit.CalculateDistanceToTarget(foes[0]) < 3);
    }
}
