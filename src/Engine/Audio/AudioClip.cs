using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Serialization;
using OVMod.Engine.Content;

namespace OVMod.Engine;

/// <summary>The category of a sound. Each has its own volume and mute switch.</summary>
public enum AudioKind { Music, Interface, Effect }

/// <summary>One recording: its file in the clip's bundle and how loud it plays in the mix.</summary>
public sealed record AudioTake(string File, float Seconds, float Volume);

/// <summary>
/// A sound of the game. An effect has one or several takes, of which one is played at a time; the takes of a
/// piece of music are layers that play together.
/// </summary>
public sealed class AudioClip(string name, AudioKind kind, bool loops, IReadOnlyList<AudioTake> takes)
{
    private const string Ending = ".sound";

    private static readonly JsonSerializerOptions s_json = new() { Converters = { new JsonStringEnumConverter() } };
    private static readonly ConditionalWeakTable<Bundle, Dictionary<string, AudioClip>> s_known = [];

    private Bundle? m_bundle;
    private int m_lastTake;

    private sealed record Description(AudioKind Kind, bool Loops, AudioTake[] Takes, string? Far);

    public string Name { get; } = name;
    public AudioKind Kind { get; } = kind;
    public bool Loops { get; } = loops;
    public IReadOnlyList<AudioTake> Takes { get; } = takes;

    /// <summary>The recording of the same sound from far away; it is blended in with distance.</summary>
    public AudioClip? Far { get; init; }

    public float Seconds { get; } = takes.Max(take => take.Seconds);

    /// <summary>Lets templates and code name clips, as "program/sounds:rifle" or, of that bundle, just "rifle".</summary>
    public static void Use(ContentFolder content)
    {
        Assets.Register(name => Open(name) is { } bundle ? Load(bundle, name.Name) : null, name => Open(name)?.Find(name.Name, Ending) != null);

        Bundle? Open(AssetName name) => content.Open(name.Bundle.Length > 0 ? name.Bundle : "program/sounds");
    }

    /// <summary>The clip of a bundle, the same object at every call; null when the bundle has no such sound.</summary>
    public static AudioClip? Load(Bundle bundle, string name)
    {
        if (bundle.Find(name, Ending) is not { } file)
            return null;
        var known = s_known.GetOrCreateValue(bundle);
        lock (known)
        {
            if (known.TryGetValue(file, out var clip))
                return clip;
            var about = JsonSerializer.Deserialize<Description>(bundle.Read(file).Span, s_json)!;
            return known[file] = new AudioClip(Path.GetFileNameWithoutExtension(file), about.Kind, about.Loops, about.Takes)
            {
                m_bundle = bundle,
                Far = about.Far == null ? null : Load(bundle, about.Far),
            };
        }
    }

    /// <summary>The names of all clips in a bundle.</summary>
    public static IEnumerable<string> Names(Bundle bundle) =>
        bundle.Files.Where(file => file.EndsWith(Ending, StringComparison.Ordinal)).Select(file => file[..^Ending.Length]);

    /// <summary>The text that <see cref="Load"/> reads, and its file name.</summary>
    public static (string File, string Text) Describe(string name, AudioKind kind, bool loops, AudioTake[] takes, string? far) =>
        (name + Ending, JsonSerializer.Serialize(new Description(kind, loops, takes, far), s_json));

    /// <summary>One of the takes, never the same twice running.</summary>
    internal AudioTake NextTake(Random random)
    {
        var next = Takes.Count > 1 ? random.Next(Takes.Count - 1) : 0;
        if (Takes.Count > 1 && next >= m_lastTake)
            next++;
        return Takes[m_lastTake = next];
    }

    /// <summary>A take's file, WAV or QOA as its ending says. Empty for a clip without a bundle.</summary>
    public ReadOnlyMemory<byte> Read(AudioTake take) => m_bundle?.Read(take.File) ?? default;

    public override string ToString() => Name;
}
