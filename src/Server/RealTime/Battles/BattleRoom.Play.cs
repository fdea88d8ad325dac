using OVMod.Data;
using OVMod.Server.Api.Progress;
using OVMod.Server.Api.Pvp;
using OVMod.Server.Api.Social;
using static RtBManager;

namespace OVMod.Server.RealTime.Battles;

// The battle itself: the records that players send about their units, the scores and the winner.
public sealed partial class BattleRoom
{
    /// <summary>Seconds between two messages about the time that is left.</summary>
    private const int ClockSeconds = 10;

    private readonly ushort[] m_scores = new ushort[2];
    private int m_playSeconds;

    public Skirmish Skirmish { get; } = new();

    /// <summary>How far a team is ahead, as a share of the winning score.</summary>
    public float Lead(int team) => (m_scores[team] - m_scores[1 - team]) / (float)m_rules.WinningScore;

    private void Begin()
    {
        m_playSeconds = StageTable.Instance.GetFirstStage(StageCategory, "")!.LimitSeconds;
        foreach (var seat in m_seats.Where(seat => seat.IsPresent))
            Skirmish.Fighters.Add(seat.Fighter = new Fighter(seat, seat.Pick!.Unit, Skirmish));
        Skirmish.Struck += (victim, blow) => victim.Seat.Pilot?.Suffer(blow);
        SetState(ERTB_STATE.EPLAY, m_playSeconds);
    }

    private void Play(float seconds)
    {
        Skirmish.Update(seconds);
        foreach (var seat in m_seats)
            seat.Pilot?.Update(seconds);
        var deserted = Array.FindIndex([0, 1], team => !m_seats.Exists(seat => seat.Team == team && seat.IsPresent));
        var isDecided = m_scores.Max() >= m_rules.WinningScore; // also if the winner's line has ended in the same moment
        if (deserted >= 0 && !isDecided)
        {
            End(1 - deserted);
        }
        else if (m_stateTime >= m_playSeconds || isDecided)
        {
            End(m_scores[0] == m_scores[1] ? NoWinner : m_scores[0] > m_scores[1] ? 0 : 1);
        }
        else if ((int)(m_stateTime / ClockSeconds) > (int)((m_stateTime - seconds) / ClockSeconds))
        {
            TellAll(new SYN_INSTANCEROOMSTATETIME
            {
                Header = Head(_CMD.ESYN_INSTANCEROOMSTATETIME),
                State = (ushort)State,
                LeftTime = (uint)MathF.Round(m_playSeconds - m_stateTime),
            });
        }
    }

    private void End(int winner)
    {
        SetState(ERTB_STATE.EDESTROY, ResultSeconds);
        TellAll(new SYN_INSTANCEROOMRESULT { Header = Head(_CMD.ESYN_INSTANCEROOMRESULT), Winner = (ushort)winner });
        foreach (var seat in m_seats.Where(seat => seat.Pilot is null && seat.Team == winner))
            Call.Run(m_server, seat.User, Reward);
    }

    /// <summary>Pays the first live victory of a day, by mail.</summary>
    private static void Reward(Call call)
    {
        var arena = call.My<ArenaState>();
        if (arena.LiveDay >= call.Today)
            return;
        arena.LiveDay = call.Today;
        const string marks = nameof(EPOINT_TYPE.PVP_POINTS);
        Mailbox.Post(call, Mailbox.Write(call, "MAIL_LIVE_VICTORY", marks, ResearchState.Earned(call, marks, Settings.Number("PVP_POINTS_FOR_LIVE_DAY", 0))));
    }

    /// <summary>
    /// Takes a record that a player's game sends for the others. The server passes on only complete records that are possible
    /// at this moment, and writes them anew, so that nothing else gets through.
    /// </summary>
    public void Receive(Seat seat, CPacketReader reader)
    {
        var head = reader.Read<INSTANCE_ROOM_DATA>();
        if (head.State == (ushort)ERTB_STATE.EREADY && State < ERTB_STATE.ELOAD)
        {
            if (PlayData.ReadPick(reader, out var unit, out _))
                Choose(seat, unit.UnitInfo.Idx);
        }
        else if (head.State == (ushort)ERTB_STATE.EPLAY && State == ERTB_STATE.EPLAY && Follow(seat.Fighter!, (EPLAY_SYN)head.Type, reader) is { } data)
        {
            Relay(seat, data);
        }
    }

