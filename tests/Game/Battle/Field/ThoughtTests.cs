/*
 * Checks three small parts of a fight on the shooting range, without a stage: how tactics pick a
 * target, how kills are counted, and which colour effect may cover another. The constructor opens
 * the range anew for each case, since xUnit creates an instance of the class for each.
 */
using OVMod.Engine;
using OVMod.Engine.Rendering;
using OVMod.Entity;
using OVMod.Field;
using static OVMod.Tests.Support.ShootingRange;

namespace OVMod.Tests.Game.Battle.Field;

public class ThoughtTests
{
    public ThoughtTests() => Open();

    [Theory]
    [InlineData(OVTactics.Type.NONE, 0)] // the nearest one
    [InlineData(OVTactics.Type.HIGH_ATK, 1)] // the first of equally good ones
    [InlineData(OVTactics.Type.LOW_ATK, 0)]
    [InlineData(OVTactics.Type.HIGH_DEF, 3)]
    [InlineData(OVTactics.Type.LOW_DEF, 0)]
    [InlineData(OVTactics.Type.MAX, 0)]
    public void Tactics_choose_the_target(OVTactics.Type tactics, int chosen)
    {
        var unit = AddTarget(Vector3.Zero, "Player");
        unit.m_tactics = tactics;
        List<Actor> targets = [];
        foreach (var (attack, armor) in new[] { (10, 0), (30, 0), (30, 0), (20, 50) })
        {
            // The list grows by one each round, so the targets stand at 3, 4, 5 and 6: index 0 is
            // the nearest, 1 and 2 tie for the highest attack, and only 3 has armor.
            var target = AddTarget(new(0, 0, 3 + targets.Count));
            target.Give(attack, armor);
            targets.Add(target);
        }
        Assert.Same(targets[chosen], OVTactics.FindProper(unit, targets));
        Assert.Null(OVTactics.FindProper(unit, []));
    }

    [Fact]
    public void Kills_are_counted_by_kind()
    {
        var told = new List<NpcBooster.Type>();
        KillingLogger.Initialize(told.Add);
        // The _Max kill raises the total to 4 but is not told to the listener, hence 3 calls.
        foreach (var type in new[] { NpcBooster.Type.Melee, NpcBooster.Type.Melee, NpcBooster.Type.StageBoss, NpcBooster.Type._Max })
            KillingLogger.KILL_ENEMY(type);
        Assert.Equal((4, 2, 1), (KillingLogger.Total, KillingLogger.COUNT(NpcBooster.Type.Melee), KillingLogger.COUNT(NpcBooster.Type.StageBoss)));
        Assert.Equal(3, told.Count);
    }

    [Fact]
    public void A_blow_never_covers_what_holds_a_unit()
    {
        var node = new Node("Unit");
        var view = new ModelView();
        node.Add(view);
        var effect = new ZIBMaterialEffect();
        node.Add(effect);
        Run(Tick);

        effect.OnHit(0.1f);
        Assert.Equal(OVMaterialEffect.Type.HIT, effect.Running);
        // This colour takes over from the hit, and the two calls of 5 seconds after it are
        // dropped, not queued: after 0.2 seconds the colour still runs, after 0.6 nothing does.
        effect.SetColor(new Color(1, 0, 0), 0.5f);
        effect.OnHit(5);
        effect.OnInvincible(5);
        Run(0.2f);
        Assert.Equal(OVMaterialEffect.Type.SPECIFY, effect.Running);
        Assert.True(view.Flash.R > 0 && view.Flash.G == 0);
        Run(0.4f);
        Assert.Equal(OVMaterialEffect.Type.NONE, effect.Running);
        Assert.Equal(Color.Clear, view.Flash);
    }
}
