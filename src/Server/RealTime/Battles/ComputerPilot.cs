using System.Numerics;
using OVMod.Data;
using static RtBManager;
using Abnormal = OVMod.Data.Buff.Abnormal;

namespace OVMod.Server.RealTime.Battles;

/// <summary>
/// Plays for a seat that has no player. It does all that a player's game does: it tells the room what its unit does, and
/// decides what hits do to the unit. How it fights is in ComputerPilot.Tactics.cs.
/// </summary>
public sealed partial class ComputerPilot(BattleRoom room, Seat seat, Random random)
{
    private const float LabelHeight = 2.4f, FlinchSeconds = 0.3f, BodyGap = 0.95f;

    /// <summary>
    /// The longest time between two reports of the unit's place, in seconds. A unit that stands still reports too, because
    /// hits push its copies in the players' games out of place.
    /// </summary>
    private const float QuietSeconds = 1;

    /// <summary>
    /// Every report names the place where the unit will be in "Lead" seconds, because the pilot knows where it is going. The
    /// copies are to run there without haste ("Hurry"), so they run as evenly as the unit itself. The copies of players'
    /// units catch up in short runs.
    /// </summary>
    private const float Lead = 0.33f, Hurry = 0.03f;

    private double m_lastMove, m_lastPress, m_flinchUntil, m_revivalTime;
    private Vector3 m_velocity, m_toldPlace;

    private Fighter Me => seat.Fighter!;

    private Skirmish Skirmish => room.Skirmish;

    private double Now => Skirmish.Now;

    private (ulong, ulong) Aim => Me.Target?.Name ?? default;

    /// <summary>
    /// Takes over the unit of a player who has left. The pilot releases the trigger, and waits for the revival when the unit
    /// is dead.
    /// </summary>
    public void TakeOver()
    {
        m_revivalTime = Now + PlayData.RevivalSeconds;
        Release();
    }

    public void Update(float seconds)
    {
        if (!Me.IsAlive)
        {
            if (Now >= m_revivalTime)
                Revive();
            return;
        }

        if (Me.Stats.Life == 0)
        {
            Die(null);
            return;
        }

        var wanted = Think() * Me.Stats.MovementSpeed * SpeedFactor;
        m_velocity = Me.IsMovable ? Vector3.Lerp(m_velocity, wanted, Math.Min(1, seconds * Agility)) : Vector3.Zero;
        Me.Position = Ring.Keep(Me.Position + m_velocity * seconds);
        KeepClear();
        TellPlace();
    }

    /// <summary>Moves the unit away from any other unit that it overlaps.</summary>
    private void KeepClear()
    {
        foreach (var other in Skirmish.Fighters)
            if (other != Me && other.IsAlive && Me.DistanceTo(other) < BodyGap)
                Me.Position = Ring.Keep(other.Position + Ring.Way(other.Position, Me.Position) * BodyGap);
    }

    private void TellPlace()
    {
        var place = Ring.Keep(Me.Position + m_velocity * Lead);
        if (!Me.IsMovable || Now - m_lastMove < (Vector3.Distance(place, m_toldPlace) > 0.05f ? PlayData.SendInterval : QuietSeconds) - 0.01)
            return;
        (m_lastMove, m_toldPlace) = (Now, place);
        room.Relay(seat, PlayData.Pack(EPLAY_SYN.MOVE, PlayData.Move(place, Hurry, Aim)));
    }

    private void Tell(EPLAY_SYN type, Vector3 place, Vector3 direction = default, string technique = "", bool isPressed = false) =>
        room.Relay(seat, PlayData.Pack(type, PlayData.Deed(place, direction, Aim, technique, isPressed)));

    private void Press(bool isDash)
    {
        if (Me.IsHeld && Now - m_lastPress < PlayData.SendInterval && !Me.IsWeaponReady)
            return;
        m_lastPress = Now;
        Me.Press(isDash);
        Tell(EPLAY_SYN.ATTACK, PlayData.Nowhere, isPressed: true);
    }

    private void Release()
    {
        if (!Me.IsHeld)
            return;
        Me.Release();
        Tell(EPLAY_SYN.ATTACK, PlayData.Nowhere);
    }

    /// <summary>Decides what a blow does to the pilot's unit, and tells the players.</summary>
    public void Suffer(Blow blow)
    {
        var (attacker, own) = (blow.From, Me.Stats);
        OnAttacked(attacker);
        if (Me.IsInvincible)
            return;
        var (damage, isCritical, isDodge) = (0, false, own.IsDodge(attacker.Stats));
        if (!isDodge)
        {
            damage = Math.Max(0, blow.Technique is null
                ? Stats.Controller.CalculateDamage(attacker.Stats, own, blow.Power, out isCritical)
                : Stats.Controller.CalculateTechniqueDamage(attacker.Stats, own, blow.Power));
        }

        own.Life = (uint)Math.Max(0, own.Life - (long)damage);
        var carried = !isDodge && own.Life > 0 && blow.Technique is { BuffTarget: Buff.Target.ENEMY } technique ? BuffTable.Instance.Find(technique.Buff) : null;
        var buff = carried is not null && Me.Take(carried) ? carried : null;
        var label = Me.Position + new Vector3(0, LabelHeight, 0);
        room.Relay(seat, PlayData.Pack(EPLAY_SYN.HIT, PlayData.Hit(own.Life, -damage, isCritical, isDodge, label, buff?.Id ?? "")));
        if (own.Life == 0)
            Die(attacker);
        else if (!isDodge)
            Reel(blow, buff, carried?.AbnormalType ?? Abnormal.NONE);
    }

    /// <summary>
    /// Lets the unit flinch, which ends a slow, and pushes or pulls it as the blow and its effect demand.
    /// </summary>
    /// <param name="brought">The state that the blow would cause. A slow does not end by a blow that causes the same one</param>
    private void Reel(Blow blow, Buff? buff, Abnormal brought)
    {
        if (!Me.IsBusy && Now >= m_flinchUntil)
        {
            m_flinchUntil = Now + FlinchSeconds;
            m_isSlowed &= brought == Me.State;
        }
        var away = Ring.Way(blow.From.Position, Me.Position);
        if (blow.Technique is null)
            Me.Position = Ring.Keep(Me.Position + away * blow.From.Weapon.Push);
        if (buff is null)
            return;
        if (buff.AbnormalType != Abnormal.NONE)
            m_isSlowed = buff.AbnormalType is Abnormal.SLOW or Abnormal.PUSH_SLOW or Abnormal.PULL_SLOW;
        if (IsStunned || IsDazed)
            Me.Interrupt();
        var shove = buff.AbnormalType switch
        {
            >= Abnormal.PULL => -Math.Clamp(Me.DistanceTo(blow.From) - BodyGap, 0, buff.AbnormalIntensity),
            >= Abnormal.PUSH => buff.AbnormalIntensity,
            _ => 0,
        };
        if (shove != 0)
            Me.Slide(away * shove, Math.Abs(shove) / Me.Stats.MovementSpeed);
    }

    private void Die(Fighter? killer)
    {
        (m_revivalTime, m_velocity) = (Now + PlayData.RevivalSeconds, Vector3.Zero);
        Tell(EPLAY_SYN.DIE, Me.Position);
        room.CountDeath(seat, killer?.Seat);
    }

    private void Revive()
    {
        Me.Revive();
        Tell(EPLAY_SYN.REVIVAL, Me.Position);
        Regroup();
    }
}
