using System.Numerics;
using OVMod.Data;
using Abnormal = OVMod.Data.Buff.Abnormal;

namespace OVMod.Server.RealTime.Battles;

/// <summary>A blow that has not hit yet. It strikes at "Time"; a shot leaves at that time and then needs some more to reach its target.</summary>
public sealed record Blow(Fighter From, double Time, Delivery Delivery, float Power, Data.Technique? Technique = null)
{
    /// <summary>The line of a shot in flight: from where it left to where its target was at that moment. Null before it leaves.</summary>
    public (Vector3 From, Vector3 To)? Flight { get; init; }
}

/// <summary>
/// A unit in a battle as the server follows it: where it stands, whom it aims at and what its weapon does. The records of a
/// player move his unit, and a pilot moves the computer's. Both hit by the same rules as the units in the game.
/// </summary>
public sealed class Fighter(Seat seat, Instance.Character unit, Skirmish skirmish)
{
    /// <summary>Seconds from one dash to the next.</summary>
    public const float DashRest = 3;

    /// <summary>Seconds by which a player's record may arrive earlier than the server expects it.</summary>
    private const float Slack = 0.12f;

    private const float DashSpeed = 3.5f, BodyGap = 0.95f;

    private readonly Dictionary<string, double> m_techniqueTimes = [];
    private double m_busyUntil, m_readyAt, m_slideUntil;
    private Vector3 m_slide;

    /// <summary>The index of the weapon's present stroke; -1 while the weapon does not strike.</summary>
    private int m_stroke = -1;

    public Seat Seat { get; } = seat;

    public Instance.Character Unit { get; } = unit;

    public Stats.Controller Stats => Unit.StatController;

    public Weapon Weapon { get; } = Weapon.Of(unit);

    public Vector3 Position { get; set; } = Ring.Start(seat.Team, seat.Pos);

    public Fighter? Target
    {
        get => field is { IsAlive: true } ? field : null;
        set;
    }

    public bool IsAlive { get; private set; } = true;

    /// <summary>Whether the weapon's trigger is held.</summary>
    public bool IsHeld { get; private set; }

    public double InvincibleUntil { get; set; } = skirmish.Now + PlayData.InvincibleSeconds;

    public double LastDash { get; private set; } = double.NegativeInfinity;

    /// <summary>When the unit last began to attack.</summary>
    public double LastAttack { get; private set; } = double.NegativeInfinity;

    public bool IsBusy => Now < m_busyUntil;

    public bool IsMovable => Now >= m_slideUntil && (!IsBusy || Weapon.IsStream && m_stroke >= 0);

    public bool IsWeaponReady => !IsBusy && Now >= m_readyAt;

    public bool IsInvincible => Now < InvincibleUntil || State == Abnormal.INVINCIBLE;

    /// <summary>The first abnormal state among the unit's effects.</summary>
    public Abnormal State
    {
        get
        {
            foreach (var buff in Stats.Buffs)
                if (buff.Reference.AbnormalType != Abnormal.NONE)
                    return buff.Reference.AbnormalType;
            return Abnormal.NONE;
        }
    }

    /// <summary>The two numbers by which records name this unit as a target.</summary>
    public (ulong User, ulong Unit) Name => (Seat.User, PlayData.Index(Unit.Id));

    private double Now => skirmish.Now;

    public float DistanceTo(Fighter other) => Vector3.Distance(Position, other.Position);

    public void Update(float seconds)
    {
        if (!IsAlive)
            return;
        Unit.Update(seconds);
        if (Now - seconds < m_slideUntil)
            Position += m_slide * (float)Math.Min(seconds, m_slideUntil - (Now - seconds));
        if (m_stroke < 0 || IsBusy)
            return;
        if (IsHeld && m_stroke + 1 < Weapon.Strokes.Length)
            Strike(m_stroke + 1, m_busyUntil);
        else
            EndStrokes();
    }

    /// <summary>Moves the unit by "way" within the given seconds, whatever else it does.</summary>
    public void Slide(Vector3 way, float seconds) => (m_slide, m_slideUntil) = (way / seconds, Now + seconds);

    /// <summary>Sets the position that the unit's owner has reported.</summary>
    public void Place(Vector3 place) => (Position, m_slideUntil) = (place with { Y = 0 }, 0);

