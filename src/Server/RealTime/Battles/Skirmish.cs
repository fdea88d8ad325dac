using System.Numerics;

namespace OVMod.Server.RealTime.Battles;

/// <summary>
/// The fight of one room as the server follows it. It finds out which blows hit which units, but applies no damage: each
/// player's game does that for its own unit, and each computer pilot does it when this class raises "Struck".
/// </summary>
public sealed class Skirmish
{
    /// <summary>
    /// How far from the middle of a unit a blow still hits it: half the unit's width, and a tolerance because players see the
    /// other units a moment late.
    /// </summary>
    private const float Girth = 0.42f + 0.45f;

    private const float ShotRadius = 0.3f, BladeFactor = 1.1f, ShotFactor = 1.25f;

    private readonly List<Blow> m_blows = [];

    /// <summary>Raised when a blow hits a unit.</summary>
    public event Action<Fighter, Blow>? Struck;

    /// <summary>Seconds since the battle began.</summary>
    public double Now { get; private set; }

    public List<Fighter> Fighters { get; } = [];

    public IEnumerable<Fighter> EnemiesOf(Fighter fighter) => Fighters.Where(other => other.IsAlive && other.Seat.Team != fighter.Seat.Team);

    public void Add(Blow blow) => m_blows.Add(blow);

    /// <summary>Removes a unit's blows, except for its shots in flight.</summary>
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

    /// <summary>
    /// Applies a blow that is no shot. A technique hits all enemies around its unit. A blade hits only enemies in front, and
    /// only the nearest of them unless the weapon is wide.
    /// </summary>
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

    /// <summary>Lets a shot hit the first enemy in its line, and all enemies within its burst around him.</summary>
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
