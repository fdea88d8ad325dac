using OVMod.Server.Api.Player;
using OVMod.Server.Api.Social;

namespace OVMod.Server.RealTime.Battles;

/// <summary>What differs between the kinds of match.</summary>
public sealed record MatchRules(int TeamSize, ushort WinningScore)
{
    /// <summary>Returns null for a kind of match that does not exist.</summary>
    public static MatchRules? Of(ushort type) => (EMATCHING_TYPE)type switch
    {
        EMATCHING_TYPE.MATCHING_PVP_TEAMPLAY => new(3, 15),
        EMATCHING_TYPE.MATCHING_PVP_TAGMATCH => new(1, 5),
        _ => null,
    };
}

/// <summary>
/// One real-time battle from the match to the result. The room waits for its members, lets them choose units and load the
/// scene, and goes from state to state by its own clock. The battle itself is in BattleRoom.Play.cs.
/// </summary>
public sealed partial class BattleRoom
{
    /// <summary>Seconds for which a seat is kept for a player who has not entered yet.</summary>
    public const int KeepSeconds = 15;

    /// <summary>Seconds in which the players can choose their units.</summary>
    public const int ReadySeconds = 15;

    /// <summary>The shortest time for loading the battle scene, in seconds.</summary>
    public const int LoadSeconds = 8;

    /// <summary>The longest time for loading, in seconds. Players who are not ready by then leave the room.</summary>
    public const int PatienceSeconds = 30;

    /// <summary>Seconds in which the players can read the result before the room closes.</summary>
    public const int ResultSeconds = 90;

    /// <summary>The strength of the computer's units as a share of the players' average strength.</summary>
    private const double Handicap = 0.92;

    private readonly GameServer m_server;
    private readonly MatchRules m_rules;
    private readonly Random m_random;
    private readonly List<Seat> m_seats = [];

    /// <summary>A random number that selects the models and techniques of the computer's units in this room.</summary>
    private readonly int m_taste;
    private float m_stateTime;

    /// <summary>
    /// Gives every player a seat: in the team of a friend, else in the team with fewer players. The computer gets the seats
    /// that are left.
    /// </summary>
    public BattleRoom(GameServer server, uint token, ushort type, IReadOnlyList<PlayerLink> players, Random random)
    {
        (m_server, Token, Type, m_rules, m_random) = (server, token, type, MatchRules.Of(type)!, random);
        m_taste = random.Next(1000);
        for (var at = 0; at < 2 * m_rules.TeamSize; at++)
            m_seats.Add(new Seat(at % 2, at / 2));
        var free = new List<Seat>(m_seats);
        foreach (var player in players)
        {
            var friend = m_seats.Except(free).FirstOrDefault(taken => AreFriends(player.User, taken.User));
            var seat = free.Find(each => each.Team == friend?.Team) ?? free[0];
            (seat.User, seat.Name, seat.Session) = (player.User, player.Name, player.Session);
            free.Remove(seat);
        }
        free.ForEach(SeatComputer);
    }

    public uint Token { get; }

    public ushort Type { get; }

    public ERTB_STATE State { get; private set; }

    public bool IsClosed => State == ERTB_STATE.ECLEARUP;

    public IReadOnlyList<Seat> Seats => m_seats;

    /// <summary>Returns the seat of a player who has entered or is still expected, and null for anybody else.</summary>
    public Seat? SeatOf(ulong user) => m_seats.Find(seat => seat.User == user && seat.Pilot is null && !seat.HasLeft);

    public void Update(float seconds)
    {
        foreach (var seat in m_seats)
            if (seat.Link is { IsOpen: false })
                Leave(seat);
        m_stateTime += seconds;
        switch (State)
        {
            case ERTB_STATE.EWAIT when m_stateTime >= KeepSeconds:
                m_seats.FindAll(seat => seat.IsKept).ForEach(Leave);
                break;
            case ERTB_STATE.EREADY when m_stateTime >= ReadySeconds:
                Load();
                break;
            case ERTB_STATE.ELOAD when m_stateTime >= PatienceSeconds:
                foreach (var seat in m_seats.FindAll(seat => seat.Link is not null && !seat.IsLoaded))
                    SendHome(seat);
                if (!IsClosed)
                    Begin();
                break;
            case ERTB_STATE.ELOAD when m_stateTime >= LoadSeconds && m_seats.TrueForAll(seat => seat.Link is null || seat.IsLoaded):
                Begin();
                break;
            case ERTB_STATE.EPLAY:
                Play(seconds);
                break;
            case ERTB_STATE.EDESTROY when m_stateTime >= ResultSeconds:
                Close();
                break;
        }
    }