    /// <summary>
    /// Applies a player's record to the server's own copy of his unit. Returns the record to pass on, or null when the others
    /// must not get it.
    /// </summary>
    private byte[]? Follow(Fighter fighter, EPLAY_SYN type, CPacketReader reader)
    {
        if (type == EPLAY_SYN.MOVE)
        {
            if (!fighter.IsAlive || !PlayData.Read(reader, out INSTANCE_MOVE_DATA move))
                return null;
            Aim(fighter, move.TargetUserIdx);
            fighter.Place(move.Place());
            return PlayData.Pack(type, move);
        }

        if (type == EPLAY_SYN.HIT)
        {
            if (!fighter.IsAlive || !PlayData.Read(reader, out INSTANCE_LIFE_DATA hit))
                return null;
            var buff = hit.BuffRefID.Length > 0 ? BuffTable.Instance.Find(hit.BuffRefID) : null;
            // A hit can leave only a harmful effect. Without this check a manipulated game could give its own unit any advantage.
            if (buff is { IsDebuff: true })
                fighter.Take(buff);
            else
                hit.BuffRefID = "";
            fighter.Stats.Life = hit.Life;
            return PlayData.Pack(type, hit with { Life = fighter.Stats.Life });
        }

        return PlayData.Read(reader, type, out var deed) && Follow(fighter, type, deed) ? PlayData.Pack(type, deed) : null;
    }

    private bool Follow(Fighter fighter, EPLAY_SYN type, in INSTANCE_PLAY_DATA deed)
    {
        if (type == EPLAY_SYN.DIE)
        {
            // A game reports a death by an enemy's blow in a message of its own, which comes first. Any other death is known only from this record.
            CountDeath(fighter.Seat, null);
            return true;
        }

        if (fighter.IsAlive == (type == EPLAY_SYN.REVIVAL))
            return false;
        Aim(fighter, deed.TargetUserIdx);
        if (deed.HasPlace())
            fighter.Place(deed.Place());
        switch (type)
        {
            case EPLAY_SYN.ATTACK when deed.Pressed == 0:
                fighter.Release();
                return true;
            case EPLAY_SYN.ATTACK:
                // A press names a place only when it starts a dash.
                fighter.Press(deed.HasPlace());
                return true;
            case EPLAY_SYN.SKILL:
                return fighter.Use(deed.tecRefID);
            case EPLAY_SYN.CHARACTERISTIC:
                fighter.Interrupt();
                return true;
            case EPLAY_SYN.REVIVAL:
                fighter.Revive();
                return true;
            default:
                return false;
        }
    }

    private void Aim(Fighter fighter, ulong user) => fighter.Target = Skirmish.EnemiesOf(fighter).FirstOrDefault(enemy => enemy.Seat.User == user);

    /// <summary>A player's game reports the death of its own unit. Returns false when the death does not count.</summary>
    public bool ReportDeath(Seat seat, ulong killer) => CountDeath(seat, m_seats.Find(other => other.User == killer && other.Team != seat.Team));

    /// <summary>Counts a unit's death as a point for the other team, whoever has caused it. Returns false when the unit is dead already.</summary>
    public bool CountDeath(Seat seat, Seat? killer)
    {
        if (State != ERTB_STATE.EPLAY || seat.Fighter is not { IsAlive: true } fallen)
            return false;
        foreach (var helper in Skirmish.EnemiesOf(fallen).Where(enemy => enemy.Target == fallen && enemy.Seat != killer))
        {
            helper.Seat.Assists++;
            TellCounts(helper.Seat);
        }

        fallen.Fall();
        seat.Deaths++;
        TellCounts(seat);
        if (killer is not null)
        {
            killer.Kills++;
            TellCounts(killer);
        }

        m_scores[1 - seat.Team]++;
        TellScore(1 - seat.Team);
        return true;
    }

    private void TellCounts(Seat seat) => TellAll(new SYN_INSTANCEROOMUSERSCORE
    {
        Header = Head(_CMD.ESYN_INSTANCEROOMUSERSCORE),
        UserIdx = seat.User,
        Kill = seat.Kills,
        Death = seat.Deaths,
        Assist = seat.Assists,
    });

    private void TellScore(int team) => TellAll(new SYN_INSTANCEROOMSCORE
    {
        Header = Head(_CMD.ESYN_INSTANCEROOMSCORE),
        Team = (ushort)team,
        Score = m_scores[team],
        MaxScore = m_rules.WinningScore,
    });
}
