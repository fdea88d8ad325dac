/*
 * Keeps a record of the battles of a run and turns it into reports. Note must be called once per
 * battle, while the team is still the one to be recorded, because it reads the crew, life, attack
 * and coins at that moment. It writes a line at once and stores an entry. The three summaries only
 * read the stored entries, so they can be called in any order and more than once.
 */
using OVMod.Data;
using static OVMod.Tools.Captain.Bridge;

namespace OVMod.Tools.Captain;

/// <summary>Writes a line for each battle of the playing captain, and a summary by world and by mode.</summary>
public sealed class Logbook(TextWriter output)
{
    /// <param name="World">The world that the campaign has reached: the first four digits of its stages' ids</param>
    /// <param name="IsNew">True for a campaign stage that was not won before</param>
    /// <param name="Minutes">Playing time since the last entry, including menus</param>
    private sealed record Entry(string World, Stage Stage, bool IsNew, BattleOutcome Outcome, double Minutes, int Day, int Upgrades, string Team);

    /// <summary>
    /// In the order of the battles; the summary by world relies on this to find each world's last
    /// state.
    /// </summary>
    private readonly List<Entry> m_entries = [];

    public void Note(string world, Stage stage, bool isNew, BattleOutcome outcome, double minutes, int day, Yard yard)
    {
        // A unit with grade 3, level 20 and upgrade 2 that holds a grade 4 weapon with upgrade 1
        // reads "G3L20+2/W4+1". Without a weapon both numbers stay empty: "/W+".
        var team = string.Join(" ", Crew.Select(unit =>
            $"G{unit.Reference!.Grade}L{unit.Level}+{unit.Upgrade}/W{unit.GetEquippedItem("WEAPON")?.Reference!.Grade}+{unit.GetEquippedItem("WEAPON")?.Upgrade}"));
        m_entries.Add(new Entry(world, stage, isNew, outcome, minutes, day, yard.Upgrades, team));
        // Opponent and reason each bring their own trailing space, so the bar follows directly
        // when both are missing. The length patterns also let null pass, which a default outcome
        // holds in its texts.
        output.WriteLine(Utils.Format("day {0,2} {1,-6} {2} level {3,2} {4,-4} {5,3:0} s damage {6:0.00} {12}| {7} attack {8} life {9} coins {10} | {11}",
            day, isNew ? "new" : stage.IsPvE ? "repeat" : "side", stage.Id, stage.NpcLevel, outcome.IsWon ? "won" : "LOST", outcome.Seconds, outcome.Damage,
            team, Crew.Sum(unit => unit.StatController.TotalAttack), Crew.Sum(unit => unit.StatController.MaxLife), Me.GamePoints, string.Join(" ", yard.Lacking),
            (outcome.Opponent is { Length: > 0 } foe ? $"against {foe} " : "") + (outcome.Reason is { Length: > 0 } reason ? reason + " " : "")));
    }

    public void SumUpWorlds()
    {
        output.WriteLine("\nworld  battles  defeats  most at a stage  repeats  side  minutes  day  upgrades  team at its end");
        // The yard's count runs on through the whole run, so each world shows the difference to
        // the one before: totals of 12 and then 30 give 12 and 18.
        var upgrades = 0;
        // Side battles and repeats count for the world that the campaign had reached, not for the
        // world of their own stage.
        foreach (var world in m_entries.GroupBy(entry => entry.World))
        {
            var defeats = world.Where(entry => entry is { IsNew: true, Outcome.IsWon: false }).ToList();
            var last = world.Last();
            // DefaultIfEmpty puts in a 0 for a world without defeats, where Max would otherwise
            // throw. Three defeats at one stage and one at another give 3.
            output.WriteLine(Utils.Format("{0,-5}  {1,7}  {2,7}  {3,15}  {4,7}  {5,4}  {6,7:0}  {7,3}  {8,8}  {9}",
                world.Key, world.Count(), defeats.Count, defeats.CountBy(entry => entry.Stage.Id).Select(stage => stage.Value).DefaultIfEmpty().Max(),
                world.Count(entry => entry is { IsNew: false, Stage.IsPvE: true }), world.Count(entry => !entry.Stage.IsPvE),
                world.Sum(entry => entry.Minutes), last.Day, last.Upgrades - upgrades, last.Team));
            upgrades = last.Upgrades;
        }
        output.WriteLine(Utils.Format("all    {0,7} battles in {1:0.0} hours", m_entries.Count, m_entries.Sum(entry => entry.Minutes) / 60));
    }

