/*
 * Strikes, buffs, tags out or kills one passive unit and checks its state and what its listeners
 * hear. xUnit builds a new instance for each case, so the constructor gives each a fresh field,
 * with the assailant 2.5 m in front of the victim and neither acting by itself. The callbacks
 * wired there write words into m_story, whose order is what several tests compare. Strike calls
 * the victim's OnHit directly, while the push tests go through Hit.OnHit. Battlefield.Run then
 * moves the game on and returns whether its condition came true in the given time.
 */
using OVMod.Data;
using OVMod.Engine;
using OVMod.Engine.Motion;
using OVMod.Entity;
using OVMod.Entity.Helper;

namespace OVMod.Tests.Game.Battle.Units;

public sealed class BlowTests : IDisposable
{
    private readonly Battlefield m_field = new();
    private readonly List<string> m_story = [];
    private readonly Entity.Character m_victim, m_assailant;

    /// <summary>
    /// The callbacks are added after the first 0.1 s has run, so nothing that happens while the
    /// units start gets into m_story.
    /// </summary>
    public BlowTests()
    {
        m_victim = m_field.Add("unit-terrapinG1", new(0, 0, 0), control: ControlType.NONE);
        m_assailant = m_field.Add("unit-shrikeG1", new(0, 0, 2.5f), isEnemy: true, ControlType.NONE);
        Battlefield.Run(0.1f);
        m_victim.AddHitCallback((_, damage) => m_story.Add(damage > 0 ? "damage" : "nothing"));
        m_victim.OnNetSynHit += (_, _, _, _, _, _, _) => m_story.Add("told");
        m_victim.OnHitCallback += _ => m_story.Add("hit");
        m_victim.OnSleepCallback += _ => m_story.Add("sleeps");
        // Would write "dies standing" if the unit could still be attacked when its death is
        // announced. The expected "dies" therefore proves that it stops being a target before the
        // listeners hear of it.
        m_victim.OnDeathCallback += unit => m_story.Add(unit.IsAttackable() ? "dies standing" : "dies");
        m_assailant.OnUpdateTargetCallback += (_, target) => m_story.Add(target is null ? "chaser lost it" : "chaser aims");
    }

    public void Dispose() => m_field.Dispose();

    private bool Strike(Hit? hit = null) => m_victim.OnHit(m_assailant, 1, m_victim.Node.WorldPosition, Vector3.UnitZ, hit);

    [Fact]
    public void Death_has_its_order_and_comes_once()
    {
        m_assailant.Target = m_victim;
        // One point of life is left, so a single Strike kills, and the second one must add nothing
        // to the story.
        m_victim.Life = 1;

        Assert.False(Strike());
        Assert.False(Strike());

        Assert.Equal("chaser aims, damage, told, sleeps, chaser lost it, dies", string.Join(", ", m_story));
        Assert.Equal(0u, m_victim.Life);
        // Checked before the game runs on: the colliders must be off as soon as the killing blow
        // returns, not when the body is removed.
        Assert.DoesNotContain(m_victim.Node.GetAllBelow<Collider>(), collider => collider.Enabled);
        Assert.True(Battlefield.Run(6, () => m_victim.IsDestroyed));
    }

    /// <summary>
    /// The empty state matches none of the comparisons below and so stands for an ordinary unit. A
    /// simulating unit reports damage but keeps its life, and one steered elsewhere passes the blow
    /// on without taking damage here.
    /// </summary>
    [Theory]
    [InlineData("", "damage, told, hit", true)]
    [InlineData("simulating", "damage, told, hit", false)]
    [InlineData("invincible", "hit", false)]
    [InlineData("steered elsewhere", "told, hit", false)]
    [InlineData("asleep", "", false)]
    [InlineData("tagged out", "chaser lost it", false)]
    public void Who_may_be_hurt(string state, string story, bool losesLife)
    {
        // The target is set before the story is cleared, so "chaser aims" is dropped and "chaser
        // lost it" can come only from what follows.
        if (state == "tagged out")
            m_assailant.Target = m_victim;
        m_story.Clear();
        m_victim.IsSimulating = state == "simulating";
        m_victim.IsNetContoroll = state == "steered elsewhere";
        m_victim.SetInvincible(state == "invincible");
        if (state == "asleep")
            m_victim.Sleep();
        if (state == "tagged out")
            m_victim.TagOut(false);
        // Going to sleep is part of the setup, not of the blow. Remove takes out the first such
        // entry and does nothing if there is none.
        m_story.Remove("sleeps");
        var life = m_victim.Life;

        Strike();

        Assert.Equal(story, string.Join(", ", m_story));
        Assert.Equal(losesLife, m_victim.Life < life);
    }

