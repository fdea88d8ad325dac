namespace OVMod.Window.Commands;

/// <summary>One task of the program. The command line decides which one runs.</summary>
internal interface ICommand
{
    bool IsAskedFor(Options options);

    /// <summary>Runs the task and returns the program's exit code.</summary>
    int Run(Session session);
}