    /// <summary>Writes the whole run as a row of a table, below its head. The arena's first tour, which is fought on the first difficulty, stands apart.</summary>
    public void SumUpAsRow(string name, Yard yard)
    {
        var defeats = m_entries.FindAll(entry => entry is { IsNew: true, Outcome.IsWon: false });
        // Needs at least one entry, since MaxBy throws on an empty sequence of value types.
        var longest = m_entries.CountBy(entry => entry.World).MaxBy(world => world.Value);
        var road = StageTable.Instance.GetStageList("PVE");
        var tags = m_entries.FindAll(entry => entry.Stage.IsPvPTagmatch);
        (string Head, string Cell)[] cells =
        [
            ("Leader", name),
            ("hours", Utils.Format("{0:0.0}", m_entries.Sum(entry => entry.Minutes) / 60)),
            ("battles", Utils.Format("{0}", m_entries.Count)),
            ("defeats", Utils.Format("{0}", defeats.Count)),
            ("most battles in a world", Utils.Format("{0}", longest.Value)),
            ("most defeats at a stage", Utils.Format("{0}", defeats.CountBy(entry => entry.Stage.Id).Select(stage => stage.Value).DefaultIfEmpty().Max())),
            ("team battles won", Won("PVP_TEAMPLAY")),
            ("tag matches won", Won("PVP_TAGMATCH")),
            ("team battles: first tour", Won("PVP_TEAMPLAY", diff: 0)),
            ("second", Won("PVP_TEAMPLAY", diff: 1)),
            ("third", Won("PVP_TEAMPLAY", diff: 2)),
            ("tag matches: first tour", Won("PVP_TAGMATCH", diff: 0)),
            ("later", Won("PVP_TAGMATCH", diff: 1, diff2: 2)),
            ("machines built", Utils.Format("{0}", yard.Built)),
            ("kinds owned", Utils.Format("{0} of {1}", yard.Kinds, CombinationTable.Instance.GetList().Count)),
            ("stages with three badges", Utils.Format("{0} of {1}", road.Count(static stage => Instance.PlayRecordManager.FindRecord(stage)?.Badge >= 3), road.Count)),
            ("lost while a fit unit rested", Utils.Format("{0}", defeats.Count(entry => entry.Outcome.Reason == "DEFEAT_RESTING"))),
            ("tag matches ended by the clock", Utils.Format("{0} of {1}", tags.Count(entry => entry.Outcome.Reason == "DEFEAT_TIME"), tags.Count)),
        ];
        // Heads and cells come from the same array, so a new column needs just one new pair there.
        output.WriteLine($"| {string.Join(" | ", cells.Select(cell => cell.Head))} |\n| {string.Join(" | ", cells.Select(cell => cell.Cell))} |");

        string Won(string mode, int? diff = null, int? diff2 = null)
        {
            // The difficulty is that of the campaign at the time, read from the first stage of the
            // entry's world: "0102" looks up "010201". If that stage is not found, the fight drops
            // out of the cells with a difficulty. A missing diff2 matches nothing, while 1 and 2
            // together count both later difficulties.
            var fights = m_entries.FindAll(entry => entry.Stage.Category == mode
                && (diff is null || (StageTable.Instance.Find(entry.World + "01")?.Diff is { } tour && (tour == diff || tour == diff2))));
            return Utils.Format("{0} of {1}", fights.Count(entry => entry.Outcome.IsWon), fights.Count);
        }
    }

    /// <summary>
    /// Writes the number of victories and the battles' average length for each group of stages. Stages for which the
    /// function returns null are left out.
    /// </summary>
    public void SumUp(Func<Stage, string?> name)
    {
        // A group has at least one battle, so Average and Min cannot fail. The share of life lost
        // can exceed 100%, because life that was restored and lost again counts twice.
        foreach (var kind in m_entries.GroupBy(entry => name(entry.Stage)).Where(kind => kind.Key is not null))
            output.WriteLine(Utils.Format("{0,-12}  won {1} of {2}, {3:0} s on average, {4:0} s at least, {5:0%} of the team's life lost",
                kind.Key!, kind.Count(entry => entry.Outcome.IsWon), kind.Count(), kind.Average(entry => entry.Outcome.Seconds), kind.Min(entry => entry.Outcome.Seconds),
                kind.Average(entry => entry.Outcome.Damage)));
    }
}
