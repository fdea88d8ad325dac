using System.Numerics;
using OVMod.Data;
using static RtBManager;
using Abnormal = OVMod.Data.Buff.Abnormal;

namespace OVMod.Server.RealTime.Battles;

// How a computer pilot fights. It takes turns, as a fencer does: it attacks, then circles and leaves an opening. It needs a
// moment to see what comes, and the further it is ahead, the longer its openings get.
public sealed partial class ComputerPilot
{
    private const float Agility = 7, Reaction = 0.25f, DodgeSpeed = Entity.Actor.DODGE_SPEED, GuardSeconds = 1.1f;

    /// <summary>Around the end of the dash's rest, its copies may not agree with it whether a press is a dash.</summary>
    private const float Doubt = 0.25f;

    private double m_attackFrom = 1 + random.NextDouble(), m_attackUntil, m_turnTime, m_lookTime, m_specialTime, m_guardUntil, m_seenAttack;
    private double m_techniqueTime = 5 + 5 * random.NextDouble();

    /// <summary>Which way round it circles.</summary>
    private int m_side = 1;
    private Vector3 m_stumble;

    /// <summary>It runs and stands by turns: slow shots shall have something to hit.</summary>
    private bool m_isPlanted;

    /// <summary>A slow runs, and no other hit has shaken it off.</summary>
    private bool m_isSlowed;

    private bool IsStunned => Me.State is Abnormal.STUN or Abnormal.PUSH_STUN or Abnormal.PULL_STUN;

    private bool IsDazed => Me.State is Abnormal.CHAOS or Abnormal.PUSH_CHAOS;

    private bool IsGuarding => Now < m_guardUntil;

    private float SpeedFactor => m_isSlowed && Me.State != Abnormal.NONE || IsGuarding ? 0.5f : 1;

    /// <summary>From 0 for one who is far ahead to 1 for one who is far behind.</summary>
    private float Zeal => Math.Clamp(0.55f - 0.9f * room.Lead(seat.Team), 0, 1);

    private double Between(double least, double most) => least + (most - least) * random.NextDouble();

    /// <summary>Decides what to do, and gives the way that it wants to go, at most 1 long.</summary>
    private Vector3 Think()
    {
        if (Now >= m_turnTime)
        {
            (m_turnTime, m_side) = (Now + Between(0.9, 1.9), random.Next(2) * 2 - 1);
            m_isPlanted = !m_isPlanted && random.NextDouble() < float.Lerp(1, 0.7f, Zeal);
            m_stumble = Vector3.Transform(Vector3.UnitZ, Quaternion.CreateFromAxisAngle(Vector3.UnitY, random.NextSingle() * MathF.Tau));
        }

        if (Me.Target is null || Now >= m_lookTime)
            ChooseTarget();
        if (IsStunned || IsDazed || Me.Target is not { } target)
        {
            Release();
            // With nobody to fight, it gives those who come back some room.
            var home = Ring.Start(seat.Team, seat.Pos) / 2;
            return IsDazed ? m_stumble : IsStunned || Vector3.Distance(Me.Position, home) < 1 ? Vector3.Zero : Ring.Way(Me.Position, home) * 0.7f;
        }

        if (Evade() || Now < m_flinchUntil || UseTechnique(target))
            return Vector3.Zero;
        if (Now >= m_attackUntil && m_attackUntil > m_attackFrom && !(Me.IsHeld && Me.IsBusy && Me.Weapon.IsMelee))
            m_attackFrom = Now + float.Lerp(2.4f, 0.4f, Zeal) * Between(0.6, 1.4);
        if (Now >= m_attackFrom && m_attackUntil < m_attackFrom)
            m_attackUntil = Now + Between(1.8, 3.4) * (Me.Weapon.IsStream ? float.Lerp(0.3f, 1, Zeal) : 1);
        var isAttacking = Now >= m_attackFrom && !IsGuarding && target.InvincibleUntil < Now + 1;
        Attack(target, isAttacking);
        return Steer(target, isAttacking);
    }

    /// <summary>The nearest, rather one who is hurt, and rather not one whom its friends have already.</summary>
    private void ChooseTarget()
    {
        m_lookTime = Now + Between(1.5, 3);
        Me.Target = Skirmish.EnemiesOf(Me).MinBy(enemy => Me.DistanceTo(enemy) + 3.0 * enemy.Stats.Life / Math.Max(1, enemy.Stats.MaxLife)
            + 5 * Skirmish.EnemiesOf(enemy).Count(friend => friend != Me && friend.Target == enemy)
            + (enemy == Me.Target ? -3 : 0) + (enemy.IsInvincible ? 4 : 0));
    }

    private void OnAttacked(Fighter attacker)
    {
        if (attacker.IsAlive && Me.Target is { } target && Me.DistanceTo(attacker) < Me.DistanceTo(target) - 2)
            Me.Target = attacker;
        // Nobody strolls on while he is beaten.
        if (Now < m_attackFrom)
            m_attackFrom -= 0.3;
    }

    private void Regroup() => (m_attackFrom, m_attackUntil, m_flinchUntil, m_guardUntil) = (Now + Between(0.8, 1.6), 0, 0, 0);

