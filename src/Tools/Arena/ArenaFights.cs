using System.Text;
using OVMod.Tools.Driving;

namespace OVMod.Tools.Arena;

/// <summary>Runs fights without a screen: a single one, or many to compare the vocations.</summary>
public static class ArenaFights
{
    private const float Step = 0.04f;

    /// <summary>
    /// The game time at which the first fight starts. Cool times also run at time 0, and loading takes a varying number of
    /// frames; a fixed later start makes fights repeatable. It is met exactly: if the clock differed in its last digit, a unit
    /// that strikes every second would strike a tick earlier or later.
    /// </summary>
    private const float FirstTime = 60;

    /// <summary>Waits until everything is loaded and returns the field; null when the running scene is not the arena.</summary>
    public static ArenaField? Open()
    {
        // Frames in which something is still loading do not count, because a disk can be slow.
        for (var waited = 0f; waited < 30; waited += PendingWork.IsBusy ? 0 : Step)
        {
            PendingWork.WaitIdle(10); // a busy machine must not use up the game's time
            DriveScript.HeadlessFrame(Step);
            if (Loop.FindFirst<ArenaField>() is not { IsReady: true } field)
                continue;
            TickTo(FirstTime);
            return field;
        }
        return null;
    }

    /// <summary>Runs a fight to its end. The first fight after <see cref="Open"/> is always the same for the same seed.</summary>
    public static ArenaOutcome Fight(ArenaField field, int seed, IReadOnlyList<ArenaPick> friends, IReadOnlyList<ArenaPick> foes)
    {
        GameRandom.Seed(seed);
        field.Begin(friends, foes);
        while (field.IsFighting)
            Loop.Tick(Step);
        var outcome = field.Outcome ?? default;
        field.Clear();
        // The last blow is shown in slow motion, which must not last into the next fight.
        do
            Loop.Tick(Step);
        while (GameTime.Scale < 1);
        return outcome;
    }

    /// <summary>Lets the game's clock reach a time exactly.</summary>
    private static void TickTo(double time)
    {
        // In slow motion the last steps become too short to move the clock.
        for (var before = -1.0; GameTime.Now > before && time - GameTime.Now is > 0 and var rest;)
        {
            before = GameTime.Now;
            var step = MathF.Min(Step, (float)rest);
            Loop.Tick(step > rest ? MathF.BitDecrement(step) : step);
        }
    }

    /// <summary>Chooses two random teams of three mechs.</summary>
    public static (List<ArenaPick> Friends, List<ArenaPick> Foes) Draw(int seed, uint grade = 3, uint level = 20)
    {
        var mechs = ArenaRoster.All(grade, level).FindAll(static pick => !pick.IsFoe);
        var random = new Random(seed);
        List<ArenaPick> Team() => [.. Enumerable.Range(0, 3).Select(_ => mechs[random.Next(mechs.Count)])];
        return (Team(), Team());
    }

    public static string Tell(ArenaOutcome outcome) => Utils.Format("{0} after {1:0.0} s, {2} hits, {3:n0} damage, {4:x8}",
        outcome.Winner switch { 1 => "The friends win", -1 => "The foes win", _ => "Nobody wins" }, outcome.Seconds, outcome.Hits, outcome.Taken, outcome.Damage);

    /// <summary>Lets every vocation fight duels against every other one. Returns a table of victories and durations.</summary>
    public static string Balance(ArenaField field, int fights, int seed, uint grade = 3, uint level = 20)
    {
        var groups = ArenaRoster.All(grade, level).Where(static pick => !pick.IsFoe).GroupBy(static pick => pick.Vocation).ToArray();
        var pairs = (from a in groups from b in groups where string.CompareOrdinal(a.Key, b.Key) <= 0 select (A: a.ToArray(), B: b.ToArray())).ToArray();
        var wins = new Dictionary<string, (int Won, int Fought, float Seconds)>();
        var text = new StringBuilder();
        var random = new Random(seed);
        foreach (var (a, b) in pairs)
        {
            int won = 0, lost = 0, count = Math.Max(1, fights / pairs.Length);
            var seconds = 0f;
            for (var i = 0; i < count; i++)
            {
                ArenaPick one = a[random.Next(a.Length)], two = b[random.Next(b.Length)];
                var swap = i % 2 == 1; // being the first to move must not decide the duels
                var outcome = Fight(field, random.Next(), [swap ? two : one], [swap ? one : two]);
                var winner = swap ? -outcome.Winner : outcome.Winner;
                won += winner > 0 ? 1 : 0;
                lost += winner < 0 ? 1 : 0;
                seconds += outcome.Seconds;
                Note(one.Id, winner > 0, outcome.Seconds);
                Note(two.Id, winner < 0, outcome.Seconds);
            }
            text.AppendLine(Utils.Format("{0,-10} {1,5:p0} : {2,-5:p0} {3,-10} {4,6:0.0} s", a[0].Vocation, won / (float)count, lost / (float)count, b[0].Vocation, seconds / count));
        }
        text.AppendLine();
        foreach (var (id, tally) in wins.OrderByDescending(static w => w.Value.Won / (float)w.Value.Fought))
            text.AppendLine(Utils.Format("{0,-22} {1,5:p0} of {2,4}  {3,6:0.0} s", id, tally.Won / (float)tally.Fought, tally.Fought, tally.Seconds / tally.Fought));
        return text.ToString();

        void Note(string id, bool hasWon, float time)
        {
            var (won, fought, total) = wins.GetValueOrDefault(id);
            wins[id] = (won + (hasWon ? 1 : 0), fought + 1, total + time);
        }
    }
}
