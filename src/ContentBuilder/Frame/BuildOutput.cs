using System.Collections.Concurrent;
using System.Text;
using OVMod.ContentBuilder.Tables;
using OVMod.Engine.Content;

namespace OVMod.ContentBuilder;

/// <summary>Takes the files and errors of a build step.</summary>
public sealed class BuildOutput(Sources sources, string folder)
{
    private readonly ConcurrentBag<BuildError> m_errors = [];

    public Sources Sources { get; } = sources;

    internal IEnumerable<BuildError> Errors => m_errors;

    /// <summary>True when the step has reported an error.</summary>
    public bool HasErrors => !m_errors.IsEmpty;

    public void Error(string file, int line, string message) => m_errors.Add(new BuildError(file, line, message));

    /// <summary>
    /// Adds a file to a bundle, which several steps may fill. The part before a slash is the bundle's group: "ep01/npc" is
    /// downloaded together with "ep01", and "program/…" is part of the program.
    /// </summary>
    public void Write(string bundle, string file, ReadOnlySpan<byte> bytes)
    {
        File.WriteAllBytes(PathOf(bundle, file), bytes);
    }

    public void Write(string bundle, string file, string text) => Write(bundle, file, Encoding.UTF8.GetBytes(text));

    /// <summary>The path of a file in a bundle, for tools that write files themselves.</summary>
    public string PathOf(string bundle, string file)
    {
        if (!ContentFolder.IsName(bundle) || !ContentFolder.IsName(file) || file.Contains('/'))
            throw new ArgumentException($"\"{bundle}:{file}\" is not a name for bundled content (a-z 0-9 _ . - only)");
        var path = Path.Combine(folder, bundle.Replace('/', '+'));
        Directory.CreateDirectory(path);
        return Path.Combine(path, file);
    }
}

/// <summary>What a checker can read: the sources and all finished bundles. It also takes the checker's errors.</summary>
public sealed class CheckContext(Sources sources, ContentFolder content, IReadOnlyList<string> bundles)
{
    private readonly ConcurrentBag<BuildError> m_errors = [];

    public Sources Sources { get; } = sources;

    public ContentFolder Content { get; } = content;

    public IReadOnlyList<string> Bundles { get; } = bundles;

    /// <summary>The rows of all tables, with the icons and assets that they name. They are worked out when a checker first asks.</summary>
    public Lazy<(List<TableRow> Rows, TableChecker Names)> Tables { get; } = new(() => TableBuilder.ReadRows(sources, (_, _, _) => { }));

    internal IEnumerable<BuildError> Errors => m_errors;

    public void Error(string file, int line, string message) => m_errors.Add(new BuildError(file, line, message));
}