    private void Attack(Fighter target, bool isAttacking)
    {
        var (weapon, distance) = (Me.Weapon, Me.DistanceTo(target));
        var dashRest = weapon.DashStroke is null ? double.PositiveInfinity : Me.LastDash + Fighter.DashRest - Now;
        var isDash = dashRest < -Doubt;
        var reach = isDash ? 7 : weapon.Delivery.Reach * (Me.IsBusy ? 1.5f : 1);
        if (!isAttacking || distance > reach || Math.Abs(dashRest) <= Doubt && !Me.IsBusy)
            Release();
        else if (Me.IsWeaponReady || Me.IsHeld && Me.IsBusy)
            Press(isDash && !Me.IsBusy);
    }

    /// <summary>To the distance that it likes, round its target, and away from the edge.</summary>
    private Vector3 Steer(Fighter target, bool isAttacking)
    {
        var weapon = Me.Weapon;
        var liked = weapon.IsMelee ? isAttacking ? weapon.Delivery.Reach * 0.6f : 4.2f : Math.Min(6, (weapon.Nearest + weapon.Delivery.Reach) / 2);
        if (m_isPlanted && Me.DistanceTo(target) < liked + (weapon.IsMelee && isAttacking ? 0 : 1.5f))
            return Vector3.Zero;
        var toward = Ring.Way(Me.Position, target.Position);
        var round = new Vector3(toward.Z, 0, -toward.X);
        if ((Me.Position + round * m_side * 1.5f).Length() > Ring.Radius && (Me.Position - round * m_side * 1.5f).Length() < Ring.Radius)
            m_side = -m_side;
        // It backs away slowly, or no blade would ever reach it.
        var way = toward * Math.Clamp((Me.DistanceTo(target) - liked) * 0.8f, -0.55f, 1) + round * m_side * (weapon.IsMelee && isAttacking ? 0.25f : 0.8f);
        return way.LengthSquared() > 0.25f ? Vector3.Normalize(way) : Vector3.Zero;
    }

    private bool UseTechnique(Fighter target)
    {
        if (Now < m_techniqueTime || Me.IsBusy || !Me.IsMovable || IsGuarding)
            return false;
        m_techniqueTime = Now + 0.5;
        if (Me.Unit.GetActiveTechList().Find(technique => Me.IsReady(technique) && IsOfUse(technique.Reference, target)) is not { } chosen)
            return false;
        Release();
        Me.Use(chosen.Reference.Id);
        Tell(EPLAY_SYN.SKILL, Me.Position, technique: chosen.Reference.Id);
        m_techniqueTime = Now + float.Lerp(12, 4, Zeal);
        return true;
    }

    private bool IsOfUse(Technique technique, Fighter target)
    {
        if (TechniqueForm.Of(technique) is not { } form)
            return false;
        if (form.Hits > 0)
            return !target.IsInvincible && Me.DistanceTo(target) <= Math.Min(8, form.Delivery.Reach * 0.8f);
        var buff = BuffTable.Instance.Find(technique.Buff);
        if (buff?.AbnormalType == Abnormal.CURE)
            return Me.Stats.Buffs.Any(running => running.Reference.IsDebuff);
        return buff?.StatList.Find(Stats.Type.LPS)?.m_curValue > 0 ? Me.Stats.Life < Me.Stats.MaxLife * 0.6 : Me.DistanceTo(target) < 7;
    }

    /// <summary>Answers some attacks with its special move: a defender raises its guard, the others dash aside.</summary>
    private bool Evade()
    {
        var threat = Skirmish.EnemiesOf(Me).FirstOrDefault(enemy => enemy.Target == Me && enemy.LastAttack > m_seenAttack && Now >= enemy.LastAttack + Reaction);
        if (threat is null)
            return false;
        m_seenAttack = threat.LastAttack;
        if (Now < m_specialTime || !Me.IsMovable || Me.IsInvincible || random.NextDouble() > Zeal * 0.7)
            return false;
        m_specialTime = Now + float.Lerp(9, 5, Zeal);
        Release();
        Me.Interrupt();
        var vocation = Me.Unit.Reference!.Vocation;
        if (vocation == "DEFENDER")
        {
            // The attack that follows tells its copies that the guard is down.
            (Me.InvincibleUntil, m_guardUntil, m_attackFrom) = (Now + GuardSeconds, Now + GuardSeconds, Now + GuardSeconds);
            m_attackUntil = 0;
            Tell(EPLAY_SYN.CHARACTERISTIC, Me.Position);
            return true;
        }

        var distance = Configure.Instance.GetSingle("CHARACTERISTIC_EFFECT_VALUE_" + vocation, 0);
        var away = Ring.Way(threat.Position, Me.Position);
        var aside = new Vector3(away.Z, 0, -away.X) * distance;
        var way = Ring.Way(Me.Position, Ring.Keep(Me.Position + ((Me.Position + aside).Length() < (Me.Position - aside).Length() ? aside : -aside)));
        Me.Slide(way * distance, distance / DodgeSpeed);
        (Me.InvincibleUntil, m_flinchUntil) = (Now + distance / DodgeSpeed, Now + distance / DodgeSpeed);
        Tell(EPLAY_SYN.CHARACTERISTIC, Me.Position, way);
        return true;
    }
}
