/*
 * Fires shots parsed from short markup at dummy targets and checks who is hit, how long a shot
 * lives and how the pool hands its nodes out again. The constructor opens the range anew for each
 * case, since xUnit builds an instance per case. Shots advance only while Run or Loop.Frame passes
 * time. The pool is reached through static calls, so the expected names and counts hold only if
 * nothing from an earlier case is left in it.
 */
using OVMod.Engine;
using static OVMod.Tests.Support.ShootingRange;

namespace OVMod.Tests.Game.Battle.Field;

public class DamagerTests
{
    public DamagerTests() => Open();

    /// <summary>Two targets in a row, one beside them, and a wall behind the second.</summary>
    [Theory]
    [InlineData("""<S is="OVProjectile" speed="10" distance="12" radius=".3"/>""", 1, 0, 0)]
    [InlineData("""<S is="OVProjectile" speed="10" distance="12" radius=".3" pierce="true"/>""", 1, 1, 1)]
    [InlineData("""<S is="OVExplosive" immediately="true" radius="4"/>""", 1, 0, 0)]
    [InlineData("""<S is="OVExplosive" immediately="true" radius="6"/>""", 1, 1, 0)]
    [InlineData("""<S is="OVBeam" distance="10" radius="1" pierce="true" lifeTime=".2"/>""", 1, 1, 1)]
    [InlineData("""<S is="OVProjectile" speed="10" distance="2" radius=".3"/>""", 0, 0, 0)]
    public void Each_kind_strikes_whom_it_should(string shot, int first, int second, int behindWall)
    {
        // The targets stand at 3, 6 and 9. Radius 4 reaches the first, radius 6 also the second,
        // and a range of 2 ends before the first. The wall at 7.5 does not stop what pierces.
        Dummy shooter = AddTarget(new(0, 0, -20), "Player"), one = AddTarget(new(0, 0, 3)), two = AddTarget(new(0, 0, 6)), three = AddTarget(new(0, 0, 9));
        AddWall(new(0, 0, 7.5f), new(4, 4, 0.2f));

        Fire(Parse(shot), shooter);
        Run(3);

        Assert.Equal((first, second, behindWall), (one.Hits, two.Hits, three.Hits));
        // The longest flight, 12 at speed 10, takes about 1.2 s, so after 3 s nothing may still be
        // out of the pool.
        Assert.Equal(0, OVPoolManager.ActivatedCount);
    }

    [Theory]
    [InlineData(false, 3, 1)] // hits a target: the explosion does the damage, the shell itself does not
    [InlineData(false, 40, 0)] // hits nothing, and does not explode at the end of its range
    [InlineData(true, 40, 0)]
    public void A_shell_bursts_once(bool isBomb, float distance, int hits)
    {
        Dummy shooter = AddTarget(new(0, 0, -20), "Player"), target = AddTarget(new(0, 0, distance));
        var burst = Parse("""<Burst is="OVExplosive" immediately="true" radius="1"/>""");
        var shell = Fire(Parse("""<Shell is="OVProjectile" speed="10" distance="5" radius=".3"/>"""), shooter);
        (shell.m_subDamagerPrefab, shell.m_isSelfDestruct) = (burst, isBomb);
        var bursts = 0;
        for (var i = 0; i < 50; i++)
        {
            Run(Tick);
            // This counts frames with an active burst, so one burst that stayed for two frames
            // would fail too. The exact type keeps derived explosives out.
            bursts += Loop.FindFirst<OVExplosive>() is { } found && found.GetType() == typeof(OVExplosive) && found.Node.IsActive ? 1 : 0;
        }

        Assert.Equal(hits, target.Hits);
        Assert.Equal(isBomb || hits > 0 ? 1 : 0, bursts);
    }

    [Fact]
    public void What_one_shooter_changes_ends_with_his_shot()
    {
        var shooter = AddTarget(new(0, 0, -20), "Player");
        var missile = Parse("""<M is="Missile" speed="10" distance="10"/>""");

        var first = Fire(missile, shooter, range: 20);
        // The range given to Fire replaces the template's 10: 20 / 10 * 1.35 is 2.7 s. The 3 s
        // that follow let the shot return, so the next one reuses the instance and must be back at
        // 1.35 s.
        Assert.Equal(20 / 10f * 1.35f, first.m_lifeTime, 4);
        Run(3);
        var second = Fire(missile, shooter);

        Assert.Same(first, second);
        Assert.Equal(10 / 10f * 1.35f, second.m_lifeTime, 4);
    }

    [Fact]
    public void A_guided_shot_turns_after_its_target_and_looks_for_another_when_that_goes()
    {
        Dummy shooter = AddTarget(new(0, 0, -20), "Player"), one = AddTarget(new(4, 0, 8)), two = AddTarget(new(-4, 0, 9));
        Fire(Parse("""<G is="OVGuidedProjectile" speed="8" distance="30" radius=".3"/>"""), shooter);
        // At speed 8 the shot has covered 4.8 of the roughly 8.9 to the first target, so it is
        // still in flight.
        Run(0.6f);
        Assert.True(one.IsHolding());

        one.Node.DestroyNow();
        Run(3);

        Assert.Equal(1, two.Hits);
        Assert.False(two.IsHolding());
    }

    [Fact]
    public void The_pool_keeps_what_comes_back_and_forgets_what_is_lost()
    {
        var template = Parse("""<Spark is="OVBlink"/>""");
        Node one = OVPoolManager.Spawn(template)!, two = OVPoolManager.Spawn(template)!;
        Assert.Equal(("Spark_0", "Spark_1"), (one.Name, two.Name));

        OVPoolManager.Destroy(one);
        OVPoolManager.Destroy(two);
        OVPoolManager.Destroy(two); // returned twice
        Loop.Frame();
        // The last one returned comes out first. Had the second return been listed as well, the
        // same node would come out again below instead of the other.
        Assert.Same(two, OVPoolManager.Spawn(template));

        var carrier = new Node("Carrier");
        two.Attach(carrier);
        carrier.DestroyNow();
        Assert.Same(one, OVPoolManager.Spawn(template));
        // The node lost with its carrier is not handed out, and the numbering goes on.
        Assert.Equal("Spark_2", OVPoolManager.Spawn(template)!.Name);

        OVPoolManager.UnloadUnusedCache(); // two instances are in use
        OVPoolManager.Destroy(one);
        Assert.Same(one, OVPoolManager.Spawn(template));
    }
}