    [Theory]
    [InlineData("SLOWED", false)]
    [InlineData("BULWARK", true)]
    public void A_hit_has_no_bad_effect_on_an_invincible_unit(string effect, bool isTaken)
    {
        var hit = new Hit { Generator = m_assailant, Buff = BuffTable.Instance.Find(effect) };
        m_victim.SetInvincible(true);
        Strike(hit);
        Assert.Equal(isTaken ? 1 : 0, m_victim.StatController!.Buffs.Count);

        // The same hit lands again on a unit that can be hurt. SLOWED now arrives for the first
        // time, while BULWARK is there already and must not be counted twice, so both cases end
        // with one buff.
        m_victim.SetInvincible(false);
        Strike(hit);
        Assert.Single(m_victim.StatController.Buffs);
    }

    [Fact]
    public void A_push_and_a_freeze_spare_the_heavy()
    {
        // The assailant stands at Z 2.5 and the victim at 0, so a push of 2 ends at Z -2. A heavy
        // victim must stay at 0 and not stiffen.
        var hit = new Hit { Generator = m_assailant, PowerIncrease = 0.1f, m_pushIntensity = 2, m_stiffen = true };
        m_victim.m_isHeavyType = true;
        hit.OnHit(m_assailant.Node, m_victim);
        Assert.False(m_victim.IsStiffen);
        Battlefield.Run(1);
        Assert.Equal(0, m_victim.Node.WorldPosition.Z, 1);

        m_victim.m_isHeavyType = false;
        hit.OnHit(m_assailant.Node, m_victim);
        Assert.True(m_victim.IsStiffen);
        Battlefield.Run(1.5f);
        Assert.False(m_victim.IsStiffen);
        Assert.Equal(-2, m_victim.Node.WorldPosition.Z, 1);
    }

    [Theory]
    [InlineData("PUSHED", "")]
    [InlineData("PUSHED", "STUNNED")]
    [InlineData("DRAGGED", "")]
    public void An_effect_pushes_away_from_the_assailant_or_pulls_to_him_wherever_the_victim_looks(string effect, string state)
    {
        m_assailant.SetPosition(new(0, 0, 9));
        // Turned by 120 degrees, the victim would leave the Z axis if it were moved along its own
        // facing: 5 m that way is about 4.3 m sideways, far outside the 0.1 m allowed for X.
        m_victim.SetRotation(Angles.FromEuler(0, 120, 0));
        if (state.Length > 0)
            m_victim.AddBuff(BuffTable.Instance.Find(state)!);
        Strike(new Hit { Generator = m_assailant, Buff = BuffTable.Instance.Find(effect) });
        Battlefield.Run(1);

        var way = m_victim.GetPosition();
        Assert.InRange(way.X, -0.1f, 0.1f);
        Assert.InRange(effect == "PUSHED" ? -way.Z : way.Z, 5, 8);
    }