    // ---------- coming and going ----------

    /// <summary>Returns false when no seat is kept for the player.</summary>
    public bool Enter(PlayerLink link)
    {
        if (State != ERTB_STATE.EWAIT || SeatOf(link.User) is not { IsKept: true } seat)
            return false;
        Announce(seat);
        seat.Link = link;
        link.Send(new ANS_ENTERINSTANCEROOM { Header = Head(_CMD.EANS_ENTERINSTANCEROOM), Type = Type, Pos = (ushort)seat.Pos, Team = (ushort)seat.Team });
        foreach (var other in m_seats.Where(other => other != seat && other.IsPresent))
        {
            link.Send(new SYN_INSTANCEROOMUSER
            {
                Header = Head(_CMD.ESYN_INSTANCEROOMUSER),
                UserIdx = other.User,
                szName = other.Name,
                Pos = (ushort)other.Pos,
                Team = (ushort)other.Team,
            });
            if (other.Pick is { } pick)
                Hand(link, other, pick.Data);
        }

        link.Send(StateRecord(ERTB_STATE.EWAIT, 0));
        ReadyWhenFull();
        return true;
    }

    private void Announce(Seat seat) => TellAll(new SYN_ENTERINSTANCEROOM
    {
        Header = Head(_CMD.ESYN_ENTERINSTANCEROOM),
        UserIdx = seat.User,
        szName = seat.Name,
        Pos = (ushort)seat.Pos,
        Team = (ushort)seat.Team,
    });

    private void ReadyWhenFull()
    {
        if (m_seats.TrueForAll(seat => seat.IsPresent))
            SetState(ERTB_STATE.EREADY, ReadySeconds);
    }

    /// <summary>
    /// Handles a player who has left or whose link has closed. When he never entered, the computer takes his seat. When he
    /// leaves a team battle after its launch, the computer takes over his unit. In all other cases a room that has not
    /// launched closes, and a duel is lost.
    /// </summary>
    public void Leave(Seat seat)
    {
        if (IsClosed)
            return;
        var wasThere = seat.Link is not null;
        seat.Link?.IsInBattle = false;
        (seat.Link, seat.HasLeft) = (null, true);
        if (!m_seats.Exists(other => other.Link is not null || other.IsKept))
        {
            Close();
        }
        else if (!wasThere)
        {
            SeatComputer(seat);
            Announce(seat);
            ReadyWhenFull();
        }
        else if (State is ERTB_STATE.ELOAD or ERTB_STATE.EPLAY && m_rules.TeamSize > 1)
        {
            seat.Pilot = new ComputerPilot(this, seat, new Random(m_random.Next()));
            if (seat.Fighter is not null)
                seat.Pilot.TakeOver();
        }
        else if (State != ERTB_STATE.EDESTROY)
        {
            TellAll(new SYN_EXITINSTANCEROOM { Header = Head(_CMD.ESYN_EXITINSTANCEROOM), UserIdx = seat.User });
            seat.Fighter?.Fall();
            if (State < ERTB_STATE.ELOAD)
                Close();
        }
    }

    private void SendHome(Seat seat)
    {
        seat.Link?.Send(StateRecord(ERTB_STATE.ECLEARUP, 0));
        Leave(seat);
    }

    public void Close() => SetState(ERTB_STATE.ECLEARUP, 0);

    private bool AreFriends(ulong user, ulong other) =>
        Call.Run(m_server, user, call => call.My<FriendState>().Bonds.GetValueOrDefault(other)?.Type == EFRIEND_TYPE.FRIEND);

