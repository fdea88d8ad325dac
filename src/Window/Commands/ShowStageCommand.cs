using OVMod.Data;
using OVMod.Tools.Arena;

namespace OVMod.Window.Commands;

/// <summary>--stage: starts a stage with a team of the right level, for a player or for a drive file.</summary>
internal sealed class ShowStageCommand : StageCommand
{
    public override bool IsAskedFor(Options options) => options.Stage != null;

    protected override int Run(Session session, List<Stage> stages)
    {
        if (session.Options is { Headless: true, Drive: null })
            return Weigh(session.Options, stages);
        StageTrial.Show(stages[0]);
        if (session.Options.Drive != null)
            return DriveCommand.Drive(session);
        WarmUp.Begin();
        return PlayCommand.Play(session);
    }

    /// <summary>--headless: lets a team of the advised level fight each stage several times, and prints what that cost.</summary>
    private static int Weigh(Options options, List<Stage> stages)
    {
        var leader = Array.IndexOf(StageTrial.Lines, "unit-" + options.Captain);
        var fights = options.Fights ?? 6;
        foreach (var stage in stages)
        {
            var results = Enumerable.Range(0, fights)
                .Select(fight => StageTrial.Weigh(stage, leader < 0 ? fight % StageTrial.Lines.Length : leader, (options.Seed ?? 1) + fight, options.Manner)).ToList();
            var ward = results.Average(result => result.Ward);
            Console.WriteLine(Utils.Format("{0} level {1,2} {2,-8} won {3,2} of {4}, {5,3:0}% of the team's life, {6,3:0} s, areas {7}{8}", stage.Id, stage.NpcLevel,
                options.Manner, results.Count(result => result.IsWon), fights, 100 * results.Average(result => result.Damage), results.Average(result => result.Seconds),
                string.Join("", results.Select(result => result.IsWon ? "+" : result.Reason)),
                ward < 1 ? Utils.Format(", the guarded unit keeps {0:0}%", 100 * ward) : ""));
        }
        return 0;
    }
}
