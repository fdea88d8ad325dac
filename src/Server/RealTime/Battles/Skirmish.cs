using System.Numerics;

namespace OVMod.Server.RealTime.Battles;

/// <summary>
/// The fight of one room as the server sees it. Only a unit's owner applies damage to it, so this finds out which blows
/// reach whom; the computer's pilots need to know.
/// </summary>
public sealed class Skirmish
{
    /// <summary>Half a unit's width, and some more: what a player sees of the others is a moment old.</summary>
    private const float Girth = 0.42f + 0.45f;

    private const float ShotRadius = 0.3f, BladeFactor = 1.1f, ShotFactor = 1.25f;

    private readonly List<Blow> m_blows = [];

    /// <summary>A blow has reached a unit.</summary>
    public event Action<Fighter, Blow>? Struck;

    /// <summary>Seconds since the battle began.</summary>
    public double Now { get; private set; }

    public List<Fighter> Fighters { get; } = [];

    public IEnumerable<Fighter> EnemiesOf(Fighter fighter) => Fighters.Where(other => other.IsAlive && other.Seat.Team != fighter.Seat.Team);

    public void Add(Blow blow) => m_blows.Add(blow);

    public void CallOff(Fighter fighter) => m_blows.RemoveAll(blow => blow.From == fighter && blow.Flight is null);

    public void Update(float seconds)
    {
        Now += seconds;
        foreach (var fighter in Fighters)
            fighter.Update(seconds);
        while (m_blows.FindIndex(blow => blow.Time <= Now) is >= 0 and var due)
        {
            var blow = m_blows[due];
            m_blows.RemoveAt(due);
            if (blow.Delivery.Speed == 0)
                Sweep(blow);
            else if (blow.Flight is { } flight)
                Land(blow, flight.From, flight.To);
            else if (blow.From.Target is { } target)
                Launch(blow, target);
        }
    }

    private void Launch(Blow blow, Fighter target) => Add(blow with
    {
        Time = Now + blow.From.DistanceTo(target) / blow.Delivery.Speed,
        Flight = (blow.From.Position, target.Position),
    });

    /// <summary>Applies a hit to all units in its area: all round for a technique, in front for a blade.</summary>
    private void Sweep(Blow blow)
    {
        var from = blow.From;
        var isAllRound = blow.Technique is not null;
        var reach = blow.Delivery.Reach * (isAllRound ? 1 : BladeFactor) + Girth;
        var ahead = from.Target is { } target ? Ring.Way(from.Position, target.Position) : Vector3.Zero;
        var victims = EnemiesOf(from)
            .Where(enemy => from.DistanceTo(enemy) <= reach && (isAllRound || Vector3.Dot(ahead, Ring.Way(from.Position, enemy.Position)) >= 0))
            .OrderBy(from.DistanceTo).Take(isAllRound || from.Weapon.IsWide ? int.MaxValue : 1);
        Hit(victims, blow);
    }

    /// <summary>The first who stands in its line is hit, and with him all whom its burst reaches.</summary>
    private void Land(Blow blow, Vector3 from, Vector3 to)
    {
        var (way, delivery) = (Ring.Way(from, to), blow.Delivery);
        bool IsInLine(Fighter enemy) => Vector3.Dot(enemy.Position - from, way) is var along && along >= 0 && along <= delivery.Reach * ShotFactor
            && (delivery.IsSure && enemy == blow.From.Target || Vector3.Distance(enemy.Position, from + way * along) <= Girth + ShotRadius);
        if (EnemiesOf(blow.From).Where(IsInLine).MinBy(enemy => Vector3.Distance(enemy.Position, from)) is { } first)
            Hit(EnemiesOf(blow.From).Where(enemy => enemy == first || enemy.DistanceTo(first) < delivery.Burst), blow);
    }

    private void Hit(IEnumerable<Fighter> victims, Blow blow)
    {
        foreach (var victim in victims.ToList())
            Struck?.Invoke(victim, blow);
    }
}
