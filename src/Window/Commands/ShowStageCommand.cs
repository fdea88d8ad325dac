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
        {
            Console.Error.WriteLine("Without a window a stage needs --drive. To weigh stages, use --captain.");
            return 2;
        }
        StageTrial.Show(stages[0]);
        if (session.Options.Drive != null)
            return DriveCommand.Drive(session);
        WarmUp.Begin();
        return PlayCommand.Play(session);
    }
}
