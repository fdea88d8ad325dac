namespace OVMod.ContentBuilder;

/// <summary>
/// Turns a part of content/ into files of bundles. Every builder of this program is found and run;
/// there is no list to add it to.
/// </summary>
public interface IBuilder
{
    /// <summary>
    /// The builder's work, cut into steps: the steps run side by side, and only those whose inputs
    /// changed run again. A step a file is a good measure where building takes time.
    /// </summary>
    IEnumerable<BuildStep> Steps(Sources sources);
}

/// <param name="Name">Unique, as "sounds/tap"</param>
/// <param name="Inputs">
/// Files and folders that the result depends on, from the root of the repository: "content/sounds/tap.xml",
/// "src/Engine/Models". The builder's own source folder always counts.
/// </param>
public sealed record BuildStep(string Name, IReadOnlyList<string> Inputs, Action<BuildOutput> Build)
{
    /// <summary>Takes seconds and much memory: a few such run at a time, from the start and beside all others.</summary>
    public bool IsLong { get; init; }
}

/// <summary>Looks over the finished bundles as a whole, whenever one of them changed.</summary>
public interface IChecker
{
    void Check(CheckContext context);
}

/// <summary>A mistake in a source file, told as "file:line: message".</summary>
public sealed record BuildError(string File, int Line, string Message) : IComparable<BuildError>
{
    public override string ToString() => Line > 0 ? $"{File}:{Line}: {Message}" : $"{File}: {Message}";

    public int CompareTo(BuildError? other)
    {
        var byFile = string.CompareOrdinal(File, other?.File);
        return byFile != 0 ? byFile : Line != other!.Line ? Line.CompareTo(other.Line) : string.CompareOrdinal(Message, other.Message);
    }
}
