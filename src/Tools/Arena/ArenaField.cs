using OVMod.Data;
using OVMod.Entity;

namespace OVMod.Tools.Arena;

/// <summary>The result of a fight.</summary>
/// <param name="Winner">1 for the friends, -1 for the foes, 0 if the time was over</param>
/// <param name="Hits">The number of hits</param>
/// <param name="Damage">A checksum of all damage in its order, by which equal fights are recognised</param>
public readonly record struct ArenaOutcome(int Winner, float Seconds, int Hits, long Taken, uint Damage);

/// <summary>Creates two sides on a deck, lets them fight, and reports the result.</summary>
[Order(Orders.Units - 10)]
public sealed class ArenaField : Component
{
    /// <summary>Seconds from a unit's appearance until it starts to fight.</summary>
    private const float Entrance = 1.7f;

    public Node? m_friendPoint, m_foePoint;

    /// <summary>The longest fight, in seconds.</summary>
    public float m_timeLimit = 180;

    /// <summary>The distance between two units that stand side by side.</summary>
    public float m_gap = 1.5f;

    private readonly List<Actor> m_friends = [], m_foes = [];
    private double m_startTime;
    private int m_hits;
    private long m_taken;
    private uint m_damage;
    private bool m_isFighting;

    public IReadOnlyList<Actor> Friends => m_friends;

    public IReadOnlyList<Actor> Foes => m_foes;

    /// <summary>True when tables and templates are loaded.</summary>
    public bool IsReady { get; private set; }

    public bool IsFighting => m_isFighting;

    /// <summary>The outcome of the last fight.</summary>
    public ArenaOutcome? Outcome { get; private set; }

    public float Seconds => m_isFighting ? (float)(GameTime.Now - m_startTime) : Outcome?.Seconds ?? 0;

    /// <summary>Called once, when one side is dead or the time is over.</summary>
    public event Action<ArenaOutcome>? Ended;

    /// <summary>Called for each unit that dies.</summary>
    public event Action<Actor>? Fell;

    /// <summary>Called when tables and templates are loaded.</summary>
    public event System.Action? Prepared;

    protected override void OnStart()
    {
        Scene.Play.GlobalVisibility = true;
        if (CharacterTable.GetList().Count == 0)
            TableManager.LoadAll(Boot.Settings.Content);
        if (AssetManager.Instance is not { } assets)
            return;
        assets.LoadDefaultBundles(null, () =>
        {
            IsReady = true;
            Prepared?.Invoke();
        }, static fault => Log.Error(fault));
    }

    protected override void OnDestroy() => Scene.Play.GlobalVisibility = false;

    /// <summary>Starts a fight. Units of the last fight are removed.</summary>
    public void Begin(IReadOnlyList<ArenaPick> friends, IReadOnlyList<ArenaPick> foes)
    {
        Clear();
        (m_hits, m_taken, m_damage, Outcome) = (0, 0, 2166136261, null);
        Bring(friends, true);
        Bring(foes, false);
        m_startTime = GameTime.Now;
        m_isFighting = m_friends.Count > 0 && m_foes.Count > 0;
    }

    /// <summary>Adds enemies to the running fight.</summary>
    public void BringWave(IReadOnlyList<ArenaPick> foes)
    {
        Bring(foes, false);
        if (!m_isFighting)
            (m_startTime, Outcome) = (GameTime.Now, null);
        m_isFighting = m_friends.Exists(IsStanding);
    }

    public void Clear()
    {
        CancelDelays();
        m_isFighting = false;
        foreach (var unit in m_friends.Concat(m_foes))
            if (unit.Alive())
                unit.Node.DestroyNow();
        foreach (var shot in Loop.FindAll<OVDamager>())
            OVPoolManager.Destroy(shot.Node);
        m_friends.Clear();
        m_foes.Clear();
    }

    private void Bring(IReadOnlyList<ArenaPick> picks, bool isFriend)
    {
        var point = (isFriend ? m_friendPoint : m_foePoint).OrNull() ?? Node;
        var list = isFriend ? m_friends : m_foes;
        list.RemoveAll(static unit => !IsStanding(unit));
        const int row = 5;
        for (var i = 0; i < picks.Count; i++)
        {
            var inRow = Math.Min(row, picks.Count - i / row * row);
            var place = new Vector3((i % row - (inRow - 1) / 2f) * m_gap, 0, -(i / row) * m_gap);
            var unit = ArenaRoster.Spawn(picks[i], isFriend, point.ToWorld(place), point.WorldRotation, Node);
            if (unit is null)
                continue;
            unit.AddHitCallback(Count);
            unit.OnDeathCallback += fallen => Fell?.Invoke(fallen);
            unit.Appearance(true, 0);
            list.Add(unit);
            Delay(Entrance, () => Wake(unit));
        }
    }

    private static void Wake(Actor unit)
    {
        if (unit.Alive() && unit.IsLive() && !unit.IsWakeUp)
            unit.WakeUp();
    }

    private void Count(Actor unit, int damage)
    {
        m_hits++;
        m_taken += damage;
        m_damage = (m_damage ^ (uint)damage) * 16777619;
    }

    public static bool IsStanding(Actor unit) => unit.Alive() && unit.IsLive();

    protected override void OnUpdate()
    {
        Tend(m_friends);
        Tend(m_foes);
        if (!m_isFighting)
            return;
        bool friends = m_friends.Exists(IsStanding), foes = m_foes.Exists(IsStanding);
        if (friends && foes && Seconds < m_timeLimit)
            return;
        var outcome = new ArenaOutcome(friends == foes ? 0 : friends ? 1 : -1, Seconds, m_hits, m_taken, m_damage);
        m_isFighting = false;
        Outcome = outcome;
        Ended?.Invoke(outcome);
    }

    /// <summary>Updates the stats of the units that are set up like a player's own, because no scene does it here.</summary>
    private static void Tend(List<Actor> units)
    {
        for (var i = 0; i < units.Count; i++)
            if (units[i] is Entity.Character { IsDestroyed: false, RefCharacter: not null } unit && unit.IsLive())
                unit.StatController?.Update(GameTime.Delta);
    }
}
