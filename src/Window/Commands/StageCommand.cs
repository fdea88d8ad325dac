using OVMod.Data;
using OVMod.Tools.Arena;

namespace OVMod.Window.Commands;

/// <summary>Base of the commands that work on the stages whose ids begin with the value of --stage.</summary>
internal abstract class StageCommand : ICommand
{
    public abstract bool IsAskedFor(Options options);

    public int Run(Session session)
    {
        session.StartGame();
        if (ArenaFights.Open() != null && session.Options.Stage!.Split(',').SelectMany(StageTrial.Find).ToList() is [_, ..] stages)
            return Run(session, stages);
        Console.Error.WriteLine($"There is no stage {session.Options.Stage}");
        return 1;
    }

    protected abstract int Run(Session session, List<Stage> stages);
}
