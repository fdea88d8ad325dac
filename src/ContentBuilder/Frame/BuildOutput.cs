using System.Collections.Concurrent;
using System.Text;
using OVMod.Engine.Content;

namespace OVMod.ContentBuilder;

/// <summary>Where a step leaves what it made, and its mistakes.</summary>
public sealed class BuildOutput(Sources sources, string folder)
{
    private readonly ConcurrentBag<BuildError> m_errors = [];

    public Sources Sources { get; } = sources;

    internal IEnumerable<BuildError> Errors => m_errors;

    /// <summary>Whether the step has told a mistake so far.</summary>
    public bool HasErrors => !m_errors.IsEmpty;

    public void Error(string file, int line, string message) => m_errors.Add(new BuildError(file, line, message));

    /// <summary>
    /// Adds a file to a bundle. Several steps may fill one bundle. A name such as "ep01/npc" puts the
    /// bundle into the group "ep01", which is fetched when it is needed; "program/..." comes with the program.
    /// </summary>
    public void Write(string bundle, string file, ReadOnlySpan<byte> bytes)
    {
        File.WriteAllBytes(PathOf(bundle, file), bytes);
    }

    public void Write(string bundle, string file, string text) => Write(bundle, file, Encoding.UTF8.GetBytes(text));

    /// <summary>For tools that write to a path themselves.</summary>
    public string PathOf(string bundle, string file)
    {
        if (!ContentFolder.IsName(bundle) || !ContentFolder.IsName(file) || file.Contains('/'))
            throw new ArgumentException($"\"{bundle}:{file}\" is not a name for bundled content (a-z 0-9 _ . - only)");
        var path = Path.Combine(folder, bundle.Replace('/', '+'));
        Directory.CreateDirectory(path);
        return Path.Combine(path, file);
    }
}

/// <summary>What a checker sees: the sources, all finished bundles and the place for its complaints.</summary>
public sealed class CheckContext(Sources sources, ContentFolder content, IReadOnlyList<string> bundles)
{
    private readonly ConcurrentBag<BuildError> m_errors = [];

    public Sources Sources { get; } = sources;

    public ContentFolder Content { get; } = content;

    public IReadOnlyList<string> Bundles { get; } = bundles;

    internal IEnumerable<BuildError> Errors => m_errors;

    public void Error(string file, int line, string message) => m_errors.Add(new BuildError(file, line, message));
}