    /// <summary>Gives the seat to a computer pilot. It plays under the name of a neighbour whose level is close to the first player's.</summary>
    private void SeatComputer(Seat seat) => Call.Run(m_server, 0, call =>
    {
        var level = call.Ledger.Of<Profile>(m_seats[0].User).Lev;
        seat.User = call.Ledger.Shared<Neighbourhood>().Captains.Where(captain => !m_seats.Exists(taken => taken.User == captain))
            .MinBy(captain => Math.Abs(call.Ledger.Of<Profile>(captain).Lev - (long)level) + m_random.Next(8));
        (seat.Name, seat.HasLeft) = (m_server.Accounts.Name(seat.User), false);
        return seat.Pilot = new ComputerPilot(this, seat, new Random(m_random.Next()));
    });

    // ---------- units ----------

    /// <summary>Gives a player the unit with this id, or his first unit when the id is null.</summary>
    private void Choose(Seat seat, string? unitIdx)
    {
        if (unitIdx is not null && unitIdx == seat.Pick?.Unit.Id)
            return;
        if (Call.Run(m_server, seat.User, call => Pick.Owned(call, unitIdx)) is not { } pick)
            return;
        seat.Pick = pick;
        Relay(seat, pick.Data);
        EquipComputers();
    }

    /// <summary>Gives the computer's pilots units that are about as strong as the players'.</summary>
    private void EquipComputers()
    {
        var picks = m_seats.Where(seat => seat.Pilot is null).Select(seat => seat.Pick).OfType<Pick>().ToList();
        var (grade, strength) = (picks.Max(pick => pick.Unit.Reference!.Grade), picks.Average(pick => pick.Strength) * Handicap);
        foreach (var seat in m_seats.Where(seat => seat.Pilot is not null))
        {
            seat.Pick = Pick.Matching(m_taste + seat.Team, seat.Pos, grade, strength);
            Relay(seat, seat.Pick.Data);
        }
    }

    private void Load()
    {
        foreach (var seat in m_seats.Where(seat => seat.Link is not null && seat.Pick is null))
            Choose(seat, null);
        if (m_seats.Exists(seat => seat.Link is not null && seat.Pick is null))
        {
            Close();
            return;
        }

        if (m_seats.Exists(seat => seat.Pick is null))
            EquipComputers();
        // Tells every player which unit he has in the battle. A last choice of his may still be under way, and would come too late.
        foreach (var seat in m_seats.Where(seat => seat.Link is not null))
            Hand(seat.Link!, seat, seat.Pick!.Data);
        TellScore(0);
        TellScore(1);
        SetState(ERTB_STATE.ELOAD, LoadSeconds);
    }

    // ---------- telling ----------

    private void SetState(ERTB_STATE state, int seconds)
    {
        (State, m_stateTime) = (state, 0);
        foreach (var seat in m_seats)
            if (seat.Link is { } link)
                (link.IsInBattle, link.Missed) = (state is ERTB_STATE.EREADY or ERTB_STATE.ELOAD or ERTB_STATE.EPLAY, 0);
        TellAll(StateRecord(state, seconds));
    }

    private static SYN_INSTANCEROOMSTATE StateRecord(ERTB_STATE state, int seconds) =>
        new() { Header = Head(_CMD.ESYN_INSTANCEROOMSTATE), State = (ushort)state, DelayTime = (uint)seconds };

    private void TellAll<T>(T message)
        where T : struct
    {
        foreach (var seat in m_seats)
            seat.Link?.Send(message);
    }

    /// <summary>Sends a member's data to all other players, marked with the member's number.</summary>
    public void Relay(Seat from, byte[] data)
    {
        foreach (var seat in m_seats)
            if (seat != from && seat.Link is { } link)
                Hand(link, from, data);
    }

    private static void Hand(PlayerLink link, Seat from, byte[] data) =>
        link.Send(new SYN_INSTANCEROOMDATA { Header = Head(_CMD.ESYN_INSTANCEROOMDATA), UserIdx = from.User, DataLen = (ushort)data.Length }, data);

    private static PACKET_HEADER Head(_CMD command) => PlayerLink.Head(command);
}
