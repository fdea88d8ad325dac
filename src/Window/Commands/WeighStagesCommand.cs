using OVMod.Data;
using OVMod.Engine;
using OVMod.Tools.Arena;

namespace OVMod.Window.Commands;

/// <summary>--stage --headless: fights each stage on automatic control and prints the outcomes.</summary>
internal sealed class WeighStagesCommand : StageCommand
{
    public override bool IsAskedFor(Options options) => options is { Stage: not null, Headless: true, Drive: null };

    protected override int Run(Session session, List<Stage> stages)
    {
        Log.ToConsole = false;
        stages.ForEach(stage => Console.WriteLine(StageTrial.Weigh(stage, session.Options.Seed ?? 1)));
        return 0;
    }
}
