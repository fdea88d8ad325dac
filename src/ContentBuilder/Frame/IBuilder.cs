namespace OVMod.ContentBuilder;

/// <summary>Turns a part of the content into files of bundles. Builders are found by reflection, so there is no list of them.</summary>
public interface IBuilder
{
    /// <summary>
    /// Divides the work into steps. Steps run in parallel, and only if their inputs have changed. Where building is slow,
    /// use one step for each file.
    /// </summary>
    IEnumerable<BuildStep> Steps(Sources sources);
}

/// <param name="Name">A unique name, for example "sounds/tap"</param>
/// <param name="Inputs">
/// Files and folders that the result depends on, from the root of the repository: "content/sounds/tap.xml",
/// "src/Engine/Models". The builder's own source folder always counts.
/// </param>
public sealed record BuildStep(string Name, IReadOnlyList<string> Inputs, Action<BuildOutput> Build)
{
    /// <summary>True for a step that takes seconds and much memory. Such steps start first, and only a few run at a time.</summary>
    public bool IsLong { get; init; }
}

/// <summary>Checks the finished bundles. Checkers run whenever a bundle has changed.</summary>
public interface IChecker
{
    void Check(CheckContext context);
}

/// <summary>An error in a source file, printed as "file:line: message".</summary>
public sealed record BuildError(string File, int Line, string Message) : IComparable<BuildError>
{
    public override string ToString() => Line > 0 ? $"{File}:{Line}: {Message}" : $"{File}: {Message}";

    public int CompareTo(BuildError? other)
    {
        var byFile = string.CompareOrdinal(File, other?.File);
        return byFile != 0 ? byFile : Line != other!.Line ? Line.CompareTo(other.Line) : string.CompareOrdinal(Message, other.Message);
    }
}
