using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using OVMod.Engine.Models;

namespace OVMod.ContentBuilder.Models;

/// <summary>
/// Turns the part trees of content/units into mesh files. Only models whose text, fragments, tones or format changed
/// are built again; a line beside each mesh keeps the hash of all it came from.
/// </summary>
public sealed class ModelBuilder(string sourceFolder, string targetFolder)
{
    const string TonesFile = "tones";

    /// <summary>Faults by file and line, in that order; empty when every model is built.</summary>
    public IReadOnlyList<string> Errors { get; private set; } = [];
    public int Built { get; private set; }
    public int Kept { get; private set; }

    /// <summary>Names of all models: every XML file below the folder whose root is a Model.</summary>
    public IReadOnlyList<string> Models { get; private set; } = [];

    public bool Build()
    {
        Directory.CreateDirectory(targetFolder);
        var errors = new ConcurrentBag<string>();
        var sources = Directory.EnumerateFiles(sourceFolder, "*.xml", SearchOption.AllDirectories)
            .ToDictionary(f => Path.ChangeExtension(Path.GetRelativePath(sourceFolder, f), null).Replace('\\', '/'), File.ReadAllText);
        int built = 0, kept = 0;
        try
        {
            string tonesText = sources.GetValueOrDefault(TonesFile) ?? throw new ModelException(TonesFile, 1, "no such file");
            var tones = ToneSets.Parse(tonesText, Named(TonesFile));
            WriteIfNew(Path.Combine(targetFolder, TonesFile + ".xml"), Encoding.UTF8.GetBytes(tonesText));
            Models = [.. sources.Where(s => IsModel(s.Value)).Select(s => s.Key).Order(StringComparer.Ordinal)];
            Parallel.ForEach(Models, name =>
            {
                try
                {
                    if (BuildOne(name, sources, tones, tonesText))
                        Interlocked.Increment(ref built);
                    else
                        Interlocked.Increment(ref kept);
                }
                catch (ModelException e)
                {
                    errors.Add($"{Named(e.File)}({e.Line}): {e.Reason}");
                }
            });
        }
        catch (ModelException e)
        {
            errors.Add(e.Message);
        }
        (Built, Kept) = (built, kept);
        Errors = [.. errors.Order(StringComparer.Ordinal)];
        return Errors.Count == 0;
    }

    static string Named(string file) => file.EndsWith(".xml", StringComparison.Ordinal) ? file : file + ".xml";

    static bool IsModel(string text) => text.Contains("<Model ", StringComparison.Ordinal);

    bool BuildOne(string name, Dictionary<string, string> sources, ToneSets tones, string tonesText)
    {
        string target = Path.Combine(targetFolder, name + ".mesh"), stamp = target + ".from";
        if (File.Exists(target) && File.Exists(stamp))
        {
            var lines = File.ReadAllLines(stamp);
            if (lines.Length > 1 && lines[0] == Hash(lines[1..], sources, tonesText))
                return false;
        }
        var model = ModelReader.Read(name, sources.GetValueOrDefault, tones, out var files);
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
        using var bytes = new MemoryStream();
        ModelFile.Write(bytes, model);
        WriteIfNew(target, bytes.ToArray());
        string[] from = [.. files];
        WriteIfNew(stamp, Encoding.UTF8.GetBytes(string.Join('\n', [Hash(from, sources, tonesText), .. from])));
        return true;
    }

    static string Hash(IEnumerable<string> files, Dictionary<string, string> sources, string tonesText)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(BitConverter.GetBytes(ModelFile.Version));
        hash.AppendData(Encoding.UTF8.GetBytes(tonesText));
        foreach (var file in files)
            hash.AppendData(Encoding.UTF8.GetBytes($"{file}\0{sources.GetValueOrDefault(file)}\0"));
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// <summary>Written beside and renamed, so that a kill leaves no half a file.</summary>
    static void WriteIfNew(string path, byte[] bytes)
    {
        if (File.Exists(path) && File.ReadAllBytes(path).AsSpan().SequenceEqual(bytes))
            return;
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }
}