    [Theory]
    [InlineData("npc-turret")]
    [InlineData("npc-nest")]
    public void Nobody_pushes_a_machine_that_cannot_walk(string id)
    {
        var foe = Battlefield.AddNpc(id, new(9, 0, 0));
        Battlefield.Run(1);
        foe.AddBuff(BuffTable.Instance.Find("PUSHED")!);
        new Hit { Generator = m_victim, PowerIncrease = 0.01f, m_pushIntensity = 2 }.OnHit(m_victim.Node, foe);
        Battlefield.Run(1);
        Assert.InRange(Vector3.Distance(foe.GetPosition(), new(9, 0, 0)), 0, 0.1f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // during its first seconds, for example
    public void A_shield_lasts_as_long_as_it_says_also_on_a_unit_that_is_invincible(bool isInvincible)
    {
        // If the earlier 3 s decided when the shield ends, the first Run below would see it go and
        // return true. It has to last beyond 5.8 s and be over by 6.2 s.
        m_victim.SetInvincible(isInvincible, 3);
        m_victim.AddBuff(BuffTable.Instance.Find("UNTOUCHED")!);
        Assert.False(Battlefield.Run(5.8f, () => !m_victim.IsInvincible));
        Assert.True(Battlefield.Run(0.4f, () => !m_victim.IsInvincible));
    }

    [Theory]
    [InlineData("destroy")]
    [InlineData("victory")]
    [InlineData("defeat")]
    public void The_last_clip_of_a_stunned_unit_plays_like_any_other(string clip)
    {
        // A stun sets the action speed to 0, which would hold the clip at its first frame. After
        // half a second its time must be near 0.5, so the last clip may not take over that speed.
        m_victim.AddBuff(BuffTable.Instance.Find("STUNNED")!);
        m_victim.Stiffen();
        if (clip == "victory")
            m_victim.PlayVictoryAction(null, false);
        else if (clip == "defeat")
            m_victim.PlayDefeatAction(null, false);
        else
            m_victim.OnDeath();
        Battlefield.Run(0.5f);
        Assert.InRange(m_victim.Node.GetBelow<ClipAnimation>()![clip]!.Time, 0.35f, 0.55f);
    }

    /// <summary>
    /// Compares four values at once after each change: the kind of state, the action speed, whether
    /// facing is locked and whether the unit can be controlled. A new state has to undo what the
    /// former one set, as when SLOWED after DAZED gives control back.
    /// </summary>
    [Fact]
    public void One_abnormal_state_ends_the_other_and_all_end_with_their_buffs()
    {
        Apply("STUNNED");
        Assert.Equal((Buff.Abnormal.STUN, 0f, true, false), State());
        Apply("DAZED");
        Assert.Equal((Buff.Abnormal.CHAOS, 1.2f, false, false), State());
        Apply("SLOWED");
        Assert.Equal((Buff.Abnormal.SLOW, 0.5f, false, true), State());

        m_victim.RemoveAllBuffAndDebuff();
        Assert.Equal((Buff.Abnormal.NONE, 1f, false, true), State());

        Apply("STUNNED");
        m_victim.m_isHeavyType = true;
        Apply("PUSHED"); // it does nothing, so it does not end the stun either
        Assert.Equal((Buff.Abnormal.STUN, 0f, true, false), State());
        m_victim.RemoveAllBuffAndDebuff();

        m_victim.SetForceInvincible(true);
        Apply("STUNNED");
        Assert.Equal(Buff.Abnormal.NONE, m_victim.AbnormalType);

        m_victim.SetForceInvincible(false);
        Apply("SLOWED");
        Battlefield.Run(BuffTable.Instance.Find("SLOWED")!.Duration + 0.2f);
        m_victim.StatController!.Update(10);
        Assert.Equal((Buff.Abnormal.NONE, 1f, false, true), State());

        void Apply(string buff) => m_victim.AddBuff(BuffTable.Instance.Find(buff)!);

        (Buff.Abnormal, float, bool, bool) State() => (m_victim.AbnormalType, m_victim.ActionSpeed, m_victim.IsLockFacing, m_victim.IsControlable);
    }

    [Fact]
    public void Whoever_is_tagged_out_flies_off_and_who_comes_in_fights()
    {
        m_assailant.Target = m_victim;
        // TagOut returns the seconds until the unit is removed. It must still exist 0.1 s before
        // that moment and be gone at most 0.2 s after it.
        var seconds = m_victim.TagOut(false);
        Assert.InRange(seconds, 0.5f, 1.5f);
        Assert.Null(m_assailant.Target);
        Assert.False(Battlefield.Run(seconds - 0.1f, () => m_victim.IsDestroyed));
        Assert.True(Battlefield.Run(0.3f, () => m_victim.IsDestroyed));

        var next = m_field.Add("unit-lynxG1", new(0, 0, 0));
        // Cleared before the game runs on, which leaves the entrance to TagIn. The unit is not
        // awake right after that call, but must be attackable and have found its target within 1.2
        // s.
        next.OnStartCallback = null;
        Battlefield.Run(0.1f);
        next.TagIn(false);
        Assert.False(next.IsWakeUp);
        Assert.True(Battlefield.Run(1.2f, () => next.IsAttackable() && next.Target == m_assailant));
    }

    [Fact]
    public void A_unit_is_found_until_it_falls_and_its_watchers_hear_of_that()
    {
        var (enemies, watcher) = (Layers.Mask("Enemy"), new Watcher(m_story));
        m_assailant.OnLockedByDestroyChecker(watcher);
        m_assailant.RegisterSimpleChecker(watcher);
        // Registered twice on purpose: "far" is expected once in the story, so a repeated
        // registration must not make the watcher hear things twice.
        m_assailant.RegisterSimpleChecker(watcher);
        Assert.Equal(m_assailant.Node, m_victim.FindNearestTargetWithLayerMask(enemies));
        Assert.Equal(m_assailant, m_victim.FindNearestEntityWithLayerMask(enemies, 5));
        // The units are 2.5 m apart. Half of 8 reaches that far, half of 3 does not.
        Assert.Equal(m_assailant.Node, m_victim.FindNearestFacingTargetWithLayerMask(enemies, 8));
        Assert.Null(m_victim.FindNearestFacingTargetWithLayerMask(enemies, 3)); // this search covers only half the distance
        Assert.True(m_victim.IsFoundTargetWithTag(m_assailant.Node.Name, 3) && !m_victim.IsFoundTargetWithTag(m_assailant.Node.Name, 2));
        Assert.Equal(1.25f, Entity.Entity.CalculateCenter([m_victim, m_assailant]).Z, 2);
        // The angle is signed: seen around the Y axis, the turn from X to Z is negative.
        Assert.Equal(-90, Entity.Entity.AngleAroundAxis(Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY), 2);

        foreach (var tag in new[] { "far", "near", "near" })
            m_assailant.OnSimpleChecked(tag);
        m_assailant.OnDeath();
        Assert.Equal("far, near, gone", string.Join(", ", m_story));
        Assert.Null(m_victim.FindNearestTargetWithLayerMask(enemies));
        Assert.False(m_assailant.IsAladyCheckingByDestroyChecker());
    }

    private sealed class Watcher(List<string> story) : IDestroyChecker, ISimpleChecker
    {
        public void OnDestroyedTarget(IDestroyTarget target) => story.Add("gone");

        public bool OnCheck(ISimpleTarget target, string tag)
        {
            story.Add(tag);
            // True ends the watch, which is why the second "near" is missing from the expected
            // story.
            return tag == "near";
        }
    }
}
