using System.Numerics;
using OVMod.Data;
using static RtBManager;
using Abnormal = OVMod.Data.Buff.Abnormal;

namespace OVMod.Server.RealTime.Battles;

// How a computer pilot fights. It attacks for a while, then circles its target and gives the player an opportunity to attack. It
// reacts to an attack only after a moment. The further its team is ahead, the longer its pauses get.
public sealed partial class ComputerPilot
{
    private const float Agility = 7, Reaction = 0.25f, DodgeSpeed = Entity.Actor.DODGE_SPEED, GuardSeconds = 1.1f;

    /// <summary>
    /// The pilot does not attack for so many seconds before and after the moment at which its unit can dash again. In that
    /// time the players' games might not agree on whether the attack is a dash.
    /// </summary>
    private const float Doubt = 0.25f;

    // The pilot attacks from m_attackFrom until m_attackUntil. While m_attackUntil is the smaller of the two, it waits for its
    // next attack, whose end is not decided yet.
    private double m_attackFrom = 1 + random.NextDouble(), m_attackUntil, m_turnTime, m_lookTime, m_specialTime, m_guardUntil, m_seenAttack;
    private double m_techniqueTime = 5 + 5 * random.NextDouble();

    /// <summary>The direction in which the pilot circles its target: 1 or -1.</summary>
    private int m_side = 1;
    private Vector3 m_stumble;

    /// <summary>Whether the unit stands still. It runs and stands in turns, so that slow shots can hit it.</summary>
    private bool m_isPlanted;

    /// <summary>A slow runs, and no other hit has shaken it off.</summary>
    private bool m_isSlowed;

    private bool IsStunned => Me.State is Abnormal.STUN or Abnormal.PUSH_STUN or Abnormal.PULL_STUN;

    private bool IsDazed => Me.State is Abnormal.CHAOS or Abnormal.PUSH_CHAOS;

    private bool IsGuarding => Now < m_guardUntil;

    private float SpeedFactor => m_isSlowed && Me.State != Abnormal.NONE || IsGuarding ? 0.5f : 1;

    /// <summary>How eagerly the pilot fights: from 0 when its team is far ahead to 1 when it is far behind.</summary>
    private float Zeal => Math.Clamp(0.55f - 0.9f * room.Lead(seat.Team), 0, 1);

    private double Between(double least, double most) => least + (most - least) * random.NextDouble();

    /// <summary>
    /// Decides what to do. Returns the direction in which the unit shall move; its length, at most 1, is the share of the
    /// full speed.
    /// </summary>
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
            // While no enemy is alive, the unit goes back and leaves those who return some room.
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

    /// <summary>Chooses the nearest enemy, but prefers one who is hurt and avoids one whom another unit of the team is attacking.</summary>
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
        // Every hit that the unit takes brings its next attack forward.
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

    /// <summary>
    /// Returns the direction in which the unit moves: to the distance that suits its weapon, around its target, and away from
    /// the edge of the floor.
    /// </summary>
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
        // The unit backs away slowly. Otherwise no blade would ever reach it.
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

    /// <summary>
    /// Answers some attacks with the unit's special move: a defender raises its guard, all others dash aside. Returns true
    /// when it does.
    /// </summary>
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
            // The players' games lower the guard of their copies when the next attack begins.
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