    public void Press(bool isDash)
    {
        IsHeld = true;
        if (isDash && Weapon.DashStroke is { } blow && Target is { } target && Now >= LastDash + DashRest - 2 * Slack)
        {
            var distance = Math.Max(0, DistanceTo(target) - Weapon.Delivery.Reach / 2);
            var rush = Math.Max(0.01f, distance / (Stats.MovementSpeed * DashSpeed));
            Slide(Ring.Way(Position, target.Position) * distance, rush);
            (LastDash, LastAttack, m_stroke, m_busyUntil) = (Now, Now, -1, Now + rush + blow.Seconds);
            skirmish.Add(new Blow(this, Now + rush + blow.Moment, Weapon.Delivery, blow.Power));
        }
        else if (m_stroke < 0 && Now >= Math.Max(m_busyUntil, m_readyAt) - Slack)
        {
            // A press that arrives early still starts at the regular time, so a player cannot strike faster by sending more of them.
            var start = Math.Max(Now, Math.Max(m_busyUntil, m_readyAt));
            (LastAttack, m_readyAt) = (start, start + Weapon.Rest);
            Strike(0, start);
        }
    }

    public void Release() => IsHeld = false;

    private void Strike(int number, double start)
    {
        var stroke = Weapon.Strokes[number];
        (m_stroke, m_busyUntil) = (number, start + stroke.Seconds);
        if (stroke.Step > 0 && Target is { } target)
            Slide(Ring.Way(Position, target.Position) * Math.Clamp(DistanceTo(target) - BodyGap, 0, stroke.Step), stroke.Moment);
        for (var shot = 0; shot < Weapon.Shots; shot++)
            skirmish.Add(new Blow(this, start + stroke.Moment, Weapon.Delivery, stroke.Power));
    }

    private void EndStrokes()
    {
        if (Weapon.IsStream && m_stroke >= 0)
            m_readyAt = Now + Weapon.Rest * (m_stroke + 1) / Weapon.Strokes.Length;
        m_stroke = -1;
    }

    public bool IsReady(Instance.Technique technique) =>
        !m_techniqueTimes.TryGetValue(technique.Reference.Id, out var last) || Now >= last + technique.CoolTime;

    /// <summary>Uses a technique. Returns false when the unit does not have it, or must still wait before it can use it again.</summary>
    public bool Use(string techniqueId)
    {
        if (Unit.GetActiveTechList().Find(known => known.Reference.Id == techniqueId) is not { } technique || !IsReady(technique))
            return false;
        var row = technique.Reference;
        m_techniqueTimes[row.Id] = Now;
        Interrupt();
        if (TechniqueForm.Of(row) is not { } form)
            return true;
        (LastAttack, m_busyUntil) = (Now, Now + form.Seconds);
        InvincibleUntil = Math.Max(InvincibleUntil, m_busyUntil);
        for (var hit = 0; hit < form.Hits; hit++)
            skirmish.Add(new Blow(this, Now + form.First + hit * form.Gap, form.Delivery, row.DmgIncrease, row));
        if (row.BuffTarget is Buff.Target.SELF or Buff.Target.TEAM && BuffTable.Instance.Find(row.Buff) is { } buff)
        {
            foreach (var friend in skirmish.Fighters)
                if (friend == this || row.BuffTarget == Buff.Target.TEAM && friend.IsAlive && friend.Seat.Team == Seat.Team)
                    friend.Take(buff);
        }

        return true;
    }

    /// <summary>Gives the unit an effect. Returns false when it has the same one already.</summary>
    public bool Take(Buff buff)
    {
        foreach (var running in Stats.Buffs)
            if (running.Reference.Id == buff.Id)
                return false;
        Stats.AddBuff(buff, false);
        return true;
    }

    /// <summary>Cancels all that the unit has begun. Shots in flight still hit.</summary>
    public void Interrupt()
    {
        EndStrokes();
        (m_busyUntil, m_slideUntil) = (0, 0);
        skirmish.CallOff(this);
    }

    public void Fall()
    {
        (IsAlive, IsHeld, Stats.Life) = (false, false, 0);
        Interrupt();
    }

    public void Revive()
    {
        (IsAlive, Target, Position) = (true, null, Ring.Start(Seat.Team, Seat.Pos));
        (InvincibleUntil, LastDash, m_readyAt) = (Now + PlayData.InvincibleSeconds, double.NegativeInfinity, 0);
        Stats.RemoveAllBuffAndDebuff();
        Stats.LifeRefill();
    }
}
