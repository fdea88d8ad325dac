using System.Collections.Concurrent;
using OVMod.Engine.Content;

namespace OVMod.Engine.Motion;

/// <summary>Loads built clips: those of mechs by body and weapon type, all others by name.</summary>
public static class MotionLibrary
{
    public const string Bundle = "program/clips";

    /// <summary>Endings of built files.</summary>
    public const string SetEnding = ".motion", ClipEnding = ".clip";

    /// <summary>
    /// The body from which a clip is loaded where none is named. <see cref="MechAnimator.Add"/> replaces it by the mech's own
    /// clip of the same name.
    /// </summary>
    private const string AnyBody = "infighter";

    private static readonly ConcurrentDictionary<(string Body, string Weapon), MotionSet?> s_sets = new();
    private static readonly ConcurrentDictionary<AssetName, Clip?> s_clips = new();
    private static ContentFolder? s_content;

    /// <summary>Lets templates name clips: "door-open", or "m_two.attack_1" for a mech's.</summary>
    public static void Use(ContentFolder content)
    {
        s_content = content;
        s_sets.Clear();
        s_clips.Clear();
        Assets.Register<Clip>(Load);
    }

    /// <summary>Adds a set that was not loaded from a file.</summary>
    public static void Add(MotionSet set) => s_sets[(set.Body.Name, set.Hold.Name)] = set;

    /// <summary>The clips of a body, such as "infighter", with a weapon type, such as "m_two". Case does not matter.</summary>
    public static MotionSet? Find(string body, string weapon)
        => s_sets.GetOrAdd((body.ToLowerInvariant(), weapon.ToLowerInvariant()), static key =>
        {
            if (s_content == null || !s_content.TryRead($"{Bundle}:{key.Body}.{key.Weapon}", out var bytes, SetEnding))
                return null;
            try
            {
                return MotionFile.Read(bytes);
            }
            catch (InvalidDataException e)
            {
                Log.Error($"Clips {key.Body}.{key.Weapon}", e);
                return null;
            }
        });

    public static Clip? Load(AssetName name) => s_clips.GetOrAdd(name, static name =>
    {
        var key = name.Name.ToLowerInvariant();
        var dot = key.IndexOf('.');
        if (dot > 0 && Find(AnyBody, key[..dot])?[key[(dot + 1)..]] is { } clip)
            return clip;
        if (s_content == null || !s_content.TryRead($"{(name.Bundle.Length > 0 ? name.Bundle : Bundle)}:{key}", out var bytes, ClipEnding))
            return null;
        try
        {
            return ClipXml.Read(key, name.ToString(), System.Text.Encoding.UTF8.GetString(bytes.Span));
        }
        catch (ClipException e)
        {
            Log.Error($"Clip {name}", e);
            return null;
        }
    });
}
