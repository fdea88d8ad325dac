using OVMod.Data;
using OVMod.Engine;
using OVMod.Entity;
using OVMod.Entity.Helper;

namespace OVMod.Tests.Game.Battle.Units;

public sealed class BlowTests : IDisposable
{
    private readonly Battlefield _field = new();
    private readonly List<string> _story = [];
    private readonly Entity.Character _victim, _assailant;

    public BlowTests()
    {
        _victim = _field.Add("unit-terrapinG1", new(0, 0, 0), control: ControlType.NONE);
        _assailant = _field.Add("unit-shrikeG1", new(0, 0, 2.5f), isEnemy: true, ControlType.NONE);
        Battlefield.Run(0.1f);
        _victim.AddHitCallback((_, damage) => _story.Add(damage > 0 ? "damage" : "nothing"));
        _victim.OnNetSynHit += (_, _, _, _, _, _, _) => _story.Add("told");
        _victim.OnHitCallback += _ => _story.Add("hit");
        _victim.OnSleepCallback += _ => _story.Add("sleeps");
        _victim.OnDeathCallback += unit => _story.Add(unit.IsAttackable() ? "dies standing" : "dies");
        _assailant.OnUpdateTargetCallback += (_, target) => _story.Add(target is null ? "chaser lost it" : "chaser aims");
    }

    public void Dispose() => _field.Dispose();

    private bool Strike(Hit? hit = null) => _victim.OnHit(_assailant, 1, _victim.Node.WorldPosition, Vector3.UnitZ, hit);

    [Fact]
    public void Death_has_its_order_and_comes_once()
    {
        _assailant.Target = _victim;
        _victim.Life = 1;

        Assert.False(Strike());
        Assert.False(Strike());

        Assert.Equal("chaser aims, damage, told, sleeps, chaser lost it, dies", string.Join(", ", _story));
        Assert.Equal(0u, _victim.Life);
        Assert.DoesNotContain(_victim.Node.GetAllBelow<Collider>(), collider => collider.Enabled);
        Assert.True(Battlefield.Run(6, () => _victim.IsDestroyed));
    }

    [Theory]
    [InlineData("", "damage, told, hit", true)]
    [InlineData("simulating", "damage, told, hit", false)]
    [InlineData("invincible", "hit", false)]
    [InlineData("steered elsewhere", "told, hit", false)]
    [InlineData("asleep", "", false)]
    [InlineData("tagged out", "chaser lost it", false)]
    public void Who_may_be_hurt(string state, string story, bool losesLife)
    {
        if (state == "tagged out")
            _assailant.Target = _victim;
        _story.Clear();
        _victim.IsSimulating = state == "simulating";
        _victim.IsNetContoroll = state == "steered elsewhere";
        _victim.SetInvincible(state == "invincible");
        if (state == "asleep")
            _victim.Sleep();
        if (state == "tagged out")
            _victim.TagOut(false);
        _story.Remove("sleeps");
        var life = _victim.Life;

        Strike();

        Assert.Equal(story, string.Join(", ", _story));
        Assert.Equal(losesLife, _victim.Life < life);
    }

    [Fact]
    public void A_push_and_a_freeze_spare_the_heavy()
    {
        var hit = new Hit { Generator = _assailant, PowerIncrease = 0.1f, m_pushIntensity = 2, m_stiffen = true };
        _victim.m_isHeavyType = true;
        hit.OnHit(_assailant.Node, _victim);
        Assert.False(_victim.IsStiffen);
        Battlefield.Run(1);
        Assert.Equal(0, _victim.Node.WorldPosition.Z, 1);

        _victim.m_isHeavyType = false;
        hit.OnHit(_assailant.Node, _victim);
        Assert.True(_victim.IsStiffen);
        Battlefield.Run(1.5f);
        Assert.False(_victim.IsStiffen);
        Assert.Equal(-2, _victim.Node.WorldPosition.Z, 1);
    }

    [Fact]
    public void One_abnormal_state_ends_the_other_and_all_end_with_their_buffs()
    {
        Apply("STUNNED");
        Assert.Equal((Buff.Abnormal.STUN, 0f, true, false), State());
        Apply("DAZED");
        Assert.Equal((Buff.Abnormal.CHAOS, 1.2f, false, false), State());
        Apply("SLOWED");
        Assert.Equal((Buff.Abnormal.SLOW, 0.5f, false, true), State());

        _victim.RemoveAllBuffAndDebuff();
        Assert.Equal((Buff.Abnormal.NONE, 1f, false, true), State());

        _victim.SetForceInvincible(true);
        Apply("STUNNED");
        Assert.Equal(Buff.Abnormal.NONE, _victim.AbnormalType);

        _victim.SetForceInvincible(false);
        Apply("SLOWED");
        Battlefield.Run(BuffTable.Instance.Find("SLOWED")!.Duration + 0.2f);
        _victim.StatController!.Update(10);
        Assert.Equal((Buff.Abnormal.NONE, 1f, false, true), State());

        void Apply(string buff) => _victim.AddBuff(BuffTable.Instance.Find(buff)!);

        (Buff.Abnormal, float, bool, bool) State() => (_victim.AbnormalType, _victim.ActionSpeed, _victim.IsLockFacing, _victim.IsControlable);
    }

    [Fact]
    public void Whoever_is_tagged_out_flies_off_and_who_comes_in_fights()
    {
        _assailant.Target = _victim;
        var seconds = _victim.TagOut(false);
        Assert.InRange(seconds, 0.5f, 1.5f);
        Assert.Null(_assailant.Target);
        Assert.False(Battlefield.Run(seconds - 0.1f, () => _victim.IsDestroyed));
        Assert.True(Battlefield.Run(0.3f, () => _victim.IsDestroyed));

        var next = _field.Add("unit-lynxG1", new(0, 0, 0));
        next.OnStartCallback = null;
        Battlefield.Run(0.1f);
        next.TagIn(false);
        Assert.False(next.IsWakeUp);
        Assert.True(Battlefield.Run(1.2f, () => next.IsAttackable() && next.Target == _assailant));
    }
}
