namespace OVMod.Window.Commands;

/// <summary>One job of the program, chosen by the command line.</summary>
internal interface ICommand
{
    bool IsAskedFor(Options options);

    /// <summary>Does the job and returns the program's exit code.</summary>
    int Run(Session session);
}
